// Seen from above: he lies among the pages of his play. The ink runs on to two endings; the last page is still white.
// prettier-ignore
const { lin, glow, each, scatter, figure, fill, line, cut, put, sheet, rules, oval, box, star, spark, S, P, rimmed, f, bend, limb, boat, rad } = require('../kit.js');
exports.title = 'まだ書かれない結末';
exports.shade = '#0e0428';
exports.draw = () => {
  let s = `<rect width="2100" height="1200" fill="${lin(['#4a3488', '#2a1a58'], 60)}"/>`;
  // Boards, a round carpet.
  s += each(
    15,
    i => fill(box(-10, i * 84, 2120, 80), i % 2 ? '#3d2a78' : '#453082') + line(`M${((i * 613) % 1900) + 60} ${i * 84}l0 80`, '#241450', 4),
  );
  s +=
    cut(oval(905, 640, 880, 700), lin(['#7a4ac0', '#4a2a90']), { h: 10 }) +
    line(oval(905, 640, 836, 662), '#d8b0ff', 6, 0.6) +
    each(36, i => fill(star(905 + Math.cos(i * 0.1745) * 790, 640 + Math.sin(i * 0.1745) * 624, 18), '#d8b0ff', 0.5));
  const ink = '#2a1a60',
    page = (x, y, a, w, d, c) => sheet(x, y, w, w * 1.34, a, c || '#fff8ee', d || '');
  const words = (w, n) => rules(w * 0.72, w * 1.05, n, '#8a7ab8', 0.75);
  const scene = (w, d) =>
    fill(box(-w * 0.38, -w * 0.54, w * 0.76, w * 0.5, 4), '#d8c8f4') + d + put(rules(w * 0.72, w * 0.48, 5, '#8a7ab8', 0.75), 0, w * 0.3);
  const hill = c => fill('M-66 -14C-40 -50 -20 -30 0 -40C24 -54 44 -30 66 -34L66 -2L-66 -2Z', c);
  s +=
    page(330, 300, -14, 170, words(170, 9)) +
    page(520, 170, 9, 160, scene(160, fill(oval(20, -56, 17), '#ffd27a') + hill('#8a6ad0'))) +
    page(250, 560, 6, 176, scene(176, fill(star(0, -54, 26), '#ff9ab8'))) +
    page(420, 820, -20, 180, words(180, 9)) +
    page(180, 960, 14, 170, words(170, 8)) +
    page(1290, 150, -10, 170, words(170, 9)) +
    page(1500, 250, 13, 170, scene(170, hill('#6a8ad0') + fill('M-20 -60L0 -84L20 -60L20 -30L-20 -30Z', ink))) +
    page(1890, 180, -8, 180, words(180, 9)) +
    page(1960, 480, 16, 180, words(180, 9)) +
    page(1900, 1010, -12, 180, words(180, 8)) +
    page(640, 1090, 12, 170, words(170, 8)) +
    page(720, 110, -6, 150, words(150, 8)) +
    page(1080, 60, 5, 150, words(150, 8));
  // The river of ink forks.
  const river = (pts, w) => fill(limb(bend(pts, 6), w), ink) + line(S(bend(pts, 6)), '#8a6ae0', 4, 0.7);
  s +=
    river(
      [
        [1570, 640],
        [1650, 630],
        [1710, 560],
        [1760, 470],
      ],
      [44, 40, 30, 18],
    ) +
    river(
      [
        [1570, 640],
        [1660, 700],
        [1690, 790],
        [1760, 860],
      ],
      [44, 40, 30, 18],
    ) +
    boat(1664, 640, 0.56, '#fff8ee', { dark: 1 });
  s +=
    page(
      1740,
      420,
      6,
      190,
      scene(
        190,
        fill(oval(0, -58, 24), '#ffb46a') +
          [0, 1, 2, 3, 4, 5, 6]
            .map(i =>
              line(
                `M${f(Math.cos(rad(180 + i * 30)) * 32)} ${f(-58 + Math.sin(rad(180 + i * 30)) * 32)}L${f(Math.cos(rad(180 + i * 30)) * 44)} ${f(-58 + Math.sin(rad(180 + i * 30)) * 44)}`,
                '#ffb46a',
                5,
              ),
            )
            .join('') +
          hill('#ff8a8a'),
      ),
    ) +
    page(
      1760,
      880,
      -7,
      190,
      scene(
        190,
        fill('M10 -92C-30 -92 -30 -30 10 -30C-10 -46 -10 -76 10 -92Z', '#8a8aff') + hill('#4a5ac0') + fill(spark(36, -74, 12), '#fff0c0'),
      ),
    );
  // The last page.
  s +=
    glow(1490, 610, 350, '#fff0d8', 0.95) +
    page(1490, 610, 8, 250, fill(star(82, -122, 13), '#d8c0f8') + line('M-84 -96C-70 -110 -60 -84 -46 -98', ink, 5), '#ffffff');
  s += put(
    cut('M-46 -40L46 -40L56 40L-56 40Z', lin(['#9a7af0', '#3a2478']), { h: 6 }) +
      cut(box(-30, -62, 60, 26, 6), '#d8b0ff', { h: 3 }) +
      fill(oval(0, 4, 26, 18), '#fff8ee') +
      fill('M-8 0L8 0L0 14Z', ink),
    1250,
    900,
    0.95,
    64,
  );
  // Moonlight falls through the window, and lies brightest where he is.
  const pane = (i, j) =>
    P([
      [420 + i * 250 + j * 150, -40 + j * 330],
      [640 + i * 250 + j * 150, -40 + j * 330],
      [640 + i * 250 + j * 150 + 136, 260 + j * 330],
      [420 + i * 250 + j * 150 + 136, 260 + j * 330],
    ]);
  s += [0, 1, 2].map(i => [0, 1, 2, 3].map(j => fill(pane(i, j), '#dfe6ff', 0.13)).join('')).join('');
  s += glow(905, 420, 400, '#f6e4ff', 0.95) + cut(oval(905, 424, 268), lin(['#fff4dc', '#d9b4ff'], 70), { h: 9 });
  const coat = { c: '#7a3ad0', cuff: '#fff4e6', cuffLong: 26, w: [70, 64, 56] },
    pen =
      line('M44 -84L60 -118', '#3a1f78', 9) +
      fill('M55 -114L65 -118L72 -142Z', '#ffd27a') +
      cut('M30 -60C-10 -20 -60 20 -90 90C-30 80 30 30 40 -50Z', lin(['#ffffff', '#c9a0ff']), { h: 5 }) +
      line('M36 -60C0 0 -40 50 -84 86', '#a07ae0', 3);
  s += rimmed(['#e8d8ff', -2, -3], () =>
    figure('shion', {
      at: [905, 436],
      spin: -9,
      roll: 6,
      head: { yaw: 0.5, pitch: 0.1, mouth: 'soft', gaze: [0.15, 0] },
      under: cut(
        'M-90 170C-230 250 -330 420 -390 640C-300 700 -200 660 -120 720L140 720C220 660 320 690 390 600C320 420 230 250 100 170Z',
        lin(['#8a4ae0', '#5a2ab0']),
        {
          h: 10,
          inside: fill(
            'M-60 200C-160 340 -240 520 -260 720L-180 720C-150 520 -100 360 -30 240ZM70 200C170 340 250 500 280 720L200 720C170 520 110 360 40 240Z',
            '#3a1a80',
            0.4,
          ),
        },
      ),
      wear: ['vest', { kind: 'suit', c: '#4a2a9a', shirt: '#7a3ad0', buttons: '#ffd27a' }],
      scarf: () =>
        cut('M-26 -8C-66 6 -60 52 -24 48L0 26L24 48C60 52 66 6 26 -8Z', lin(['#ffffff', '#e0d0f4']), { h: 4 }) +
        cut('M-8 24L-26 110L0 98L26 110L8 24Z', '#f4ecff', { h: 3 }) +
        fill(oval(0, 22, 12), '#a553eb'),
      left: { to: [-176, -108], elbow: [-266, 44], hand: 'hhhh rest', turn: 24, sleeve: coat },
      right: { to: [322, 214], elbow: [216, 330], hand: 'hold', turn: 10, flip: 0, sleeve: coat, holds: pen },
    }),
  );
  return (
    s + scatter(22, [280, 180, 1540, 820], [[905, 430, 250, 260]], (x, y, i) => fill(spark(x, y, 7 + (i % 4) * 4), '#f4ecff', 0.85), 17)
  );
};
