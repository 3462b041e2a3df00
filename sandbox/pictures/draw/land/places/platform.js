// A station platform. Beyond the roof it runs out into the sky; the train to the left is about to leave.
const {
  again,
  box,
  bulb,
  c,
  cat,
  city,
  clock,
  cloud,
  disc,
  dots,
  fade,
  glow,
  group,
  line,
  lit,
  path,
  pool,
  potPlant,
  ray,
  repeat,
  sheet,
  sky,
  space,
  suitcase,
  tree,
  veil,
  vending,
  window,
} = require('../kit.js');

const s = space(),
  red = '#e8606c',
  cream = '#fff0dd',
  steel = '#8f9be0';
// A carriage, drawn flat on its side.
const carriage = () => [
  path(box(0, -270, 640, 270, 10), c(cream)),
  path(box(0, -270, 640, 16), c('#b9aee0')),
  path(box(0, -100, 640, 84), c(red)),
  path(box(0, -112, 640, 8), c('#ffcf7a')),
  path(box(0, -16, 640, 16), c('#4a3f80')),
  path(
    [30, 190, 350, 510].map(x => box(x, -222, 100, 88, 8)),
    window(),
  ),
  path(
    [142, 462].map(x => box(x, -230, 38, 214, 4)),
    c('#d9c4d6'),
  ),
  path(
    [142, 462].map(x => box(x + 4, -222, 13, 110, 2) + box(x + 21, -222, 13, 110, 2)),
    window(),
  ),
];
const post = (x, z) => [
  s.box(x - 0.07, 0, z, 0.14, 3.5, 0.14, steel),
  line(s.wire([x - 0.5, 3.55, z], [x, 2.95, z], [x + 0.5, 3.55, z]), c(steel), 14),
];
const mast = z =>
  line(s.wire([4.9, -1, z], [4.9, 5.2, z]) + s.wire([4.9, 4.5, z], [4, 4.5, z]), c('#6a5fb0', Math.min(0.5, z / 50)), 108 / z);
// The line's stations; we are at the third one.
const map = () => [
  line('M-40 -50V0M40 -50V0', c('#6a5fb0'), 3),
  sheet(box(-66, 0, 132, 42, 4), c('#5f6fd8'), 0.4),
  line('M-46 21H46', c('#fff6ea'), 4),
  dots(
    [-46, -15, 16, 46].map(x => [x, 21]),
    5.5,
    c('#fff6ea'),
  ),
  dots([[16, 21]], 3.4, c(red)),
];
const tube = () => [line('M-70 0V20M70 0V20', c('#6a5fb0'), 3), path(box(-90, 20, 180, 7, 3), bulb('#fff6ea')), glow(0, 26, 170, 0.6)];

module.exports = () => [
  sky(0, 0, 2100, 60, 540, 4),
  disc(1050, 404, 124),
  cloud(1390, 330, 300),
  cloud(560, 300, 260, 0.8),
  cloud(1230, 480, 170, 0.7),
  city(-20, 2120, 560, { low: 26, rise: 0.14, seed: 6, pane: 11 }),
  path('M0 550Q500 530 1050 540T2100 530V1200H0Z', fade([c('#7fcfa6', 0.35), c('#6fae98')])),
  [1420, 1560, 1720, 1900, 2060].map((x, i) => group(x, 590 + i * 12, 1, tree(90 + i * 26, { seed: x, far: 0.25 }))),

  // the other track, with its wires
  path(s.quad([2.6, -1, 60], [5.6, -1, 60], [5.6, -1, 2], [2.6, -1, 2]), fade([c('#c9aecb', 0.2), c('#9a80b0')])),
  repeat(15, i => line(s.wire([2.95, -1, 3.4 * 1.17 ** i], [4.65, -1, 3.4 * 1.17 ** i]), c('#7a5f8f'), 26 / 1.17 ** i)),
  [3.15, 4.35].map(x => path(s.quad([x, -0.9, 60], [x + 0.09, -0.9, 60], [x + 0.09, -0.9, 2], [x, -0.9, 2]), c('#e6def7'))),
  [26, 17, 12, 8.5, 6].map(mast),
  line(
    [4.2, 4.5].map(y => s.wire([4.2, y, 26], [4.2, y, 3])),
    c('#5a4b96'),
    2.4,
  ),

  // the platform
  path(s.quad([-3.4, -1, 60], [0, -1, 60], [0, -1, 2], [-3.4, -1, 2]), c('#6a5590')),
  path(s.quad([2.55, 0, 60], [2.55, -1, 60], [2.55, -1, 2], [2.55, 0, 2]), c('#8f78b0')),
  path(s.quad([-2.55, 0, 60], [2.55, 0, 60], [2.55, 0, 2], [-2.55, 0, 2]), fade([c('#fbe3dc'), c('#bfa4cc')])),
  line(
    repeat(9, i => s.wire([-2.55, 0, 3 * 1.28 ** i], [2.55, 0, 3 * 1.28 ** i])),
    c('#9a80b8'),
    2.4,
    'stroke-opacity=".45"',
  ),
  lit(0.5, () => [-2.2, 2.2].map(x => path(s.quad([x - 0.1, 0, 60], [x + 0.1, 0, 60], [x + 0.1, 0, 2], [x - 0.1, 0, 2]), c('#ffcf5c')))),
  s.floor(ray('M-120 1400H120L190 330H-190Z', 0.5)),
  pool(1050, 740, 420),
  pool(1050, 900, 640),
  lit(0.5, () => [22, 15.5, 9, 2.5].map(z => s.side(-2.75, z, carriage(), 0.05))),

  // the roof over the near half
  [-1, 1].map(k =>
    path(
      s.quad([k * 2.9, 3.9, 9.5], [0, 3.5, 9.5], [0, 3.5, 1], [k * 2.9, 3.9, 1]),
      fade([c('#8a80cc'), c(k < 0 ? '#b9b2ea' : '#cbc5f2')]),
    ),
  ),
  [8.4, 6.4, 4.8].map(z => s.stand(0, z, again(tube()), 3.55)),
  [9, 7.2, 5.8].map(z => [-1.75, 1.75].map(x => post(x, z))),
  lit(0.8, () => [s.stand(1.3, 6, [line('M0 -50V0', c('#6a5fb0'), 4), clock(24)], 2.72), s.stand(-1.25, 6, map(), 2.9)]),

  // waiting
  lit(0.7, () => [
    s.stand(2, 5.5, vending()),
    s.stand(1.55, 4.6, suitcase()),
    s.stand(1.62, 4.6, cat(), 0.53),
    s.stand(-1.62, 5, potPlant(90, { seed: 5, pot: '#ffb07a' })),
  ]),
  veil(),
];
