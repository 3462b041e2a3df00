// A shopping street under lanterns. It runs towards the sky, so the middle stays quiet.
const {
  again,
  bicycle,
  boardStand,
  box,
  c,
  cat,
  city,
  cloud,
  crate,
  cup,
  disc,
  dots,
  fade,
  glow,
  group,
  line,
  lit,
  n,
  near,
  now,
  oval,
  path,
  pool,
  pt,
  ray,
  repeat,
  shade,
  sheet,
  sky,
  space,
  star,
  thread,
  veil,
  window,
} = require('../kit.js');

const s = space();
// A house with its shop, drawn flat, 4 metres wide.
const house = (wall, cloth, tall) => [
  path(box(0, -tall, 401, tall), c(wall)),
  path(box(0, -tall, 400, 18), c(shade(wall, 0.35))),
  path(box(0, -318, 400, 10), c(shade(wall, -0.25))),
  path(
    [50, 165, 280].map(x => box(x, -480, 66, 104)),
    c(shade(wall, 0.45)),
  ),
  path(
    [56, 286].map(x => box(x, -474, 54, 92)),
    c('#a9b8ee'),
  ),
  path(box(171, -474, 54, 92), window()),
  path([box(24, -236, 240, 206), box(298, -216, 66, 110)], window()),
  ['#ff9a8a', '#7f9af0', '#5fb89a'].map((ware, k) =>
    path(
      repeat(
        10,
        i =>
          i % 3 == k && // two boards with things to buy
          box((i % 5) * 46 + 36, (i < 5 ? -128 : -56) - 20 - ((i * 5) % 4) * 6, 30, 20 + ((i * 5) % 4) * 6),
      ),
      c(ware),
    ),
  ),
  path([box(24, -128, 240, 7), box(24, -56, 240, 7), box(140, -236, 8, 206)], c(shade(wall, -0.3))),
  path(
    [62, 206].map(x => `M${x - 3} -236H${x + 3}V-212L${x + 18} -194H${x - 18}L${x - 3} -212Z`),
    c(shade(cloth, -0.1)),
  ),
  path([box(288, -228, 86, 12), box(288, -106, 86, 106), box(24, -32, 240, 32)], c(shade(cloth, -0.3))),
  path('M3 -300H397L401 -232H-1Z', c(cloth)),
  path(
    repeat(4, i => `M${i * 97 + 55} -300H${i * 97 + 104}L${i * 99 + 100} -232H${i * 99 + 50}Z`),
    c('#fff3e6'),
  ),
];
const left = [
  ['#f0c0ae', '#5fb0b8', 620],
  ['#cdb8ea', '#ff8a7a', 560],
  ['#fad9b2', '#7f8ae8', 640],
  ['#f2bcc8', '#4fae94', 600],
];
const right = [
  ['#dcc6f2', '#ff9a6a', 600],
  ['#f9d0ac', '#6f8ae0', 640],
  ['#b4dcd8', '#e8607a', 570],
  ['#f6c0b0', '#a97fd8', 620],
];
const houses = (list, x) => list.map((paper, i) => s.side(x, 15 - i * 4, house(...paper))); // the farthest first

const lantern = color => [
  glow(0, 22, 62, 0.8),
  line('M0 -12V4', c('#5a4b96'), 2),
  path(oval(0, 20, 15, 17), now().lamps ? fade([shade(color, 0.55), color]) : c(color)),
  path([box(-7, 2, 14, 4, 1), box(-7, 35, 14, 4, 1)], c('#5a3f78')),
];
// Lanterns on a string from house to house.
function lanterns(y, z, colors) {
  const [x0, y0] = s.at(-3.1, y, z),
    [x1] = s.at(3.1, y, z),
    sag = s.size(z) * 0.35;
  const at = t => [x0 + (x1 - x0) * t, y0 + sag * 4 * t * (1 - t) + 8];
  return [
    line(`M${pt([x0, y0])}Q1050 ${n(y0 + sag * 2)} ${pt([x1, y0])}`, c('#5a4b96'), 2.4),
    colors.map((color, i) => group(...at((i + 1) / (colors.length + 1)), s.size(z) / 100, again(lantern(color)))),
  ];
}
// A sign that stands out from the wall, with a picture of what there is.
const sign = (x, z, color, picture) =>
  s.stand(
    x,
    z,
    [
      line(x < 0 ? 'M-46 -18H0' : 'M46 -18H0', c('#5a4b96'), 4),
      sheet(box(-27, -30, 54, 66, 8), now().lamps ? fade([shade(color, 0.3), color]) : c(color), 0.4),
      picture,
      glow(0, 0, 100, 0.5),
    ],
    2.9,
  );
const note = () => path([box(-10, -16, 22, 5), box(-10, -16, 4, 28), box(8, -16, 4, 24), oval(-13, 13, 6, 5), oval(5, 9, 6, 5)], '#fff6e6');
const fish = () => path('M-19 3Q-4 -14 12 0L20 -8V14L12 6Q-4 20 -19 3Z', '#fff6e6') + dots([[-10, 1]], 2, '#4a3f80');

module.exports = () => [
  sky(0, 0, 2100, 0, 520, 4),
  disc(1050, 404, 132),
  cloud(830, 250, 190),
  cloud(1130, 190, 230, 0.85),
  city(700, 1400, 570, { low: 40, rise: 0.16, seed: 3, pane: 9 }),
  path(box(0, 556, 2100, 644), c('#a98fc4')),
  path(s.quad([-3.1, 0, 40], [3.1, 0, 40], [3.1, 0, 1.6], [-3.1, 0, 1.6]), fade([c('#f8d8d0'), c('#ac90c6')])),
  line(
    [
      [-2, -1, 0, 1, 2].map(x => s.wire([x, 0, 30], [x, 0, 2])),
      repeat(11, i => s.wire([-3.1, 0, 2.8 * 1.24 ** i], [3.1, 0, 2.8 * 1.24 ** i])),
    ],
    c('#8f74b0'),
    2.4,
    'stroke-opacity=".4"',
  ),
  s.floor(ray('M-90 1900H90L170 300H-170Z', 0.6)),
  lit(0.45, () => [houses(left, -3.1), houses(right, 3.1)]),
  pool(1050, 840, 800, 0.8),

  lanterns(5, 15, ['#ff8a6a', '#ffc65c', '#ff8a6a', '#ffc65c', '#ff8a6a']),
  lanterns(4.45, 10, ['#ffc65c', '#ff7f9b', '#ffc65c', '#ff7f9b', '#ffc65c', '#ff7f9b']),
  lanterns(3.85, 6.4, ['#ff8a6a', '#ffc65c', '#ff7f9b', '#ff7f9b', '#ffc65c', '#ff8a6a']),
  sign(
    -2.6,
    8.6,
    '#ff8a7a',
    group(
      -2,
      12,
      2,
      lit(1, () => cup()),
    ),
  ),
  sign(-2.6, 5.7, '#4fae94', note()),
  sign(2.6, 8.6, '#a97fd8', path(star(0, 2, 19), '#fff3c4')),
  sign(2.6, 5.7, '#5f8ae0', fish()),

  // in front of the shops
  lit(0.7, () => [
    s.stand(-2.55, 6.6, boardStand('#4a4078', thread('M-10 -68h20M-10 -56h14M-10 -46h18', '#fff3e0', 2))),
    [
      [-2.35, '#ff9a4f'],
      [-1.72, '#e8566a'],
    ].map(([x, color], i) => s.stand(x, 4.9, crate(color, i))),
    s.stand(-2.05, 4.95, crate('#8fcf6f', 5), 0.33),
    s.stand(1.98, 5, bicycle('#ff8f9f')),
    s.stand(-1.3, 4.9, cat()),
  ]),
  near(group(310, 120, 3.4, lantern('#ff7f9b')), group(1796, 84, 3.4, lantern('#ffc65c'))),
  veil(),
];
