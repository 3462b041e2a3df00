// What films and songs are made with.
const { now, all, repeat, group, turned, ring, c, shade, fade, box, oval, path, line, dots, sheet, glow } = require('./pen.js');
const { foot, metal, bulb } = require('./things.js');

// A film reel about 0, 0; `full` tells how much film is on it.
const reel = (r, full = 0.8, color = '#c9bdf0') =>
  all(
    path(oval(0, 0, r * full), c('#4a3550')),
    path([oval(0, 0, r), ring(5, r * 0.6).map(p => oval(...p, r * 0.23))], c(color), 'fill-rule="evenodd"'),
    line(oval(0, 0, r * 0.95), c(shade(color, 0.4)), r * 0.05),
    dots(ring(5, r * 0.24), r * 0.05, c('#4a3550')),
    dots([[0, 0]], r * 0.11, c(shade(color, -0.4))),
  );
// Film cans in a pile.
const cans = count =>
  repeat(count, i => {
    const x = [0, 2, -1.5, 1][i % 4] - 17,
      y = (i + 1) * -5.6;
    const color = ['#b9aee6', '#ff9a8f', '#8fd0d6', '#ffd07a'][i % 4];
    return (
      path(box(x, y, 34, 5, 1.6), c(color)) +
      path(box(x + 10, y + 1.4, 12, 2.4), c('#fff6e0')) +
      path(box(x, y, 34, 1.6, 0.8), c(shade(color, 0.3)))
    );
  });
// A projector that looks to the right.
const projector = (color = '#7a6bc0') =>
  all(
    line('M-12 -48L-27 -76M10 -48L22 -74', c(shade(color, -0.3)), 5),
    group(-30, -84, 1, reel(25)),
    group(27, -84, 1, reel(25, 0.5)),
    path([box(-26, -6, 10, 6), box(14, -6, 10, 6)], c(shade(color, -0.4))),
    sheet(box(-32, -54, 60, 49, 6), c(color), 0.35),
    path(box(-32, -54, 60, 9, 4), c(shade(color, 0.3))),
    path([box(28, -42, 12, 18), box(40, -45, 8, 24, 2), oval(13, -25, 9)], c(shade(color, -0.3))),
    line('M-24 -36h18M-24 -29h18M-24 -22h18', c(shade(color, -0.35)), 3),
    dots([[13, -25]], 5, bulb('#d9d2f5')),
  );
const clapper = (color = '#4a3f86') =>
  all(
    path(box(-17, -24, 34, 24, 2), c(color)),
    line('M-13 -12H13M-13 -7H4', c('#d9d2f5'), 1.6),
    group(-17, -25, 1, turned(-14, path(box(0, -8, 35, 7, 1), c('#fff6e6')), path('M5 -8h7l-5 7h-7ZM19 -8h7l-5 7h-7Z', c(color)))),
  );
const camera = (h = 150, color = metal) =>
  all(
    foot(30),
    line(`M-27 0L0 ${-h * 0.7}L27 0M0 ${-h * 0.7}V${-h}`, c('#b9775f'), 4),
    sheet(box(-20, -h - 30, 40, 32, 4), c(color), 0.3),
    path([box(20, -h - 25, 17, 18, 2), `M37 ${-h - 27}L46 ${-h - 32}V${-h}L37 ${-h - 5}Z`], c(shade(color, -0.25))),
    group(-13, -h - 41, 1, reel(13, 0.7)),
    group(13, -h - 41, 1, reel(13, 0.5)),
    path(box(-20, -h - 30, 40, 4, 2), c(shade(color, 0.3))),
  );
// A film lamp on its stand; it burns with the other lamps.
const filmLamp = (h = 190, turn = 0, color = '#ffcf6b') =>
  all(
    foot(26),
    line(`M-24 0L0 -44L24 0M0 -20V${-h}`, c(metal), 3.4),
    group(
      0,
      -h - 10,
      1,
      turned(
        turn,
        glow(26, 0, 130),
        path('M-20 -13Q-24 0 -20 13L12 18V-18Z', c(color)),
        path('M-20 -1Q-23 7 -20 13L12 18V0Z', c(shade(color, -0.2))),
        path('M12 -18L26 -26V-8ZM12 18L26 26V8Z', c(shade(metal, -0.2))),
        path(oval(12, 0, 4.5, 16), bulb()),
      ),
    ),
  );
const screen = (w, h, show) =>
  all(
    path([box(-w * 0.16, -4, w * 0.32, 4, 1), box(-3, -12, 6, 9)], c(shade(metal, -0.1))),
    sheet(box(-w / 2, -12 - h, w, h, 2.5), c(metal), 0.25),
    path(box(2 - w / 2, -10 - h, w - 4, h - 4, 1), fade(now().lamps ? ['#b9e4ff', '#9a8cff'] : [c('#cfe4ff'), c('#9fb4f5')])),
    group(0, -12 - h / 2, 1, show),
  );

// ---- music
const turntable = (color = '#c98a6b') =>
  all(
    path(box(-24, -11, 48, 11, 2), c(color)),
    path(box(-24, -11, 48, 3, 1), c(shade(color, 0.25))),
    path(oval(-5, -13, 17, 4), c('#352a63')),
    path(oval(-5, -13.4, 6, 1.4), c('#ff7f9b')),
    line('M19 -12V-19L4 -15', c('#e6def7'), 1.8, 'stroke-linejoin="round"'),
  );
const headphones = (color = '#5fc7d8') =>
  all(
    line('M-12 -8V-16Q-12 -30 0 -30T12 -16V-8', c(color), 4),
    path([box(-16, -16, 8, 16, 4), box(8, -16, 8, 16, 4)], c(shade(color, 0.2))),
  );
const speaker = (w, h, color = '#453a7a') =>
  all(
    sheet(box(-w / 2, -h, w, h, 3), c(color), 0.3),
    path(box(-w / 2, -h, w * 0.14, h, 3), c(shade(color, 0.22))),
    path([oval(0, -h * 0.34, w * 0.35), oval(0, -h * 0.76, w * 0.19)], c(shade(color, -0.35))),
    dots([[0, -h * 0.34]], w * 0.25, c('#ff9a8f')),
    dots([[0, -h * 0.34]], w * 0.1, c(shade(color, -0.3))),
    dots([[0, -h * 0.76]], w * 0.1, c('#d9d2f5')),
  );
const guitar = (color = '#f0a35e') =>
  turned(
    9,
    path([box(-3, -104, 6, 62), box(-5, -118, 10, 16, 2)], c('#7d4a5a')),
    path('M-13 -52C-18 -44 -12 -38 -16 -30C-24 -22 -22 0 0 0S24 -22 16 -30C12 -38 18 -44 13 -52C8 -58 -8 -58 -13 -52Z', c(color)),
    path(
      'M4 -55C10 -56 16 -50 14 -44C12 -38 13 -34 16 -30C24 -22 22 -4 6 -0.5C14 -12 12 -26 7 -32C4 -40 8 -48 4 -55Z',
      c(shade(color, -0.18)),
    ),
    path([oval(0, -34, 6), box(-8, -14, 16, 3)], c('#5a3350')),
    line('M-1.5 -102V-14M1.5 -102V-14', c('#fff0dd'), 0.7),
  );
const microphone = (h = 150) =>
  all(
    foot(18),
    line(`M-16 -2L0 -12L16 -2M0 -12V${-h + 16}`, c(metal), 3),
    path(box(-7, -h - 16, 14, 30, 7), c('#d9d2f5')),
    path(box(-7, -h, 14, 14, 5), c(shade(metal, 0.2))),
    line(`M-5 ${-h - 11}h10M-6 ${-h - 7}h12M-6 ${-h - 3}h12`, c('#8f84c8'), 1),
  );
const noteStand = (h = 118) =>
  all(
    foot(16),
    line(`M-16 0L0 -18L16 0M0 -18V${-h}`, c(metal), 2.6),
    path(`M-26 ${-h + 6}L-22 ${-h - 28}H22L26 ${-h + 6}Z`, c(shade(metal, -0.1))),
    path(`M-20 ${-h + 2}L-17 ${-h - 34}H0V${-h + 2}ZM1 ${-h + 2}V${-h - 34}H17L20 ${-h + 2}Z`, c('#fff6ea')),
    line(
      repeat(4, i => `M-15 ${-h - 26 + i * 7}H-3M4 ${-h - 26 + i * 7}H15`),
      c('#9a8cc8'),
      1.3,
    ),
  );
const piano = (color = '#7a5a9a') =>
  all(
    foot(84),
    path([box(-70, -20, 9, 20), box(61, -20, 9, 20)], c(shade(color, -0.3))),
    sheet(box(-74, -118, 148, 106, 3), c(color), 0.6),
    path(box(-78, -124, 156, 9, 3), c(shade(color, 0.25))),
    path([box(-64, -110, 60, 36, 2), box(4, -110, 60, 36, 2), box(-64, -46, 128, 30, 2)], c(shade(color, -0.16))),
    path(box(-76, -66, 152, 15, 2), c(shade(color, -0.35))),
    path(box(-68, -64, 136, 9), c('#fff6ea')),
    line(
      repeat(20, i => `M${i * 6.8 - 64.6} -64v9`),
      c('#a99cd8'),
      0.6,
    ),
    line(
      repeat(20, i => i % 7 != 2 && i % 7 != 6 && `M${i * 6.8 - 64.6} -64v5`),
      c('#2b2050'),
      3,
    ),
  );

module.exports = {
  reel,
  cans,
  projector,
  clapper,
  camera,
  filmLamp,
  screen,
  turntable,
  headphones,
  speaker,
  guitar,
  microphone,
  noteStand,
  piano,
};
