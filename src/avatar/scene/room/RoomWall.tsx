export type Point = readonly [x: number, y: number]

type RoomWallProps = { uid: string; width: number; height: number; lightAt: Point }

export function RoomWall({ uid, width, height, lightAt }: RoomWallProps) {
  return (
    <>
      <rect width={width} height={height} fill={`url(#${uid}-wall)`} />
      <rect width={width} height={height} fill={`url(#${uid}-dots)`} />
      <ellipse cx={lightAt[0]} cy={lightAt[1]} rx={0.42 * width} ry={0.72 * height} fill={`url(#${uid}-light)`} />
      <rect width={width} height="26" fill={`url(#${uid}-ceiling)`} />
    </>
  )
}
