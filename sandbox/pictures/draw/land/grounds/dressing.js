// The dressing room: a mirror with bulbs for whoever tries something on, on a round carpet, between rails full of clothes.
const {
  box,
  bulb,
  c,
  dots,
  fade,
  glow,
  group,
  line,
  lit,
  oval,
  path,
  potPlant,
  repeat,
  round,
  shade,
  shadow,
  space,
  veil,
  walls,
} = require('../kit.js');

const s = space();
const colors = ['#ff8f9f', '#ffc86b', '#6fd0c0', '#8fa8ff', '#d58be8', '#f6e7d8', '#ff9a6b'];
/// A jacket, a dress or a long coat on its hanger.
const garment = (color, kind) => [
  line('M0 -34V-20M-34 2L0 -20L34 2', c('#f3e6dc'), 5),
  path(
    [
      'M-14 -14L14 -14L46 6L54 120L34 122L32 170H-32L-34 122L-54 120L-46 6Z',
      'M-18 -14Q0 8 18 -14L30 4L22 84L62 250H-62L-22 84L-30 4Z',
      'M-14 -14L14 -14L46 6L50 150L40 260H-40L-50 150L-46 6Z',
    ][kind],
    fade([c(shade(color, 0.1)), c(shade(color, -0.2))]),
  ),
  kind === 1 ? line('M-22 84Q0 94 22 84', c('#fff3e0'), 9) : line('M0 10V166', c(shade(color, -0.4)), 5),
];
const rail = (x, y, count) => [
  shadow(box(x - 30, y, count * 70 + 40, 400, 20), 1.2),
  line(`M${x - 30} ${y + 440}V${y}H${x + count * 70 + 10}V${y + 440}`, c('#e8c07a'), 13),
  repeat(count, i => group(x + 26 + i * 70, y + 36, 1.15, garment(colors[(i * 3 + count) % colors.length], (i * 2 + count) % 3))),
  repeat(3, i => path(box(x + i * 110, y + 392, 92, 50, 8), c(colors[(i + 2) % colors.length]))),
];

module.exports = () =>
  lit(0.75, () => [
    walls(s, { wall: '#b68ad0', floor: '#d99a82', skirting: '#f3d9e8' }),
    rail(60, 440, 5),
    rail(960, 440, 6),
    // the mirror, with a light all round
    glow(654, 540, 560, 1, '#ffe2c8'),
    shadow(box(434, 220, 440, 690, 200), 2),
    path(box(434, 220, 440, 690, 200), c('#f8ca78')),
    path(box(466, 252, 376, 626, 174), fade([c('#a9a0ee'), c('#e6d6ff'), c('#b7a2e6')], [0, 0, 1, 1])),
    dots(
      [450, 858]
        .flatMap(x => repeat(6, i => [x, 434 + i * 56]))
        .concat(repeat(9, i => [654 - Math.cos((i + 0.5) * 0.349) * 202, 418 - Math.sin((i + 0.5) * 0.349) * 180])),
      12,
      bulb('#fff3dc'),
    ),
    s.stand(-2.9, 4.4, potPlant(150, { seed: 3 })),
    // the carpet
    path(oval(654, 988, 390, 84), c('#8a4fb8')),
    path(oval(654, 982, 362, 74), c('#f0a0d0')),
    path(
      oval(654, 982, 310, 60),
      round([
        ['#fff6e6', 0.95],
        ['#ffd8ec', 0.7, 0.6],
        ['#f0a0d0', 0.1],
      ]),
    ),
    veil(),
  ]);
