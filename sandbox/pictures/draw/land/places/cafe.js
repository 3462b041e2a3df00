// A cafe at a corner. Its arched window looks onto the street.
const {
  again,
  bloom,
  box,
  c,
  cake,
  cakeCase,
  cat,
  chair,
  clock,
  cloud,
  coffeeMachine,
  cup,
  cups,
  disc,
  dots,
  glow,
  group,
  hangingPlant,
  lampPost,
  line,
  lit,
  near,
  pane,
  path,
  pendant,
  poster,
  potPlant,
  ray,
  repeat,
  shade,
  sheet,
  sky,
  space,
  table,
  thread,
  town,
  tree,
  veil,
  walls,
} = require('../kit.js');

const s = space(),
  sage = '#a9d2b0',
  wood = '#d9946c';
const view = () =>
  lit(0, () => [
    sky(730, 180, 640, 120, 560),
    glow(1050, 540, 440, 0.9, '#f0a8ff'),
    disc(1180, 330, 58),
    cloud(780, 370, 180),
    town(730, 1380, 680, { seed: 4, far: 0.35, wide: [110, 150], tall: () => 190, pane: 24, color: '#9a7fd0' }),
    path(box(730, 676, 640, 30), c('#c9b6e6')),
    group(830, 694, 1, tree(250, { seed: 5, far: 0.1 })),
    group(1300, 694, 1, tree(280, { seed: 8, far: 0.1 })),
    group(1010, 690, 0.55, lampPost()),
  ]);
// What there is today.
const board = () => [
  sheet(box(-46, 0, 92, 100, 3), c('#b9775f'), 0.5),
  path(box(-41, 5, 82, 90), c('#4a4078')),
  thread('M-24 20h48M-30 42h26M-30 54h20M-30 66h28M-30 78h18M16 42h14M16 54h14M16 66h14M16 78h14', c('#fff3e0'), 2.4),
  dots([[0, 30]], 1.8, c('#ffc86b')),
];
const shelfOfCups = seed => [path(box(0, 0, 116, 5, 1), c(wood)), cups(5, seed)];
const vase = () => [
  thread('M0 -14L-5 -28M0 -14L5 -30M0 -14V-24', c('#3f9f7f'), 1.6),
  dots(
    [
      [-5, -29],
      [5, -31],
      [0, -25],
    ],
    4.4,
    c('#ff8fa6'),
  ),
  path(box(-4, -16, 8, 16, 2), c('#8fa8ff')),
];

module.exports = () =>
  lit(0.4, () => [
    walls(s, { wall: '#ffe6cf', ceiling: '#fff3e6', floor: '#ebbc9e', tiles: '#d9a08a' }),
    path(box(370, 660, 1360, 180), c(sage)),
    path(box(370, 650, 1360, 12), c(shade(sage, 0.4))),
    line(
      repeat(29, i => `M${378 + i * 48} 664V840`),
      c(shade(sage, -0.25)),
      3,
      'stroke-opacity=".5"',
    ),
    bloom(1050, 440, 760),
    glow(560, 420, 440, 0.8),
    glow(1540, 420, 440, 0.8),
    pane('M740 690V430Q740 190 1050 190T1360 430V690Z', view(), { frame: '#b9775f', bars: 'M740 430H1360M895 190V690M1205 190V690' }),
    path(box(716, 688, 668, 20, 4), c(shade(wood, 0.2))),
    s.stand(0.95, 5.85, cat(), 0.76),
    s.floor(ray('M-150 570H-6L-100 290H-330ZM6 570H150L60 290H-70Z', 0.8)),

    // the counter
    lit(0.75, () => [
      s.stand(-3.05, 5.98, shelfOfCups(4), 2.2),
      s.stand(-3.05, 5.98, shelfOfCups(9), 1.82),
      s.box(-3.6, 0, 4.7, 2.1, 1, 0.8, sage, 0.8),
      s.stand(
        -2.55,
        4.7,
        path(
          repeat(9, i => box(i * 23 - 99, -94, 19, 88, 2)),
          c(shade(sage, 0.16)),
        ),
      ),
      s.box(-3.7, 1, 4.6, 2.3, 0.07, 1, '#fff0de'),
      s.stand(-2.9, 5.1, coffeeMachine(), 1.07),
      s.stand(-2.02, 4.9, cakeCase(), 1.07),
    ]),
    ['#ff9a8a', '#ffc86b'].map((color, i) => s.stand(i - 3.05, 5, pendant(54, color), 3.2)),

    // a table for two
    lit(0.65, () => [
      s.stand(2.05, 5.98, board(), 2.6),
      s.stand(2.95, 5.98, poster('cup', '#ffc9b0', '#b9605f'), 2.45),
      s.stand(1.75, 5.2, again(chair())),
      s.stand(3.05, 5.2, again(chair())),
      s.stand(2.4, 5, table(104)),
      s.stand(2.16, 4.98, cup(), 0.76),
      s.stand(2.63, 4.98, cake(), 0.76),
      s.stand(2.4, 5.02, vase(), 0.77),
    ]),
    s.stand(2.4, 5, pendant(54, '#7fc7c0'), 3.2),
    s.stand(1.72, 5.9, clock(15), 2.78),
    s.stand(3.3, 5.6, hangingPlant(50, 3), 3.2),
    near(s.stand(2.35, 3, potPlant(120, { seed: 4 }))),
    veil(),
  ]);
