// A room under the roof. Its round window stands behind whoever is at home, like a halo.
const {
  armchair,
  bloom,
  books,
  box,
  bulbs,
  c,
  cat,
  city,
  cloud,
  cushion,
  deskLamp,
  disc,
  dots,
  fade,
  floorLamp,
  glow,
  group,
  guitar,
  headphones,
  line,
  lit,
  near,
  oval,
  path,
  poster,
  potPlant,
  ray,
  reel,
  repeat,
  shade,
  shadow,
  shelf,
  sky,
  space,
  through,
  turntable,
  veil,
} = require('../kit.js');

const s = space(),
  [x, y, r] = [1050, 462, 296]; // the window
const wall = '#f8d2c8',
  slope = '#ffeadb',
  wood = '#c07f62';
const view = () => [
  sky(740, 150, 620, 120, 610),
  glow(1050, 640, 480, 0.9, '#f0a8ff'),
  disc(1186, 318, 60),
  cloud(790, 400, 170),
  cloud(1140, 490, 230, 0.8),
  city(740, 1360, 790, { low: 100, rise: 0.3, pane: 11, seed: 8 }),
];
const roof = k => [
  path(s.quad([k * 3.6, 1.9, 6], [0, 4.3, 6], [0, 4.3, 1], [k * 3.6, 1.9, 1]), fade([c(shade(slope, -0.12)), c(slope)])),
  path(
    s.quad([k * 3.6, 0, 6], [k * 3.6, 1.9, 6], [k * 3.6, 1.9, 1], [k * 3.6, 0, 1]),
    fade([c(shade(wall, -0.34)), c(shade(wall, -0.12))], k < 0 ? [0, 0, 1, 0] : [1, 0, 0, 0]),
  ),
  [5.8, 5.05, 4.3, 3.55, 2.8].map(z =>
    path(s.quad([k * 3.6, 1.9, z], [0, 4.3, z], [0, 4.3, z - 0.16], [k * 3.6, 1.9, z - 0.16]), c(shade(wood, z * 0.06 - 0.5))),
  ),
];
// what lies on the shelves, from the top
const boards = [
  (w, h) => books(w, h, 3),
  (w, h) => [books(w * 0.5, h, 9), group(w * 0.75, 0, 1, turntable())],
  (w, h) => books(w, h, 5),
  (w, h) => [books(w * 0.6, h, 4), group(w * 0.8, -h * 0.45, 1, reel(h * 0.42))],
];

module.exports = () =>
  lit(0.3, () => [
    path(box(0, 0, 2100, 1200), c(wall)),
    path(
      s.quad([-3.6, 0, 6], [-3.6, 1.9, 6], [0, 4.3, 6], [3.6, 1.9, 6], [3.6, 0, 6]),
      fade([c(shade(wall, -0.05)), c(wall), c(shade(wall, -0.12))]),
    ),
    [-1, 1].map(roof),
    bloom(1050, 470, 760),
    glow(690, 500, 560),
    glow(1560, 560, 380, 0.8),
    path(s.quad([-3.6, 0, 6], [3.6, 0, 6], [3.6, 0, 1], [-3.6, 0, 1]), fade([c('#e0a07e'), c('#a9706c')], [0, 840, 0, 1150], true)),
    line(
      repeat(17, i => s.wire([i * 0.44 - 3.52, 0, 6], [i * 0.44 - 3.52, 0, 2.4])),
      c('#8a5560'),
      2,
      'stroke-opacity=".5"',
    ),
    s.floor(
      path(oval(0, 455, 190, 75), c('#7c6fd0')),
      path(oval(0, 455, 168, 65), c('#fbeadb')),
      path(oval(0, 455, 146, 56), c('#9a8cf0')),
    ),
    s.floor(ray('M-60 530H-4L-74 300H-190ZM8 530H64L70 300H-46Z')),

    // the window and its seat
    shadow(oval(x, y, r + 26), 1.4),
    path(oval(x, y, r + 26), fade([c(shade(wood, 0.3)), c(wood)])),
    through(oval(x, y, r), view()),
    line(`M${x} ${y - r}V${y + r}M${x - r} ${y + 70}H${x + r}`, c(wood), 9),
    line(oval(x, y, r + 3), c(shade(wood, -0.25)), 7),
    bulbs(330, 452, 1050, 40, 40, 12, 11),
    bulbs(1050, 40, 1770, 452, 40, 12, 11),
    s.box(-1.9, 0, 5.35, 3.8, 0.46, 0.65, '#e39a7e', 1),
    s.stand(0, 5.35, [
      path(
        [-184, -58, 68].map(a => box(a, -38, 116, 30, 3)),
        c('#cf836b'),
      ),
      dots(
        [
          [-126, -30],
          [0, -30],
          [126, -30],
        ],
        2.5,
        c('#ffd98a'),
      ),
    ]),
    lit(0.65, () => [s.stand(-1.3, 5.5, cushion('#ffc86b', -8), 0.46), s.stand(-0.86, 5.5, cushion('#ff8fa6', 10), 0.44)]),
    s.stand(1.66, 5.5, cushion('#7fd0c4', 6), 0.46),
    s.stand(1.16, 5.45, cat(), 0.46),

    // left: books, and a chair to read them in
    lit(0.6, () => [
      s.stand(
        -3.5,
        5.9,
        shelf(130, 178, 4, (i, w, h) => boards[i](w, h)),
      ),
      s.stand(-3.1, 5.7, potPlant(64), 1.78),
    ]),
    lit(0.85, () => s.stand(-2.6, 4.8, armchair())),
    s.stand(-1.74, 5.1, floorLamp()),

    // right: a desk
    lit(0.7, () => [
      s.stand(2.6, 5.95, poster('hill', '#a9c8ff', '#6a58b8', '#fff3dc'), 2.08),
      s.stand(3.25, 5.95, poster('reel', '#ffd9a0', '#d8647c'), 1.9),
      s.box(2, 0, 5.3, 0.08, 0.7, 0.6, wood),
      s.box(2.75, 0.2, 5.22, 0.75, 0.5, 0.7, '#cf836b'),
      s.box(1.9, 0.7, 5.2, 1.65, 0.06, 0.75, '#e3a07e', 0.6),
      s.stand(2.2, 5.5, deskLamp(), 0.76),
      s.stand(2.95, 5.4, books(44, 24, 12), 0.76),
      s.stand(2.62, 5.35, headphones('#ff8fa6'), 0.76),
      s.stand(2, 5.2, guitar()),
    ]),
    near(s.stand(2.2, 3, potPlant(125, { seed: 4, pot: '#8f84e0' }))),
    veil(),
  ]);
