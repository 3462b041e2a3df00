// The bars have grown legs. First one to the chorus wins.
const { lin, fill, line, cut, put, box, oval, type, figure, mane, duo, each, scatter, mix } = require('../kit.js');
exports.title = 'ピンクノイズ・パレード';
exports.shade = '#4a0a3a';
exports.draw = () =>
  `<rect width="600" height="600" fill="#ff4aa8"/>` +
  scatter(520, [0, 0, 600, 600], [], (x, y, i) => fill(box(x, y, 4 + (i % 3) * 3, 4), i % 3 ? '#ff8ac8' : '#e0208a')) +
  duo('#5a0a4a', '#ffd8ee', () =>
    figure('momoka', {
      at: [320, 256],
      k: 1.3,
      roll: 8,
      head: { yaw: 0.35, mouth: 'soft', eyes: 'calm', back: '' },
      under:
        mane(
          'momoka',
          [
            [-10, -60],
            [-70, 100],
            [-90, 260],
          ],
          [190, 200, 170],
          5,
        ) +
        mane(
          'momoka',
          [
            [10, -60],
            [70, 100],
            [90, 260],
          ],
          [190, 200, 170],
          5,
        ),
      wear: ['knit', { c: '#2a1a4a', neck: '#ff8ac8' }],
    }),
  ) +
  fill(box(0, 500, 600, 100), '#2a0a3a') +
  each(11, i => {
    const h = [70, 120, 90, 160, 110, 60, 130, 88, 150, 100, 74][i],
      x = 30 + i * 54,
      c = ['#ffe04a', '#4af0d8', '#ffffff', '#ff8a4a'][i % 4];
    return put(
      line('M-9 -4L-15 30L-22 30M9 -4L17 26L8 30', '#ffffff', 5) +
        cut(box(-19, -h, 38, h, 9), lin([mix(c, '#ffffff', 0.3), c]), { h: 5 }) +
        fill(oval(-6, -h + 22, 3.6) + oval(9, -h + 22, 3.6), '#2a0a3a') +
        line(`M-4 ${-h + 33}Q2 ${-h + 39} 8 ${-h + 33}`, '#2a0a3a', 2.6) +
        (i % 4 === 3
          ? line(`M19 ${-h + 40}L36 ${-h - 16}`, '#ffffff', 3) + fill(`M36 ${-h - 16}L66 ${-h - 6}L33 ${-h + 8}Z`, '#ffe04a')
          : ''),
      x,
      508,
      1,
      (i % 2) * 8 - 4,
    );
  }) +
  put(fill(type('dela', 'ピンクノイズ', 0, 0, 62, { tilt: 0.2 }), '#ffffff'), 226, 82, 1, -5) +
  put(fill(type('dela', 'パレード', 0, 0, 50, { tilt: 0.2 }), '#ffe04a'), 124, 144, 1, -5);
