/*
 * Draws the figures of a physics book as SVG text, each under its own name. Small helpers draw a
 * charge, a magnet, a battery or a wire end around a given point, and the figures join them with
 * arrows, labels and charts. What comes later in the text is painted over what came before, so the
 * order of the pieces matters. Many coordinates depend on each other, and a part that moves has to
 * take its arrows and wires along.
 */
import { bars, curves, label } from './charts'
import { arrow, box, circle, type Drawings, shape, times } from './figureParts'

/**
 * The horizontal stroke is the minus sign; a positive charge adds a vertical stroke through its
 * middle.
 */
const charge = (x: number, y: number, isPositive: boolean) =>
  circle(x, y, 17, isPositive ? 'ill' : 'fill') + shape(`M${x - 7} ${y}h14${isPositive ? 'm-7 -7v14' : ''}`, 'sign')

/** Eight arrows around a point, each from one distance to another. */
const rays = (x: number, y: number, from: number, to: number) =>
  times(8, index => {
    // Gives a point as path text, on the ray that `index` eighths of a turn select. As y grows
    // downwards in SVG, index 2 points down.
    const at = (radius: number) =>
      `${x + Math.cos((index * Math.PI) / 4) * radius} ${y + Math.sin((index * Math.PI) / 4) * radius}`
    return arrow(`M${at(from)}L${at(to)}`)
  })

/**
 * `x` and `y` are the middle and `half` is half the length, so a `half` of 70 around 200 reaches
 * from 130 to 270. The north pole is always on the right.
 */
const barMagnet = (x: number, y: number, half: number) =>
  box(x - half, y - 16, half, 32, 'fill') +
  box(x, y - 16, half, 32, 'ill') +
  label(x - half / 2, y + 5, 'S', 'class="pale"') +
  label(x + half / 2, y + 5, 'N', 'class="pale"')

/**
 * The box hides the wire between the two plates, so a battery has to come after the wire it sits
 * on.
 */
const battery = (x: number, y: number) =>
  box(x - 5, y - 4, 10, 8, 'hole') + shape(`M${x - 5} ${y - 15}v30M${x + 5} ${y - 8}v16`, 'wire')
const resistor = (x: number, y: number) => box(x - 22, y - 9, 44, 18, 'fill', 4)

/** A wire seen from its end: a dot when the current comes towards the reader, a cross when it goes away. */
const wireEnd = (x: number, y: number, comes: boolean) =>
  circle(x, y, 13, 'light') + (comes ? circle(x, y, 4, 'fill') : shape(`M${x - 6} ${y - 6}l12 12m0 -12l-12 12`, 'wire'))

export const physicsFigures: Drawings = {
  charges: () => `
    ${charge(160, 50, true)}${charge(240, 50, true)}${arrow('M138 50H84')}${arrow('M262 50H316')}${label(200, 92, 'رانش')}
    ${charge(110, 145, true)}${charge(290, 145, false)}${arrow('M132 145H186')}${arrow('M268 145H214')}${label(200, 184, 'ربایش')}`,
  // `1 + 3 * x` turns 0 to 1 into the distances 1 to 4 of the axis. The force is 0.96 at distance
  // 1 and 0.24 at distance 2, the quarter that the label names.
  coulomb: () =>
    curves(
      'فاصله، متر',
      'نیرو',
      ['1', '2', '3', '4'],
      [{ at: x => 0.96 / (1 + 3 * x) ** 2, label: 'یک‌چهارم', labelAt: [0.38, 0.32] }],
    ),
  // Swapping the two distances turns the arrows round: they leave the positive charge and run into
  // the negative one.
  fieldLines: () =>
    `${rays(295, 105, 24, 86)}${charge(295, 105, true)}${rays(105, 105, 86, 26)}${charge(105, 105, false)}`,
  plates: () => `
    ${box(70, 34, 260, 12, 'ill', 4)}${box(70, 164, 260, 12, 'fill', 4)}${times(7, i => arrow(`M${92 + i * 36} 52V156`))}
    ${label(200, 24, 'صفحهٔ مثبت، پتانسیل بیشتر')}${label(200, 198, 'صفحهٔ منفی، پتانسیل کمتر')}`,
  // The triangle is the area under the line and comes first so that the line stays visible. Its
  // slanted side has to match the slope of 0.9, so the two change together.
  charging: () =>
    shape('M44 172L388 30V172Z', 'tint') +
    curves('بار', 'ولتاژ', [], [{ at: x => 0.9 * x }]) +
    label(290, 135, 'انرژی'),
  // The slope is current per voltage, so the steeper line belongs to the smaller resistance.
  ohm: () =>
    curves(
      'ولتاژ',
      'جریان',
      [],
      [
        { at: x => 0.95 * x, label: 'مقاومت کم', labelAt: [0.55, 0.72] },
        { at: x => 0.35 * x, soft: true, label: 'مقاومت زیاد', labelAt: [0.82, 0.12] },
      ],
    ),
  // On the left of the code's first row both resistors share one loop; in the second row each has
  // its own branch at height 40 or 90.
  circuits: () => `
    ${shape('M224 50H380V150H224Z', 'wire')}${resistor(268, 50)}${resistor(336, 50)}${battery(302, 150)}${label(302, 194, 'متوالی')}
    ${shape('M20 40H176V150H20ZM20 90H176', 'wire')}${resistor(98, 40)}${resistor(98, 90)}${battery(98, 150)}${label(98, 194, 'موازی')}`,
  appliances: () =>
    bars('وات', [
      ['لامپ', 10],
      ['تلویزیون', 100],
      ['کولر آبی', 500],
      ['اتو', 1100],
      ['کتری برقی', 2000],
    ]),
  magnet: () =>
    times(4, index => {
      // Odd indexes lie below the magnet and even ones above; the first two are the inner loops.
      // Index 0 leaves the north end at height 93 and arches up to 59. The 270 and 130 in the
      // paths are the ends of the magnet, which has to keep its place and length.
      const side = index % 2 ? 1 : -1
      const [reach, height] = index < 2 ? [40, 46] : [130, 88]
      const [end, top] = [105 + side * (index < 2 ? 12 : 4), 105 + side * height]
      return (
        arrow(`M270 ${end}C${270 + reach} ${end} ${270 + reach} ${top} 200 ${top}`) +
        shape(`M200 ${top}C${130 - reach} ${top} ${130 - reach} ${end} 130 ${end}`, 'arrow')
      )
    }) + barMagnet(200, 105, 70),
  wireField: () =>
    times(3, index => {
      // The gaps grow from 26 to 36, as the field weakens outwards. The small arrows at the top
      // point left, which is anticlockwise and fits a current towards the reader.
      const radius = [32, 58, 94][index] ?? 0
      return circle(200, 105, radius, 'arrow') + arrow(`M204 ${105 - radius}h-8`)
    }) + wireEnd(200, 105, true),
  // The field runs from left to right, so the wire with the current towards the reader is pushed
  // up and the other down. Turning one current round means turning its force arrow too.
  motor: () => `
    ${box(10, 55, 60, 100, 'ill', 6)}${label(40, 110, 'N', 'class="pale"')}${box(330, 55, 60, 100, 'fill', 6)}${label(360, 110, 'S', 'class="pale"')}
    ${shape('M70 68H330M70 142H330', 'ray')}${shape('M135 105H265', 'wire')}${circle(200, 105, 5, 'fill')}
    ${wireEnd(135, 105, true)}${wireEnd(265, 105, false)}${arrow('M135 88V30')}${arrow('M265 122V180')}
    ${label(135, 20, 'نیرو')}${label(265, 200, 'نیرو')}`,
  // The turns stand at 220 to 340 and end at height 116, where the wire to the meter begins.
  // Another number of turns or another step moves the wire as well.
  induction: () => `
    ${barMagnet(90, 76, 55)}${arrow('M60 36H130')}${label(95, 24, 'حرکت')}
    ${times(6, i => `<ellipse cx="${220 + i * 24}" cy="76" rx="13" ry="40" class="curve"/>`)}
    ${shape('M220 116V170H340V116', 'wire')}${circle(280, 170, 24, 'ball')}${arrow('M280 182L291 158')}${label(280, 24, 'پیچه')}`,
  // The curve swings around 0.5, where the thin line marks zero current. Two full waves fit in 40
  // thousandths of a second, so one takes 20; the first peak, 0.92, comes at 5.
  alternating: () =>
    shape('M44 93H388', 'thin') +
    curves(
      'زمان، هزارم ثانیه',
      'جریان',
      ['0', '10', '20', '30', '40'],
      [{ at: x => 0.5 + 0.42 * Math.sin(x * Math.PI * 4) }],
    ),
}
