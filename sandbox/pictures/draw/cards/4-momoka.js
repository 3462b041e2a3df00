// Every house is a level meter, the moon is a record with a crane for its arm, and the birds on the wires are a tune.
// prettier-ignore
const { sky, stars, lin, glow, each, scatter, figure, leg, fill, line, cut, put, oval, box, star, spark, mix, half, side, S, P, rimmed, rs, soft, mane, bend, who, text } = require('../kit.js');
exports.title = '街が歌う夜';
exports.shade = '#0a0226';
exports.draw = () => {
  let s = sky(['#0b0530', ['#2a0f6a', 1, 0.35], ['#8a1f9a', 1, 0.62], '#ff5aa8']) + stars(120, 560);
  // The moon is a record.
  s +=
    glow(905, 410, 640, '#ff9ae0', 0.7) +
    cut(oval(905, 410, 330), lin(['#3a1470', '#170738'], 50), { h: 10 }) +
    [306, 290, 270, 256, 238, 222].map((R, i) => line(oval(905, 410, R), i % 2 ? '#ff7ad0' : '#8a5ae0', 3, 0.5)).join('') +
    cut(oval(905, 410, 206), lin(['#fff0f8', '#ffb8dc']), { h: 4 }) +
    fill('M905 410L700 140L760 100ZM905 410L1110 690L1060 724Z', '#ffffff', 0.1);
  // A crane holds the needle.
  s +=
    line('M1290 760L1290 90L1060 206', '#7a4ae0', 15) +
    each(12, i => line(`M1282 ${110 + i * 54}L1298 ${137 + i * 54}L1282 ${164 + i * 54}`, '#2a1266', 4)) +
    line('M1290 90L1390 60L1390 110L1290 90', '#7a4ae0', 11) +
    fill(box(1372, 90, 44, 40, 4), '#33ffcc') +
    cut(
      P([
        [1078, 186],
        [1036, 208],
        [1046, 232],
        [1090, 210],
      ]),
      '#33ffcc',
      { h: 4 },
    );
  // The city as a level meter.
  rs(21);
  const meter = (x, w, n, y, dim) =>
    cut(box(x, y - n * 30 - 16, w, n * 30 + 300), lin(['#2a1266', '#14073a']), { h: 8 }) +
    each(n, i => {
      const t = i / 16,
        c = t < 0.4 ? mix('#25d8ff', '#7a6aff', t / 0.4) : t < 0.75 ? mix('#7a6aff', '#ff4ab8', (t - 0.4) / 0.35) : '#ffd05a';
      return fill(box(x + 10, y - 26 - i * 30, w - 20, 20, 4), dim ? mix(c, '#2a1266', 0.62) : c);
    });
  s += [7, 10, 6, 9, 12, 8, 5, 4, 3, 4, 3, 5, 4, 6, 9, 7, 11, 8, 12, 9, 7].map((n, i) => meter(-30 + i * 104, 96, n, 880, 1)).join('');
  s += [
    [-40, 130, 13],
    [102, 118, 9],
    [232, 136, 14],
    [380, 110, 7],
    [500, 96, 4],
    [1236, 96, 5],
    [1344, 120, 9],
    [1476, 134, 13],
    [1622, 116, 8],
    [1750, 140, 15],
    [1902, 118, 10],
    [2032, 120, 12],
  ]
    .map(([x, w, n]) => glow(x + w / 2, 980 - n * 26, 170, '#ff6ad0', 0.28) + meter(x, w, n, 1010))
    .join('');
  // Five wires and some birds.
  const wire = i => [
    [-20, 176 + i * 30],
    [260, 214 + i * 29],
    [560, 196 + i * 28],
  ];
  s +=
    [0, 1, 2, 3, 4].map(i => line(S(wire(i)), '#120538', 4)).join('') +
    fill(box(546, 150, 16, 700), '#120538') +
    fill(box(516, 180, 76, 10) + box(516, 300, 76, 10), '#120538');
  const bird = (x, y, m) =>
    put(
      fill('M-20 2C-18 -18 4 -24 16 -14L26 -10L16 -6C12 8 -8 10 -20 2L-34 10Z', '#ff8ad8') + fill(oval(10, -10, 2.4), '#120538'),
      x,
      y,
      1.1,
      0,
      m,
    );
  s += bird(300, 196) + bird(356, 254) + bird(410, 226) + bird(470, 280, 1) + bird(510, 192);
  // The songs of the windows, all the way to her microphone.
  const song = (pts, c, w) =>
    soft(S(bend(pts, 6)), w * 5, c, 0.5) + line(S(bend(pts, 6)), c, w) + line(S(bend(pts, 6)), '#ffffff', w * 0.3, 0.8);
  s +=
    song(
      [
        [170, 640],
        [330, 720],
        [450, 560],
        [560, 500],
        [640, 300],
      ],
      '#25d8ff',
      13,
    ) +
    song(
      [
        [1840, 560],
        [1640, 700],
        [1460, 560],
        [1330, 690],
        [1180, 560],
        [1060, 620],
      ],
      '#ffd05a',
      12,
    ) +
    song(
      [
        [60, 820],
        [260, 850],
        [430, 690],
        [560, 620],
        [640, 300],
      ],
      '#ff4ab8',
      12,
    );
  // The roof's edge.
  s +=
    cut(box(-20, 1012, 2140, 220), lin(['#4a1f8a', '#1a083e']), { h: 12 }) +
    fill(box(-20, 1012, 2140, 14), '#ff8ad8') +
    each(16, i => fill(box(20 + i * 136, 1056, 110, 60, 6), '#2a0f5a', 0.8));
  const k = who('momoka'),
    pink = '#ff2f9a',
    ink = '#2a1152';
  const mic =
    line('M0 30L0 -60', '#2a1152', 18) +
    cut('M-34 -76C-44 -160 -20 -196 0 -196C20 -196 44 -160 34 -76C20 -64 -20 -64 -34 -76Z', lin(['#ffe6f4', '#c87ae0'], 0), { h: 5 }) +
    each(7, i => line(`M${-30 + i * 10} ${-180 + Math.abs(i - 3) * 8}l-6 -14`, '#ffffff', 4));
  const jacket = { c: ink, cuff: '#33ffcc', cuffLong: 20, w: [92, 88, 62] };
  const trousers = { c: '#4a34c0', w: [112, 96, 62], shoe: ['sneaker', pink] };
  s += rimmed(['#ff9ae0', 2, -3], () =>
    figure('momoka', {
      at: [905, 446],
      k: 1.08,
      roll: 8,
      lean: -5,
      head: { yaw: -0.34, pitch: 0.25, mouth: 'sing', eyes: 'open', brows: 'up', gaze: [-0.35, -0.2], back: '' },
      hem: 356,
      under:
        mane(
          'momoka',
          [
            [-10, -60],
            [-40, 100],
            [-60, 260],
            [-150, 400],
            [-290, 430],
          ],
          [190, 190, 170, 140, 110],
          7,
        ) +
        mane(
          'momoka',
          [
            [20, -60],
            [60, 100],
            [90, 260],
            [170, 360],
            [280, 400],
          ],
          [170, 170, 150, 120, 90],
          6,
        ),
      wear: ['knit', { c: pink, neck: '#ffffff', low: 1, inside: fill(star(0, 130, 44), '#ffffff') + fill(star(0, 130, 26), pink) }],
      between:
        leg(k, [60, 466], [212, 500], [-40, 556], { ...trousers, turn: 70, flip: 1, shadeSide: -1 }) +
        leg(k, [-60, 466], [-212, 500], [70, 560], { ...trousers, turn: -70, shadeSide: 1 }),
      left: { to: [-212, -30], hand: 'grip', sleeve: jacket, holds: mic, turn: 10 },
      right: { to: [164, 112], elbow: [240, 262], hand: 'uuuu rest', turn: 24, sleeve: jacket },
      cape: () =>
        side(
          g =>
            cut(
              half('M-36 -14C-64 2 -96 6 -114 18C-134 30 -138 58 -128 92L-104 122C-100 170 -84 196 -82 230C-86 272 -104 300 -112 330C-94 340 -74 344 -56 340C-58 250 -66 120 -36 -14Z', g),
              lin([mix(ink, '#ffffff', 0.12), ink]),
              { h: 6 },
            ) +
            line(half('M-36 -14C-66 120 -58 250 -56 340', g), '#33ffcc', 6) +
            line(half('M-110 324C-92 334 -74 338 -56 334', g), pink, 12),
        ),
    }),
  );
  return (
    s +
    scatter(
      30,
      [260, 170, 1560, 760],
      [[905, 430, 250, 260]],
      (x, y, i) =>
        i % 3
          ? fill(spark(x, y, 8 + (i % 4) * 4), '#ffd8f4', 0.9)
          : put(text(['♪', '♫'][i % 2], 0, 0, 40 + (i % 4) * 10, ['#33ffcc', '#ffd05a', '#ffffff'][i % 3]), x, y, 1, ((i * 31) % 40) - 20),
      3,
    )
  );
};
