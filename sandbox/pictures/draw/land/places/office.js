// A small film office: two desks, a plan on the wall, and a window that everybody looks out of.
const {
  bloom,
  books,
  box,
  c,
  camera,
  cans,
  cat,
  city,
  clapper,
  clock,
  cloud,
  cup,
  deskLamp,
  disc,
  dots,
  glow,
  group,
  line,
  lit,
  officeChair,
  oval,
  pane,
  path,
  pendant,
  poster,
  potPlant,
  ray,
  reel,
  repeat,
  screen,
  shade,
  sheet,
  shelf,
  sky,
  space,
  veil,
  walls,
  wire,
} = require('../kit.js');

const s = space(),
  wood = '#eab385';
const view = () => [
  sky(680, 180, 740, 130, 590),
  glow(1050, 620, 520, 0.9, '#f0a8ff'),
  disc(1240, 360, 60),
  cloud(740, 390, 190),
  cloud(1080, 470, 230, 0.8),
  city(690, 1410, 700, { low: 90, rise: 0.2, pane: 14, seed: 7 }),
];
// The wall above the window: a strip of film as long as the room.
const frieze = () => [
  path(box(-340, -300, 680, 42), c('#3f4a78')),
  path(
    repeat(11, i => box(i * 60 - 330, -292, 50, 26, 3)),
    c('#ffe3b0'),
  ),
  line('M-338 -296H340M-338 -262H340', c('#cfe6e2'), 4, 'stroke-dasharray="5 7"'),
];
// The plan of the next film: twelve pictures, and a thread from the first to the last.
const plan = () => {
  const scenes = ['M-12 17V11L-3 5L4 11L8 8L12 12V17Z', oval(2, 8, 5), 'M-7 17V8H1V17ZM3 17V5H8V17Z'];
  const pins = [
    [-44, -84],
    [-15, -55],
    [14, -84],
    [43, -26],
  ];
  const card = i =>
    group(
      (i % 4) * 29 - 44,
      Math.floor(i / 4) * 29 - 84,
      1,
      path(box(-12, 0, 24, 17), c('#fffaf0')),
      path(scenes[i % 3], c(['#8fa8ff', '#ff9aa6', '#7fd0c4', '#ffc86b'][(i * 3) % 4])),
    );
  return [
    sheet(box(-64, -96, 128, 96, 2), c('#e6b88a'), 0.4),
    repeat(12, card),
    line(wire(pins), c('#ff5f7f'), 1.2),
    dots(pins, 2, c('#ff5f7f')),
  ];
};
const desk = (x, w) => [
  s.box(x, 0, 4.5, 0.08, 0.7, 0.7, shade(wood, -0.2)),
  s.box(x + w - 0.08, 0, 4.5, 0.08, 0.7, 0.7, shade(wood, -0.2)),
  s.box(x + w * 0.06, 0.46, 4.52, w * 0.36, 0.24, 0.6, shade(wood, -0.12)),
  s.box(x - 0.05, 0.7, 4.45, w + 0.1, 0.05, 0.8, wood, 0.7),
];
// What lies on a shelf: films and books by turns.
const store = (i, w, h) =>
  i % 2 ? [group(18, 0, 0.9, cans(4)), group(58, 0, 0.9, cans(i + 1)), group(96, -h * 0.45, 1, reel(h * 0.42))] : books(w, h, i + 20);
const paper = (x, colors) => colors.map((color, i) => path(`M${x + i * 5 - 16} ${-i}l5 -6h24l-3 6Z`, c(color)));

module.exports = () =>
  lit(0.35, () => [
    walls(s, { wall: '#cfe9e2', ceiling: '#eef8f4', floor: '#e0a988', skirting: '#fff6ea' }),
    s.side(-3.4, 5.4, poster('moon', '#8fa8ff'), 2.3),
    s.side(-3.4, 4.5, poster('star', '#ff9ab0'), 2.3),
    s.side(3.4, 5.4, poster('wave', '#ffe0a8'), 2.3),
    s.side(3.4, 4.5, poster('note', '#b9a2ff'), 2.3),
    bloom(1050, 460, 820),
    glow(480, 420, 420, 0.8),
    glow(1620, 420, 420, 0.8),
    s.stand(0, 6, frieze()),
    pane(box(700, 268, 700, 390), view(), { bars: 'M875 268V658M1050 268V658M1225 268V658M700 390H1400' }),
    path(box(684, 262, 732, 30, 4), c('#ffd07a')),
    path(
      repeat(3, i => box(700, 294 + i * 11, 700, 5)),
      c('#fff3dc'),
      'fill-opacity=".85"',
    ),
    s.floor(ray('M-160 560H-10L-110 300H-330ZM10 560H160L130 300H-70Z', 0.9)),

    // below the window
    s.box(-1.85, 0, 5.5, 3.7, 0.72, 0.45, '#f6cca2', 0.8),
    s.stand(0, 5.5, [
      path(
        repeat(4, i => box(i * 90 - 178, -62, 84, 54, 2)),
        c('#e3b088'),
      ),
      dots(
        repeat(4, i => [i * 90 - 136, -52]),
        2.5,
        c('#5a4b96'),
      ),
    ]),
    s.stand(-1.5, 5.7, cans(5), 0.72),
    s.stand(-1.05, 5.7, cans(3), 0.72),
    s.stand(1.5, 5.7, potPlant(58, { seed: 3 }), 0.72),
    s.stand(1, 5.65, cat(), 0.72),

    // left: where films are planned
    lit(0.65, () => s.stand(-2.55, 5.98, plan(), 1.42)),
    lit(0.75, () => [
      s.stand(-2.1, 5.3, officeChair()),
      desk(-3.25, 1.75),
      s.stand(-2.55, 4.9, screen(58, 34, path(['M-24 12L-10 -4L2 8L10 0L24 12Z', oval(12, -8, 4)], '#fff', 'fill-opacity=".75"')), 0.75),
      s.stand(-1.78, 4.8, deskLamp('#ffb057'), 0.75),
      s.stand(-3.15, 4.8, books(30, 24, 5), 0.75),
      s.stand(-2.2, 4.6, [paper(0, ['#ffffff', '#ffd9c4', '#ffffff']), group(34, 0, 0.8, cup('#ff9a8f'))], 0.75),
    ]),
    s.stand(-2.95, 5.3, pendant(78, '#ffb86b'), 3.2),

    // right: where they are kept
    s.stand(2.35, 5.98, clock(17), 2.22),
    lit(0.6, () => s.stand(2.1, 5.98, shelf(124, 190, 5, store, '#f2c79c', '#b98a78'))),
    lit(0.75, () => [
      s.stand(1.75, 4.9, camera(140)),
      desk(2.15, 1.6),
      s.stand(2.5, 4.9, clapper(), 0.75),
      s.stand(3.05, 4.9, group(0, -24, 1, reel(24)), 0.75),
      s.stand(2.75, 4.6, paper(0, ['#cfe0ff', '#ffffff']), 0.75),
    ]),
    s.stand(2.95, 5.3, pendant(78, '#6fc7c0'), 3.2),
    veil(),
  ]);
