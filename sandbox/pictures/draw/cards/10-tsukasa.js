// A seal as tall as he is. Files make a city, the moon is a coin, and what he has passed flies off.
// prettier-ignore
const { fade, dashed, sky, stars, lin, glow, each, scatter, figure, fill, line, cut, put, oval, box, spark, mix, half, side, rimmed, f, r, rs, text } = require('../kit.js');
exports.title = '銀色の決裁印';
exports.shade = '#0a0c26';
exports.draw = () => {
  let s = sky(['#1a2048', ['#3f4a7e', 1, 0.4], ['#8a92c0', 1, 0.72], '#d0d4ea']) + stars(110, 560);
  s +=
    glow(905, 410, 620, '#eef2ff', 0.8) +
    cut(
      'M905 100C1076 100 1215 239 1215 410C1215 581 1076 720 905 720C734 720 595 581 595 410C595 239 734 100 905 100Z',
      lin(['#ffffff', ['#cfd6ee', 1, 0.5], '#9aa4cc'], 50),
      { h: 12 },
    ) +
    line(oval(905, 410, 282), '#8a94c0', 5) +
    fill(oval(905, 410, 236), '#f4f6ff', 0.8) +
    each(48, i =>
      line(
        `M${f(905 + Math.cos(i * 0.1309) * 290)} ${f(410 + Math.sin(i * 0.1309) * 290)}L${f(905 + Math.cos(i * 0.1309) * 304)} ${f(410 + Math.sin(i * 0.1309) * 304)}`,
        '#8a94c0',
        5,
        0.7,
      ),
    );
  // Towers of paper.
  rs(9);
  const tower = (x, y, w, n, c) =>
    each(n, i => {
      const d = r(-5, 5),
        h = 19;
      return (
        fill(box(x + d, y - (i + 1) * h, w, h - 3, 3), i % 5 ? c : mix(c, ['#7a86c8', '#c88aa8', '#e0c88a'][i % 3], 0.6)) +
        (r() < 0.22 ? fill(box(x + d + r(w * 0.1, w * 0.7), y - (i + 1) * h + 3, 22, 9, 2), ['#ffd05a', '#ff8aa8', '#7ae0d0'][i % 3]) : '')
      );
    });
  s += [
    [-30, 150, 24],
    [140, 120, 17],
    [300, 110, 12],
    [1340, 110, 14],
    [1480, 130, 22],
    [1640, 130, 16],
    [1800, 130, 25],
    [1960, 170, 19],
  ]
    .map(([x, w, n]) => cut(box(x, 880 - n * 19, w, n * 19 + 10), '#5a639a', { h: 8 }) + tower(x, 880, w, n, '#7f88b8'))
    .join('');
  s += fill(box(-10, 700, 2120, 220), lin(fade('#c8d0f0', 0, 0.6)));
  s += [
    [-60, 220, 30],
    [190, 170, 19],
    [1560, 190, 15],
    [1780, 200, 27],
    [2010, 170, 20],
  ]
    .map(([x, w, n]) => cut(box(x, 1010 - n * 19, w, n * 19 + 10), '#8a92c0', { h: 12 }) + tower(x, 1010, w, n, '#e4e8f8'))
    .join('');
  // The floor is one large plan, just passed.
  s +=
    cut('M-20 960L2120 960L2120 1210L-20 1210Z', lin(['#f4f6ff', '#b8c0e0']), { h: 10 }) +
    each(14, i => line(`M${i * 160 - 40} 960L${(i * 160 - 905) * 1.8 + 905} 1210`, '#8a9ad8', 3, 0.45)) +
    [1000, 1060, 1140].map(y => line(`M-20 ${y}L2120 ${y}`, '#8a9ad8', 3, 0.45)).join('');
  s += put(
    cut('M-70 0C-80 -70 -20 -92 40 -84C80 -78 100 -50 96 -10L84 20L60 20L58 4L-24 4L-26 20L-50 20Z', '#ff9ab0', { h: 5 }) +
      cut('M60 -86L70 -112L92 -84Z', '#ff9ab0', { h: 2 }) +
      fill(oval(98, -34, 13, 16), '#ff719c') +
      fill(oval(74, -50, 5), '#2a1433') +
      fill(box(-8, -92, 40, 7, 3), '#a83a5a') +
      cut(oval(12, -112, 22), '#e8ecff', { h: 2 }) +
      line(oval(12, -112, 9), '#8a94c0', 5),
    400,
    1010,
    1.1,
  );
  // The seal.
  const seal =
    line(oval(0, 300, 236, 44), '#e04a5a', 16) +
    line(oval(0, 300, 190, 34), '#e04a5a', 6) +
    cut('M-118 262C-118 310 118 310 118 262L118 236L-118 236Z', '#c8384a', { h: 10 }) +
    cut(
      'M-112 -206C-116 -170 -96 -150 -96 -100L-118 250C-60 286 60 286 118 250L96 -100C96 -150 116 -170 112 -206Z',
      lin(['#5a6290', ['#ffffff', 1, 0.24], ['#aab4da', 1, 0.46], ['#e8ecff', 1, 0.66], ['#6a74a4', 1, 0.9], '#8a94c4'], 0),
      { h: 12 },
    ) +
    cut(oval(0, -206, 112, 32), lin(['#ffffff', '#b8c2e4']), { h: 3 }) +
    line('M-96 -100C-40 -80 40 -80 96 -100M-99 -60C-40 -40 40 -40 99 -60', '#5a6290', 5, 0.7) +
    cut(oval(0, 90, 62, 74), lin(['#f4f6ff', '#aab4da']), { h: 4 }) +
    text('可', 0, 118, 84, '#4a5288', { serif: 1 });
  s += put(seal, 1330, 848, 1.04);
  const coat = { c: '#a9a6d0', w: [76, 68, 54], cuff: '#e8ecff', cuffLong: 12 };
  s += rimmed(['#f4f6ff', 2, -3], () =>
    figure('tsukasa', {
      at: [905, 440],
      k: 1.38,
      roll: -4,
      lean: -4,
      head: { yaw: 0.55, pitch: 0.05, mouth: 'smirk', brows: 'firm', eyes: 'open', gaze: [-0.15, 0] },
      under: cut(
        'M-60 150C-170 190 -230 300 -250 460C-260 560 -280 640 -300 700L300 700C280 560 250 300 90 160Z',
        lin(['#4a4a80', '#2a2a58']),
        {
          h: 10,
        },
      ),
      wear: ['jacket', { c: '#8f8cbe', lapel: '#6a679a', shirt: '#ffffff', tie: '#c8d0f0', buttons: '#f0f2ff' }],
      scarf: () =>
        fill('M-84 150L-48 150L-48 156L-84 156Z', '#4a4a80') +
        cut('M-80 150L-72 124L-64 142L-58 120L-50 150Z', '#ffffff', { h: 2 }) +
        line('M-12 74L14 78', '#ffffff', 5),
      left: { to: [-150, 430], elbow: [-236, 306], hand: 'cccc none', turn: -20, sleeve: coat, flip: 1 },
      right: { to: [254, 120], elbow: [188, 286], hand: 'hhhh rest', turn: 62, flip: 1, sleeve: coat },
      cape: () =>
        side(
          g =>
            cut(
              half('M-34 -20C-84 -6 -136 10 -154 50C-168 110 -166 170 -176 240C-150 250 -120 220 -112 170C-110 110 -96 60 -52 40Z', g),
              lin(['#5a5a98', '#34346a']),
              { h: 7 },
            ) + line(half('M-52 40C-96 60 -110 110 -112 170', g), '#e8ecff', 4, 0.7),
        ),
    }),
  );
  // What is passed, flies.
  const plane = (x, y, k, a) =>
    put(
      cut('M-70 10L80 -34L10 44L-4 18Z', lin(['#ffffff', '#c8d0f0']), { h: 5 }) +
        fill('M80 -34L-4 18L-14 50L10 28Z', '#9aa4cc') +
        line(oval(4, 6, 12), '#e04a5a', 5),
      x,
      y,
      k,
      a,
    );
  s +=
    plane(1430, 330, 1.15, -8) +
    plane(1610, 230, 0.8, -14) +
    plane(470, 300, 0.9, -160) +
    plane(1760, 160, 0.55, -18) +
    dashed('M1240 560C1300 470 1330 420 1370 352', '#ffffff', 4, '3 16');
  return (
    s + scatter(20, [280, 180, 1540, 700], [[905, 430, 250, 260]], (x, y, i) => fill(spark(x, y, 8 + (i % 4) * 5), '#ffffff', 0.9), 31)
  );
};
