// Four photographs for the staff's badge. One of them should do.
const { firstDay, sparrow, table, cut, fill, line, oval, box, each, put, text, rad, S } = require('../kit.js');
exports.title = 'はじまりの一日';
exports.shade = '#3a1a5a';
const groove = (R, i) =>
  S(
    Array.from({ length: 30 }, (_, j) => {
      const a = rad(j * 11.4 + i * 31);
      return [Math.cos(a) * (R + Math.sin(a * 2 + i) * 9) * 0.84, Math.sin(a) * (R + Math.cos(a * 3 + i) * 7)];
    }),
  );
const face = (y, over) =>
  put(
    fill(box(-66, -62, 132, 124), ['#c8a0f0', '#a0d8e8', '#ffd0a8', '#f0a8c8'][(y / 136) | 0]) +
      fill('M-50 62C-50 34 50 34 50 62Z', '#8a4ab8') +
      fill(oval(0, -2, 33, 38), '#fde0cc') +
      fill('M-38 10C-46 -60 46 -60 38 10C30 -14 20 -20 -10 -22C-26 -18 -34 -6 -38 10Z', '#de9df3') +
      fill(oval(-12, 0, 4, 5) + oval(12, 0, 4, 5), '#3a1a5a') +
      over,
    0,
    y,
  );
exports.draw = () =>
  firstDay('fuji', {
    ground: ['#fbe8f4', '#f8f4ff'],
    sun: each(10, i => line(groove(118 + i * 29, i), '#c89ae8', 14)),
    roll: -9,
    head: { yaw: 0.5, mouth: 'smirk', eyes: 'wink', brows: 'up' },
    left: { to: [-216, 110], hand: 'uuuu rest', turn: 20 },
    right: {
      to: [256, 250],
      elbow: [206, 384],
      hand: 'uuuu none',
      upright: 1,
      carries: put(
        cut(box(-80, -80, 160, 580, 6), '#ffffff', { h: 8 }) +
          face(0, line('M-8 16Q0 20 8 16', '#8a2a5a', 3)) +
          face(136, line('M-20 14C-10 6 -4 12 0 14C4 12 10 6 20 14', '#3a1a2a', 7)) +
          face(
            272,
            fill(box(-28, -10, 24, 17, 6) + box(4, -10, 24, 17, 6) + box(-6, -6, 12, 4), '#1a1a2a') + line('M-10 18L10 16', '#8a2a5a', 3),
          ) +
          face(
            408,
            fill('M-36 -34L-32 -62L-12 -44ZM36 -34L32 -62L12 -44Z', '#de9df3') +
              line('M-6 12Q0 18 6 12M-20 8L-40 4M-20 14L-40 16M20 8L40 4M20 14L40 16', '#3a1a5a', 3),
          ),
        68,
        -350,
        0.62,
        7,
      ),
    },
    front:
      table(1050, '#e4ccf4', '#b090d8') +
      put(
        cut(box(-170, -110, 340, 220, 18), '#ffffff', { h: 8 }) +
          fill(box(-170, -110, 340, 54, 18), '#de7df3') +
          text('社員証', 0, -70, 38, '#ffffff') +
          line(box(-146, -38, 104, 126, 6), '#c8a0e0', 4) +
          text('？', -94, 52, 84, '#c8a0e0') +
          text('No.1', 60, 6, 42, '#5a2a7a') +
          text('フジ', 60, 66, 48, '#5a2a7a'),
        1650,
        930,
        1,
        5,
      ) +
      sparrow(500, 988, 1.45, 0, line('M70 -38C78 -46 84 -40 86 -38C90 -42 98 -44 102 -36', '#3a1a2a', 6)),
  });
