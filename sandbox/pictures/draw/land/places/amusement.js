// An amusement park. The big wheel stands like a halo behind the middle.
const {
  again,
  awning,
  box,
  bulb,
  bulbs,
  c,
  cat,
  city,
  cloud,
  disc,
  dots,
  fade,
  glow,
  group,
  lampPost,
  line,
  lit,
  near,
  now,
  oval,
  path,
  pool,
  pt,
  repeat,
  ring,
  shade,
  sky,
  space,
  stall,
  star,
  thread,
  tree,
  turned,
  veil,
  window,
} = require('../kit.js');

const s = space(),
  [x, y, r] = [1050, 476, 286]; // the wheel
const sweet = ['#ff7f9b', '#ffc65c', '#5fc7d8', '#a98af0', '#7fd08f'];
const cabin = color => [
  line('M0 -30V-8', c('#fff6f0'), 5),
  path('M-32 -6H32L26 38Q25 46 17 46H-17Q-25 46 -26 38Z', c(color)),
  path('M6 -6H32L26 38Q25 46 17 46H6Z', c(shade(color, -0.2))),
  path(box(-24, 2, 48, 20, 5), window('#dbe8ff')),
  path('M-37 -4Q-34 -26 0 -28T37 -4Z', c(shade(color, 0.35))),
];
const wheel = () => [
  glow(x, y, 620, 0.6, '#ffc9ec'),
  thread(`M${x} ${y}L${x - 180} 800M${x} ${y}L${x + 180} 800M${x - 90} 640H${x + 90}`, c('#8a76d8', 0.15), 22),
  line(
    ring(16, r, x, y).map(p => `M${x} ${y}L${pt(p)}`),
    c('#cfc2ff', 0.25),
    4,
  ),
  line(oval(x, y, r), c('#f1e9ff', 0.1), 13),
  line(oval(x, y, r * 0.86), c('#cfc2ff', 0.2), 6),
  ['#fff3c4', '#ff9ae0'].map((color, i) => dots(ring(20, r, x, y, i / 2), 6.5, now().lamps ? color : c('#ffffff'))),
  now().lamps && dots([...ring(16, r * 0.43, x, y), ...ring(16, r * 0.65, x, y, 0.5)], 4, '#ffd9f4'),
  dots([[x, y]], 48, c('#ff8fb3')),
  path(star(x, y, 32), c('#fff6e6')),
  ring(12, r, x, y, 0.5).map(([a, b], i) => group(a, b + 26, 0.95, again(cabin(sweet[i % 5])))),
];
const horse = color => [
  line('M0 -92V6', c('#ffe2a0'), 3),
  path('M4 -40C10 -46 10 -56 18 -60L22 -66L25 -59C33 -54 37 -48 34 -44L26 -46C24 -36 20 -26 10 -22Z', c(color)),
  path('M-24 -30C-20 -42 -4 -40 4 -40L12 -26L10 -22L16 -6L10 -4L2 -20H-10L-20 -6L-26 -10L-18 -22Z', c(color)),
  thread('M-24 -32Q-34 -30 -32 -16M12 -56Q4 -50 4 -42', c('#ff9ac0'), 5),
  path(box(-10, -42, 13, 7, 3), c('#ff7f9b')),
];
const carousel = () => [
  path(box(-150, -18, 300, 18, 6), c('#ff9ab0')),
  path(box(-142, -26, 284, 10, 4), c('#ffe2a0')),
  path(box(-128, -190, 256, 166), now().lamps ? fade(['#ff9ac8', '#a868e0']) : c('#e3b4e6')),
  path(box(-26, -190, 52, 166), c('#8f7ae8')),
  path(
    [0, 1, 2, 3].map(i => star(0, -170 + i * 40, 11)),
    c('#ffe2a0'),
  ),
  [-100, -50, 50, 100].map((a, i) => group(a, -38 - (i % 2) * 16, 0.95, horse(['#fffaf4', '#ffe0c4'][i % 2]))),
  path(
    [-146, 138].map(a => box(a, -196, 8, 174)),
    c('#ffe2a0'),
  ),
  path('M-170 -196Q-60 -236 0 -300Q60 -236 170 -196Z', c('#ff7f9b')),
  path(
    [
      [-122, -70],
      [-24, 24],
      [70, 122],
    ].map(([a, b]) => `M${a} -196Q${a * 0.36} -236 0 -300Q${b * 0.36} -236 ${b} -196Z`),
    c('#fff3e6'),
  ),
  group(0, -200, 1, awning(340, 14, '#ff7f9b', '#fff3e6', 10)),
  dots(
    repeat(11, i => [i * 34 - 170, -198]),
    4,
    bulb(),
  ),
  line('M0 -342V-300', c('#8a76d8'), 3),
  path('M0 -342L28 -333L0 -324Z', c('#8fa8ff')),
  glow(0, -120, 260, 0.7),
];
const bears = () =>
  ['#ffb37a', '#fff3e6', '#ff9ac0', '#b39af0'].map((color, i) =>
    group(
      i * 36 - 54,
      -136,
      1,
      path([oval(0, 0, 13), oval(-9, -12, 5), oval(9, -12, 5)], c(color)),
      dots(
        [
          [-4, -2],
          [4, -2],
        ],
        1.8,
        c('#4a3a78'),
      ),
      path(oval(0, 4, 4, 3), c(shade(color, 0.5))),
    ),
  );
const balloons = () => [
  path(star(0, -7, 13), c('#ffd76a')),
  sweet.map((color, i) => {
    const [a, b] = [
      [-36, -150],
      [-14, -190],
      [10, -164],
      [32, -200],
      [-2, -226],
    ][i];
    return [
      line(`M0 0Q${a * 0.2} ${b * 0.5} ${a} ${b}`, c('#fff6f0'), 1.4),
      path(`M${a} ${b}C${a - 18} ${b - 8} ${a - 20} ${b - 44} ${a} ${b - 46}S${a + 18} ${b - 8} ${a} ${b}Z`, c(color)),
      path(oval(a - 6, b - 31, 3, 7), '#fff', 'fill-opacity=".6"'),
    ];
  }),
];
// The coaster behind it all.
const track = 'M1420 740C1460 560 1540 236 1640 236S1730 520 1800 520S1880 330 1960 330S2060 480 2140 500';
const posts = [
  [1470, 560],
  [1530, 380],
  [1590, 262],
  [1650, 238],
  [1700, 330],
  [1860, 450],
  [1910, 360],
  [2030, 400],
];
const coaster = () => [
  line(
    posts.map(([a, b]) => `M${a} 740V${b}`),
    c('#b39af0', 0.35),
    5,
  ),
  line(track, c('#ff9ac0', 0.15), 14),
  line(track, c('#fff6f0', 0.1), 5, 'stroke-dasharray="5 14"'),
  [
    [1596, 250, -24],
    [1644, 230, 0],
    [1690, 262, 40],
  ].map(([a, b, turn], i) =>
    group(
      a,
      b,
      1,
      turned(turn, path(box(-22, -26, 44, 24, 8), c(sweet[i])), path([box(-13, -36, 10, 14, 3), box(4, -36, 10, 14, 3)], c('#5a4b96'))),
    ),
  ),
];

module.exports = () => [
  sky(0, 0, 2100, 0, 640, 8),
  disc(420, 250, 70),
  cloud(150, 420, 300, 0.9),
  cloud(1750, 200, 300, 0.8),
  cloud(560, 190, 190, 0.7),
  city(-20, 2120, 730, { low: 40, rise: 0.12, seed: 9, far: 0.2, pane: 13 }),
  coaster(),
  lit(0.55, wheel),
  [120, 330, 720, 1380, 1960].map((a, i) => group(a, 770, 1, tree([260, 200, 170, 170, 260][i], { seed: a, far: 0.2 }))),

  // the way to the wheel
  path(box(0, 740, 2100, 460), fade([c('#fbdde2'), c('#c09acc')])),
  s.floor(
    path('M-70 1100H70L260 240H-260Z', c('#fff0e4')),
    path(
      repeat(7, i => {
        const z = 1060 - i * 118,
          w = 73 + (1100 - z) * 0.22;
        return `M${-w} ${z}H${w}L${w + 10} ${z - 48}H${-w - 10}Z`;
      }),
      c('#ffdcdc'),
    ),
  ),
  [769, 1355].map(a => pool(a, 846, 330)),

  // a ride to the left, something to win to the right
  lit(0.7, () => [s.stand(-2.9, 6.4, carousel()), s.stand(2.6, 6, stall('#5fc7d8', bears()))]),
  s.stand(-1.5, 5.9, again(lampPost(230))),
  s.stand(1.5, 5.9, again(lampPost(230))),
  lit(0.5, () => [s.stand(3.2, 5.3, balloons()), s.stand(1.95, 5.5, cat())]),
  bulbs(-40, 150, 506, 184, 50, 11, 11, ['#ffe08f', '#ff9ac0', '#8fe0f0']),
  near(bulbs(1560, -40, 2200, 330, 60, 7, 26, ['#ffe08f', '#ff9ac0', '#8fe0f0'])),
  veil(),
];
