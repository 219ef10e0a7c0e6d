/*
 * Sends the deletion of one podcast through useDeletePodcast on a click, and stays disabled while
 * the request is pending, so a second click sends nothing.
 */
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { useDeletePodcast } from './usePodcastChanges'

export function DeletePodcastButton({ id }: { id: string }) {
  const { mutate, isPending } = useDeletePodcast(id)
  return (
    <Button
      size="sm"
      variant="ghost"
      isFinal
      disabled={isPending}
      icon={<Icon name="trash" size={16} />}
      onClick={() => mutate()}
      className="ms-auto"
    >
      حذف
    </Button>
  )
}
