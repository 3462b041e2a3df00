// The stage, seen from the wings: somebody is about to step onto the star on the floor.
const {
  box,
  bulb,
  c,
  cat,
  city,
  curtain,
  disc,
  dots,
  fade,
  filmLamp,
  foot,
  glow,
  group,
  line,
  lit,
  near,
  now,
  oval,
  pane,
  path,
  ray,
  repeat,
  round,
  shadow,
  sheet,
  sky,
  space,
  speaker,
  star,
  veil,
} = require('../kit.js');

const s = space(),
  red = '#e0506a',
  gold = '#f8ca78',
  plum = '#9068a8';
const both = draw => [-1, 1].map(k => group(1050, 0, [k, 1], draw())); // the same to both sides
// ---- the hall
const arch = (x, k) => {
  const d = `M${x - 62} 400V286Q${x - 62} 224 ${x} 224T${x + 62} 286V400Z`;
  return pane(
    d,
    [sky(x - 70, 210, 140, 170, 370), k && disc(x + 14, 290, 24), city(x - 70, x + 70, 396, { low: 34, rise: 0, pane: 9, seed: x })],
    { frame: gold, width: 8, bars: `M${x} 224V400M${x - 62} 306H${x + 62}` },
  );
};
const seats = (y, w, count, color) =>
  path(
    repeat(count, i => {
      const x = Math.round(1050 + (i - count / 2) * w);
      return `M${x + 3} ${y + 60}V${y + 18}Q${x + 3} ${y} ${x + w / 2} ${y}T${x + w - 3} ${y + 18}V${y + 60}Z`;
    }),
    c(color),
  );
const balcony = () => [
  path('M440 424Q1050 500 1660 424V520Q1050 590 440 520Z', fade([c('#ffedd8'), c('#e0a4a6')])),
  line('M440 426Q1050 502 1660 426', c(gold), 12),
  line('M440 512Q1050 582 1660 512', c(gold), 7),
  repeat(9, i => {
    const x = i * 130 + 530,
      y = 502 - 34 * ((x - 1050) / 610) ** 2;
    return [path(oval(x, y, 26, 17), c('#f6c0ae')), glow(x, y, 54, 0.8), dots([[x, y]], 6, bulb())];
  }),
];
// ---- the stage
const spot = (x, color, to) =>
  path(
    `M${x - 16} 218H${x + 16}L${to + 200} 900H${to - 200}Z`,
    fade([
      [color, 0.45 * now().lamps],
      [color, 0],
    ]),
  );
const lamp = (x, color) =>
  group(
    x,
    160,
    1,
    line('M0 0V16', c('#5a4b96'), 6),
    path('M-20 14H20L27 58H-27Z', c('#4a3f80')),
    path('M-20 14H-8L-12 58H-27Z', c('#7a6cb8')),
    path(oval(0, 58, 27, 7), now().lamps ? color : c('#d9d2f5')),
  );
// ---- our side: ropes, and what is needed for the next scene
const ropes = () => [
  line('M-30 -420V-60M-8 -420V-96M14 -420V-60', c('#e0b890'), 4),
  [
    [-30, -60],
    [-8, -96],
    [14, -60],
  ].map(([x, y]) => group(x, y, 1, path('M-9 0H9Q17 40 0 42T-9 0Z', c('#c98a6b')), path('M2 0H9Q17 40 0 42Q8 20 2 0Z', c('#a86c5c')))),
];
const crate = () => [
  foot(50),
  sheet(box(-48, -66, 96, 66, 5), c('#5a5aa8'), 0.4),
  path(box(-48, -40, 96, 5), c('#b9aee0')),
  path(
    [-50, 38].map(x => box(x, -68, 12, 12, 3) + box(x, -12, 12, 12, 3)),
    c('#d9d2f5'),
  ),
  path(star(0, -20, 13), c('#ffe08f')),
];
const crown = () => [
  path('M-17 0L-21 -24L-9 -12L0 -29L9 -12L21 -24L17 0Z', c('#ffcf5c')),
  path(box(-17, -4, 34, 5, 1), c('#e8a04f')),
  dots(
    [
      [-21, -25],
      [0, -30],
      [21, -25],
    ],
    3,
    c('#ff7f9b'),
  ),
];

module.exports = hour =>
  lit(0.4, () => [
    path(box(0, 0, 2100, 1200), fade([c('#a070a6'), c('#cf8f9f')])),
    path(box(440, 150, 1220, 330), fade([c('#d29bb0'), c('#f3c0b2')])),
    [670, 860, 1240, 1430].map((x, i) => arch(x, i == 2)),
    glow(1050, 330, 520, 1, '#ffe2b8'),
    dots([[1050, 322]], 62, c(gold)),
    dots([[1050, 322]], 50, bulb('#fff3e6')),
    balcony(),
    path(box(440, 560, 1220, 240), fade([c('#6a4080'), c('#8a4f7f')])),
    seats(584, 50, 24, '#b0486a'),
    seats(612, 60, 20, '#c44a68'),
    seats(646, 74, 17, '#d85670'),
    seats(688, 92, 14, '#ec6478'),

    // the stage: footlights, the star, beams from above
    path(s.quad([-9, 0, 7.6], [9, 0, 7.6], [9, 0, 1], [-9, 0, 1]), fade([c('#eaae88'), c('#9a6470')], [0, 776, 0, 1150], true)),
    line(
      repeat(27, i => s.wire([i * 0.5 - 6.5, 0, 7.6], [i * 0.5 - 6.5, 0, 2.3])),
      c('#7a4a60'),
      2.2,
      'stroke-opacity=".5"',
    ),
    path(box(440, 768, 1220, 12), c(gold)),
    repeat(13, i =>
      group(
        i * 90 + 510,
        770,
        1,
        glow(0, -8, 60, 0.9),
        path('M-16 0a16 18 0 0 1 32 0Z', c('#b9775f')),
        path('M-11 0a11 13 0 0 1 22 0Z', bulb('#fff3dc')),
      ),
    ),
    s.floor(
      path(
        oval(0, 470, 170, 100),
        round([
          ['#fff3dc', 0.2 + 0.5 * hour.lamps],
          ['#fff3dc', 0.15 + 0.35 * hour.lamps, 0.6],
          ['#fff3dc', 0],
        ]),
      ),
      lit(1, () => path(star(0, 470, 52), c('#ffe08f'))),
    ),
    hour.lamps
      ? [spot(765, '#ff9ad0', 960), spot(1050, '#fff0d0', 1050), spot(1335, '#8fb8ff', 1140)]
      : s.floor(ray('M-330 700H-190L-260 300H-560ZM190 700H330L170 300H-100Z', 0.7)),

    // the curtain is open
    both(() => [shadow('M430 0H640V790H430Z', 1.2), curtain(440, 0, 220, 800, red)]),
    path(box(0, 146, 2100, 14), c('#5a4b96')),
    [
      [560, '#ffe2a0'],
      [765, '#ff9ad0'],
      [1050, '#fff6dc'],
      [1335, '#8fb8ff'],
      [1540, '#ffe2a0'],
    ].map(p => lamp(...p)),

    // here in the dark
    lit(0.6, () => [
      s.stand(-2.75, 5.2, ropes(), 1.7),
      s.stand(-2.45, 5, filmLamp(165, 8)),
      s.stand(2.12, 5.2, crate()),
      s.stand(2.12, 5.2, crown(), 0.67),
      s.stand(2.72, 5, speaker(56, 92)),
      s.stand(2.72, 5, cat(), 0.92),
    ]),
    lit(0.1, () => near(both(() => curtain(730, -40, 420, 1280, plum)))),
    veil(),
  ]);
