import { toPersianDigits } from '@/core/format/persian'

/** Ends a row of faces with the number of those who aren't shown. */
export function MoreFaces({ count, size }: { count: number; size: number }) {
  if (count <= 0) return null
  return (
    <bdi
      dir="ltr"
      className="-ms-2.5 grid shrink-0 place-items-center rounded-full bg-hover font-extrabold text-[11px] text-mut ring-2 ring-surf"
      style={{ width: size, height: size }}
    >
      +{toPersianDigits(count)}
    </bdi>
  )
}
