// A hall to rehearse in, as schools have them: a wooden floor, tall windows and whatever the last play has left.
const {
  again,
  bloom,
  box,
  bulb,
  c,
  cat,
  chair,
  clock,
  cloud,
  curtain,
  disc,
  dots,
  glow,
  group,
  line,
  lit,
  near,
  noteStand,
  pane,
  path,
  piano,
  potPlant,
  ray,
  repeat,
  shade,
  sheet,
  sky,
  space,
  thread,
  town,
  tree,
  veil,
  walls,
} = require('../kit.js');

const s = space(),
  wood = '#f0bd8a';
const window = (x, ...outside) =>
  pane(
    box(x, 190, 290, 500, 6),
    lit(0, () => [
      sky(x, 150, 290, 100, 600),
      outside,
      town(x, x + 290, 690, { seed: x, far: 0.6, tall: () => 90, pane: 11 }),
      group(x + 150, 716, 1, tree(220, { seed: x, far: 0.15 })),
    ]),
    { frame: '#fff9f0', width: 12, bars: `M${x + 145} 190V690M${x} 330H${x + 290}M${x} 510H${x + 290}` },
  );
const lamp = () => [
  line('M0 0V66', c('#8a7fc0'), 2.5),
  glow(0, 84, 150),
  dots([[0, 84]], 19, bulb('#fff6ea')),
  path(box(-7, 60, 14, 8, 2), c('#8a7fc0')),
];

// What the last play has left: a moon, a rail of costumes, and the way across the stage on a board.
const moon = () => [
  line('M10 -60L34 0M-10 -60L-30 0', c('#b9775f'), 5),
  sheet('M18 -230A76 76 0 1 0 58 -104A62 62 0 1 1 18 -230Z', c('#ffe08f'), 0.6),
  dots([[-38, -150]], 4, c('#7a5a8f')),
  thread('M-30 -122Q-20 -114 -12 -120', c('#7a5a8f'), 3),
];
const costumes = () => {
  const hem = i => -60 + (i % 2) * 14;
  return [
    thread('M-60 0H-44M-52 0V-160H52V0M44 0H60', c('#8a7fc0'), 4),
    ['#ff8fa6', '#8fa8ff', '#ffd07a', '#a9d8b0', '#b58be8'].map((color, i) =>
      group(
        i * 20 - 40,
        0,
        1,
        path(`M0 -158L-15 -144L-13 ${hem(i)}H13L15 -144Z`, c(color)),
        path(`M3 -155L15 -144L13 ${hem(i)}H4Z`, c(shade(color, -0.2))),
      ),
    ),
  ];
};
const board = () => [
  thread('M-70 0H-50M-60 0V-170M60 0V-170M50 0H70', c('#b9775f'), 5),
  sheet(box(-72, -176, 144, 96, 3), c('#e0a878'), 0.4),
  path(box(-67, -171, 134, 86), c('#4f9a8c')),
  line('M-50 -104Q-30 -150 0 -128T50 -146M40 -152L51 -147L44 -137', c('#fff6e0'), 2.4, 'stroke-linecap="round" stroke-dasharray="7 5"'),
  dots(
    [
      [-50, -104],
      [0, -128],
    ],
    4,
    c('#ffc86b'),
  ),
  thread('M-46 -156h30M-46 -148h20M24 -104l9 9m0 -9l-9 9', c('#ffb3c6'), 2.3),
];

module.exports = () =>
  lit(0.4, () => [
    walls(s, {
      half: 4.4,
      height: 3.7,
      depth: 6.4,
      wall: '#e0e8fb',
      side: '#cdd7f6',
      ceiling: '#f6f3ff',
      floor: wood,
      skirting: '#fff9f0',
    }),
    bloom(1050, 440, 900),
    glow(460, 380, 380, 0.8),
    glow(1640, 380, 380, 0.8),
    window(565, cloud(600, 330, 180)),
    window(905, disc(1050, 350, 78)),
    window(1245, cloud(1290, 420, 170)),
    s.floor([-182, 0, 182].map(x => ray(`M${x - 76} 600H${x + 76}L${x - 10} 320H${x - 200}Z`, 0.9))),
    path(
      repeat(7, i => box(300 + i * 246, 632, 6, 26)),
      c('#b9a9d8'),
    ),
    sheet(box(250, 626, 1600, 9, 4), c(wood), 0.4), // the bar to hold on to
    curtain(516, 176, 44, 560, '#fff3e6', 2),
    curtain(1540, 176, 44, 560, '#fff3e6', 2),
    s.stand(-3.35, 6.36, clock(20), 2.5),
    [-2.6, 2.6].map(x => s.stand(x, 5.2, again(lamp()), 3.7)),

    lit(0.65, () => [
      s.stand(-2.6, 5.4, piano()),
      s.stand(-2.95, 5.4, cat(), 1.24),
      s.stand(-1.5, 5, noteStand(112)),
      s.stand(-2.45, 4.75, chair('#b9775f', '#ff9aa6')),
      s.stand(3.35, 6.2, costumes()),
      s.stand(1.85, 5.7, board()),
      s.stand(2.75, 5.1, moon()),
    ]),
    near(s.stand(-2.35, 3, potPlant(120, { seed: 4 }))),
    veil(),
  ]);
