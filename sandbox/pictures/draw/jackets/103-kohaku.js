// Somebody fell into the honey, and it's fine.
const { lin, fill, line, cut, put, box, oval, type, figure, mane, rimmed, each, clip, scatter, inLight } = require('../kit.js');
exports.title = 'はちみつソーダ';
exports.shade = '#8a4a10';
exports.draw = () => {
  const glass = 'M96 96L504 96L462 560Q300 600 138 560Z';
  return (
    `<rect width="600" height="600" fill="${lin(['#ff9ab8', '#ffc8b0'])}"/>` +
    each(9, i => each(9, j => fill(oval(i * 75 + (j % 2) * 37, j * 75, 8), '#ffffff', 0.35))) +
    cut(glass, lin([['#ffffff'], ['#fff2b8', 1, 0.2], ['#ffd04a', 1, 0.6], '#f09a20']), { h: 14 }) +
    clip(
      glass,
      fill(box(60, 60, 480, 94), '#ffffff', 0.5) +
        inLight('#ffe6a0', 0.35, () =>
          rimmed(['#fff6d0', 0, -3], () =>
            figure('kohaku', {
              at: [300, 330],
              k: 1.06,
              roll: -8,
              head: { yaw: 0.1, pitch: 0.2, mouth: 'laugh', eyes: 'happy', back: '' },
              under:
                mane(
                  'kohaku',
                  [
                    [-20, -60],
                    [-120, -40],
                    [-190, 60],
                    [-150, 190],
                  ],
                  [130, 130, 110, 80],
                  5,
                ) +
                mane(
                  'kohaku',
                  [
                    [20, -60],
                    [120, -30],
                    [190, 70],
                    [160, 200],
                  ],
                  [130, 130, 110, 80],
                  5,
                ),
              wear: ['knit', { c: '#ffffff', neck: '#ff7a9a' }],
            }),
          ),
        ) +
        scatter(
          70,
          [100, 150, 400, 430],
          [[300, 330, 100, 110]],
          (x, y, i) => fill(oval(x, y, 3 + (i % 5) * 3), '#ffffff', 0.55) + line(oval(x, y, 3 + (i % 5) * 3), '#ffffff', 1.6, 0.9),
        ) +
        [
          [170, 176, -14],
          [420, 190, 12],
          [396, 130, -20],
        ]
          .map(([x, y, a]) =>
            put(fill(box(-36, -36, 72, 72, 12), '#ffffff', 0.5) + line(box(-36, -36, 72, 72, 12), '#ffffff', 4, 0.9), x, y, 1, a),
          )
          .join(''),
    ) +
    fill('M120 130L150 130L176 540L160 536Z', '#ffffff', 0.6) +
    line('M96 96L504 96', '#ffffff', 11) +
    put(
      cut(box(-11, -190, 22, 330, 10), '#ff4a6a', {
        h: 4,
        inside: each(9, i => fill(`M-20 ${-190 + i * 40}L20 ${-170 + i * 40}L20 ${-150 + i * 40}L-20 ${-170 + i * 40}Z`, '#ffffff')),
      }),
      452,
      70,
      1,
      16,
    ) +
    cut(oval(140, 88, 42), '#ff4a5a', { h: 5 }) +
    fill(oval(128, 74, 12, 8), '#ffd0d0') +
    line('M146 50C150 20 176 10 196 14', '#5a8a3a', 6) +
    put(cut(box(-216, -46, 432, 92, 46), '#ffffff', { h: 7 }) + fill(type('pop', 'はちみつソーダ', 0, 20, 54), '#f0701a'), 300, 508, 1, -4)
  );
};
