/*
 * Plays or shows one resource in a full-screen drawer whose open state is simply whether a
 * resource is given. The inner part asks for the address, shows a status text until it is ready,
 * and then picks an image, video or audio element by format. The element's own load event travels
 * back up as onShown, so the caller hears of a resource only once it has really loaded.
 */
import { useState } from 'react'
import { takeElementTurn } from '@/media/soundTurn'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import type { ShelfResource } from '../bookResources'
import { useMediaUrl } from './useMediaUrl'

interface MediaViewerProps {
  /** The viewer is open while there is one. */
  resource: ShelfResource | null
  /** Is called once the resource can be seen or heard. */
  onShown: (resource: ShelfResource) => void
  /**
   * The caller has to set the resource to null in response, since nothing here closes the drawer
   * by itself.
   */
  onClose: () => void
}

/** Shows a picture, video or sound over the whole screen. */
export function MediaViewer({ resource, onShown, onClose }: MediaViewerProps) {
  // Taken through useLastShown because the resource is already null once the viewer closes, and
  // reading it directly would lose the title at that moment.
  const title = useLastShown(resource)?.title
  return (
    <StudyDrawer
      open={resource !== null}
      onOpenChange={next => !next && onClose()}
      title={title}
      topOffset={0}
      fullScreen
    >
      <div dir="rtl" className="dark absolute inset-0 flex flex-col bg-black pb-(--study-safe-area-bottom) text-white">
        <header className="flex items-center gap-3 px-4 pt-[calc(var(--study-safe-area-top)+6px)] pb-2">
          <IconButton round tone="glass" label="بستن" onClick={onClose}>
            <Icon name="x" size={18} />
          </IconButton>
          <p className="truncate font-extrabold text-[14px]">{title}</p>
        </header>
        {resource && <Media key={resource.id} resource={resource} onShown={() => onShown(resource)} />}
      </div>
    </StudyDrawer>
  )
}

/**
 * Mounted under the resource's id as key, so another resource starts with fresh state and a fresh
 * address.
 */
function Media({ resource: { id, title, format }, onShown }: { resource: ShelfResource; onShown: () => void }) {
  const media = useMediaUrl(id)
  // Covers the case where an address arrived but the element could not load it. Nothing sets it
  // back; a new mount does.
  const [isBroken, setIsBroken] = useState(false)
  const onError = () => setIsBroken(true)
  // Loading has its own text, while a failed address and a broken element share the other one.
  if (media.status !== 'ready' || isBroken) {
    return (
      <p role="status" className="m-auto max-w-72 text-center text-[13px] text-mut leading-7">
        {media.status === 'loading'
          ? 'در حال آماده شدن…'
          : 'باز نشد. اتصال را بررسی کن؛ اگر می‌خواهی بدون اینترنت ببینی، اول دانلودش کن.'}
      </p>
    )
  }
  if (format === 'image') return <Picture url={media.url} title={title} onLoad={onShown} onError={onError} />
  // Dragging a player's time line must not move the sheet.
  const player = {
    src: media.url,
    controls: true,
    autoPlay: true,
    dir: 'ltr',
    'data-base-ui-swipe-ignore': '',
    onLoadedMetadata: onShown,
    onError,
    onPlay: takeElementTurn,
  }
  // Any format other than image and video ends up in the audio player below.
  if (format === 'video') return <video {...player} playsInline preload="metadata" className="my-auto min-h-0 w-full" />
  return (
    <div className="m-auto flex w-full max-w-120 flex-col items-center gap-8 px-6">
      <Icon name="music" size={88} strokeWidth={1.4} className="text-brand" />
      <audio {...player} className="w-full" />
    </div>
  )
}

interface PictureProps {
  url: string
  title: string
  onLoad: () => void
  onError: () => void
}

/**
 * A double click switches between fitting the picture to the space and drawing it at twice the
 * container's width inside a scrolling box. The swipe-ignore attribute is set only while zoomed,
 * so dragging then scrolls the picture, and an unzoomed picture leaves swipes to the drawer.
 */
function Picture({ url, title, onLoad, onError }: PictureProps) {
  const [isZoomed, setIsZoomed] = useState(false)
  return (
    <>
      <div
        data-base-ui-swipe-ignore={isZoomed ? '' : undefined}
        className="flex min-h-0 flex-1 touch-manipulation select-none overflow-auto"
      >
        <img
          src={url}
          alt={title}
          draggable={false}
          onLoad={onLoad}
          onError={onError}
          onDoubleClick={() => setIsZoomed(!isZoomed)}
          className={isZoomed ? 'my-auto w-[200%] max-w-none shrink-0' : 'size-full object-contain'}
        />
      </div>
      <p className="py-3 text-center text-[11.5px] text-faint">
        {isZoomed ? 'دو بار بزن تا کوچک شود' : 'دو بار بزن تا بزرگ شود'}
      </p>
    </>
  )
}
