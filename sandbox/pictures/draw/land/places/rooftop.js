// A cinema on a roof. By day its screen is a blank sheet, in the evening the film begins.
const {
  again,
  bird,
  box,
  bulbs,
  c,
  cart,
  cat,
  city,
  cloud,
  deckChair,
  disc,
  dots,
  fade,
  glow,
  group,
  line,
  lit,
  near,
  path,
  poster,
  potPlant,
  projector,
  repeat,
  round,
  sheet,
  sky,
  space,
  star,
  thread,
  veil,
  waterTank,
  window,
} = require('../kit.js');

const s = space();
const canvas = box(700, 206, 700, 400, 6);
const blank = () => [
  path(canvas, fade(['#fffdf8', '#eef0ff'])),
  path('M700 206H1400L1040 606H700Z', '#fff', 'fill-opacity=".5"'),
  path('M1180 206H1400V420Z', '#c9d4ff', 'fill-opacity=".35"'),
];
const film = () => [
  path(
    canvas,
    round(
      [
        ['#fffaf0', 1, 0],
        ['#ffe0ec', 1, 0.3],
        ['#c9aeff', 1, 0.7],
        ['#7f8df5', 1, 1],
      ],
      ' cy=".62" r=".8"',
    ),
  ),
  dots(
    [
      [770, 262],
      [850, 300],
      [1300, 250],
      [1240, 320],
      [930, 244],
      [1350, 340],
      [760, 380],
    ],
    3,
    '#fff',
  ),
  path('M700 560Q820 500 960 536T1220 530 1400 552V606H700Z', '#6a52c4'),
  path('M1258 536v-26l20 -18l20 18v26Z', '#4d3aa6'),
  path(box(1273, 514, 10, 14), '#fff0b8'),
  path('M700 586Q900 546 1100 574T1400 580V606H700Z', '#4d3aa6'),
];
const row = (z, from, colors) => [-1, 1].map(k => colors.map((color, i) => s.stand(k * (from + i * 0.82), z, again(deckChair(color)))));

const slabs = [
  repeat(19, i => s.wire([i * 1.1 - 9.9, 0, 11], [i * 1.1 - 9.9, 0, 2.4])),
  [9, 7.4, 6, 4.9, 4, 3.3].map(z => s.wire([-9, 0, z], [9, 0, z])),
];

module.exports = hour => [
  sky(0, 0, 2100, 0, 700, 5),
  disc(430, 300, 74),
  cloud(120, 250, 300),
  cloud(1500, 330, 380, 0.85),
  cloud(520, 440, 190, 0.7),
  city(-20, 2120, 720, { low: 110, rise: 0.26, seed: 4, hidden: [680, 1420] }),

  // the roof and what stands at its edge
  path(box(0, 690, 2100, 510), fade([c('#b49bd8'), c('#8672bd')])),
  line(slabs, c('#6a58a6'), 2, 'stroke-opacity=".45"'),
  s.box(-12, 0, 11, 24, 0.7, 0.4, '#c9b0e0', 1),
  s.stand(-7.9, 10.4, waterTank()),
  s.box(5.2, 0, 9.6, 3.4, 2.7, 1.5, '#e0b4c6', 1),
  s.box(5, 2.7, 9.5, 3.8, 0.18, 1.7, '#b98ac0'),
  s.stand(5.9, 9.58, poster('star', '#ff9ab0', '#7a4fc0'), 1.9),
  s.stand(6.9, 9.6, [
    path(box(-46, -205, 92, 205, 3), c('#7c5aa8')),
    path(box(-36, -190, 72, 70, 3), window()),
    dots([[34, -92]], 4, c('#ffd98a')),
  ]),
  s.stand(5.6, 9.6, cat(), 2.88),

  // the screen
  glow(1050, 400, 760, 0.75, '#ffd9f4'),
  thread('M716 600L690 716M1384 600L1410 716', c('#4b3d86'), 14),
  sheet(box(684, 190, 732, 432, 12), c('#4b3d86'), 1.5),
  hour.lamps ? film() : blank(),
  group(790, 191, 1, bird('#ff9a8a')),
  group(846, 191, [-1, 1], bird('#ffd07a')),

  // the way to one's seat
  s.floor(path('M-70 1000H70L90 240H-90Z', c('#ff8fa6')), path('M-58 1000H58L75 240H-75Z', c('#ffa9b8'))),
  hour.lamps &&
    s.floor(
      path(
        'M-250 980H250L420 300H-420Z',
        fade([
          ['#ffe3f7', 0.5 * hour.lamps],
          ['#ffe3f7', 0],
        ]),
      ),
    ),
  lit(0.45, () => [
    row(8.4, 1.25, ['#8fa8ff', '#ffd07a', '#ff9aa6', '#7fd0c4']),
    row(6.9, 1.25, ['#ff9aa6', '#7fd0c4', '#ffd07a']),
    row(5.5, 1.35, ['#ffd07a', '#8fa8ff']),
  ]),

  // the projector and its light, sweets
  hour.lamps &&
    path(
      'M538 628L700 212V600Z',
      fade(
        [
          ['#fff0fb', 0.6 * hour.lamps],
          ['#ffe3f7', 0.12 * hour.lamps],
        ],
        [0, 0, 1, 0],
      ),
    ),
  lit(0.5, () => [
    s.box(-3.3, 0, 5.6, 1.1, 0.72, 0.5, '#d99a86', 0.6),
    s.stand(-2.75, 5.6, [
      line('M-54 -18H54M-54 -36H54M-54 -54H54', c('#a8685c'), 2),
      path([box(-50, -70, 9, 68), box(41, -70, 9, 68)], c('#b9775f')),
      path(star(0, -36, 19), c('#ffe2a8')),
    ]),
    s.stand(-2.75, 5.75, projector(), 0.72),
  ]),
  lit(0.7, () => s.stand(2.85, 5.2, cart())),
  near(s.stand(-2.35, 3, potPlant(115, { pot: '#ffb07a' }))),
  bulbs(-60, 60, 700, 190, 60, 12, 12),
  bulbs(1400, 190, 2160, 40, 60, 12, 12),
  veil(),
];
