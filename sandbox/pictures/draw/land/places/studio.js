// A recording studio: the control room in front, and the lit room behind the glass where somebody is about to sing.
const {
  again,
  box,
  c,
  cat,
  city,
  disc,
  dots,
  fade,
  floorLamp,
  glow,
  guitar,
  headphones,
  line,
  lit,
  microphone,
  near,
  noteStand,
  path,
  piano,
  potPlant,
  random,
  repeat,
  screen,
  shade,
  shadow,
  sheet,
  sky,
  space,
  speaker,
  through,
  veil,
  walls,
} = require('../kit.js');

const s = space(),
  foam = '#7a5fc0',
  orange = '#f0a06c';
const glass = s.quad([-2, 1, 6], [-1.85, 2.75, 6], [1.85, 2.75, 6], [2, 1, 6]);
// A window high up in the wall.
const small = (x, sun) => {
  const d = box(x, 322, 170, 92, 4),
    houses = city(x, x + 170, 422, { low: 24, rise: 0.03, pane: 8, seed: x });
  return [line(d, c('#fff3dc'), 12), through(d, sky(x, 322, 170, 270, 430), sun && disc(x + 116, 356, 18), houses)];
};
const live = () => [
  path(box(600, 250, 900, 420), fade([c('#ffd3a8'), c('#ffb98a')])),
  path(
    repeat(24, i => box(626 + i * 36, 262, 20, 356)),
    c('#f3aa7c'),
    'fill-opacity=".55"',
  ),
  small(690),
  small(1240, true),
  path(box(600, 610, 900, 90), c('#c97f62')),
  glow(1050, 380, 480, 0.8, '#ffe2b0'),
  s.stand(-1.85, 7.6, piano('#8f5f9a')),
  s.stand(1.35, 6.9, microphone(150)),
  s.stand(1.95, 7.2, noteStand(124)),
  path('M760 250L860 250L700 700H560ZM900 250H930L770 700H735Z', '#fff', 'fill-opacity=".14"'),
];
// Foam that swallows sound: little pyramids, eight by eight.
const panel = (x, y, color) => {
  const cells = d => repeat(64, i => `M${x + (i % 8) * 18 + 2} ${y + Math.floor(i / 8) * 18 + 16}${d}`);
  return [
    sheet(box(x, y, 146, 146, 5), c(color), 0.5),
    path(cells('h14v-14Z'), c(shade(color, -0.22))),
    path(cells('v-14h14Z'), c(shade(color, 0.14))),
  ];
};
const rack = () => [
  sheet(box(-38, -150, 76, 150, 3), c('#4a3f80'), 0.5),
  repeat(7, i => path(box(-33, i * 20 - 145, 66, 17, 2), c(i % 3 == 1 ? '#8f84c8' : '#6558a6'))),
  dots(
    repeat(35, i => [(i % 5) * 7 - 26, Math.floor(i / 5) * 20 - 136]),
    2,
    c('#d9d2f5'),
  ),
  dots(
    repeat(14, i => [14 + (i % 2) * 7, Math.floor(i / 2) * 20 - 139]),
    1.8,
    '#6fffd0',
  ),
  dots(
    [
      [28, -139],
      [28, -99],
      [28, -59],
    ],
    1.8,
    '#ff7f9b',
  ),
];
const light = hour => [
  sheet(box(970, 226, 160, 40, 20), c('#5a3f78'), 0.5),
  path(box(978, 233, 144, 26, 13), hour.lamps ? '#ff5f7f' : c('#c98aa0')),
  dots([[1004, 246]], 6, '#fff', 'stroke-opacity=".9"'),
  path(box(1020, 242, 84, 8, 4), '#fff', 'fill-opacity=".9"'),
  glow(1050, 246, 150, 0.7, '#ff7f9b'),
];
// The mixing desk: a slope with a fader and three knobs for each of 36 voices.
const desk = () => {
  const r = random(9),
    x = i => i * 0.103 - 1.8,
    knobs = (y, z) => repeat(36, i => s.at(x(i), y, z));
  return [
    s.box(-1.9, 0, 4.5, 3.8, 0.72, 0.8, '#c98a6b', 1),
    s.stand(0, 4.5, [
      path(
        repeat(4, i => box(i * 94 - 184, -62, 88, 56, 3)),
        c('#b97a62'),
      ),
      line(
        repeat(4, i => `M${i * 94 - 172} -20h64M${i * 94 - 172} -30h64M${i * 94 - 172} -40h64`),
        c('#8f5a58'),
        3,
        'stroke-linecap="round"',
      ),
    ]),
    path(s.quad([-1.95, 0.72, 4.4], [-1.95, 0.98, 5.2], [1.95, 0.98, 5.2], [1.95, 0.72, 4.4]), fade([c('#5f5296'), c('#453a7a')])),
    line(
      repeat(36, i => s.wire([x(i), 0.76, 4.55], [x(i), 0.84, 4.8])),
      c('#2f2760'),
      3,
    ),
    dots(
      repeat(36, i => s.at(x(i), 0.77 + r(0.06), 4.6 + r(0.18))),
      4.5,
      c('#f3ecff'),
    ),
    ['#ffc86b', '#8fa8ff', '#ff8fa6'].map((color, j) => dots(knobs(0.88 + j * 0.03, 4.92 + j * 0.09), 3.4, c(color))),
  ];
};
const sound = [3, 7, 10, 6, 9, 12, 8, 11, 5, 9, 6, 3, 4].map((h, i) => box(i * 3.8 - 24, -h, 2.4, 2 * h));

module.exports = hour =>
  lit(0.4, () => [
    walls(s, { wall: '#a98fd6', ceiling: '#8f7cc0', floor: '#c0908f', skirting: '#7a5fb0' }),
    glow(1050, 460, 900, 0.55, '#ffc890'),
    glow(420, 480, 300, 0.6),
    [
      [416, 262, foam],
      [416, 430, orange],
      [1540, 262, orange],
      [1540, 430, foam],
    ].map(p => panel(...p)),
    [-3.4, 3.4].map(x =>
      [4.9, 4.1, 3.4].map((z, i) =>
        s.side(
          x,
          z,
          [
            path(box(0, -200, 50, 170, 2), c(i % 2 ? foam : '#8a70d0')),
            path(
              repeat(5, j => box(4, j * 33 - 196, 42, 4)),
              c('#5f47a0'),
            ),
          ],
          0.5,
        ),
      ),
    ),

    // the glass
    shadow(glass, 1.4),
    line(glass, c('#f3c08f'), 40, 'stroke-linejoin="round"'),
    through(glass, lit(0.95, live)),
    line(glass, c('#a9684f'), 5, 'stroke-linejoin="round"'),
    light(hour),

    // our side
    [-2.35, 2.35].map(x => [s.box(x - 0.12, 0, 5.6, 0.24, 1.1, 0.3, '#5a4b96'), s.stand(x, 5.6, again(speaker(46, 74)), 1.1)]),
    s.stand(-2.95, 5.4, rack()),
    s.stand(-2.98, 5.4, cat(), 1.5),
    s.stand(3.2, 5.6, floorLamp(160)),
    lit(0.8, () => s.stand(2.66, 5, guitar())),
    desk(),
    s.stand(-1.25, 5.05, screen(56, 32, path(sound, '#fff')), 0.95),
    s.stand(1.25, 5.1, headphones('#ff8f9f'), 0.94),
    near(s.stand(-2.3, 3, potPlant(120, { seed: 8, pot: '#ffb07a' }))),
    veil(),
  ]);
