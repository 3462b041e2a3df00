// Between volumes eight and eleven somebody is looking back.
const { lin, fill, line, cut, put, box, type, figure, rimmed, clip, r, rs, mix } = require('../kit.js');
exports.title = 'ゆかりの図書館';
exports.shade = '#1a0c28';
exports.draw = () => {
  const colours = ['#7043bb', '#c8505a', '#e8a04a', '#3a8a8a', '#5a6ac0', '#a8603a', '#8a3a7a'];
  const row = (x, w, y, h, s) => {
    let o = '',
      t = x;
    rs(s);
    while (t < x + w - 14) {
      const b = Math.min(r(22, 44), x + w - t),
        q = h * r(0.78, 1),
        c = colours[Math.floor(r(7))];
      o +=
        cut(box(t, y - q, b - 2, q, 3), lin([mix(c, '#ffffff', 0.16), c], 0), { h: 3 }) +
        fill(box(t, y - q + 14, b - 2, 6) + box(t, y - 24, b - 2, 6), '#ffe0a0') +
        (b > 30 ? fill(box(t + b / 2 - 6, y - q * 0.7, 10, q * 0.36, 2), '#ffe0a0', 0.8) : '');
      t += b;
    }
    return o;
  };
  const board = y => cut(box(0, y, 600, 20), lin(['#a86a48', '#6a3a30']), { h: 7 });
  return (
    `<rect width="600" height="600" fill="#2a1438"/>` +
    row(0, 600, 138, 130, 4) +
    board(138) +
    fill(box(0, 158, 600, 256), '#3a2050') +
    clip(
      box(140, 158, 330, 256),
      fill(box(140, 158, 330, 256), lin(['#ffe6b0', '#f4b07a'])) +
        rimmed(['#fff6e0', 0, -3], () =>
          figure('yukari', {
            at: [300, 300],
            k: 1.08,
            roll: 5,
            head: { yaw: 0.05, mouth: 'smile', gaze: [0, 0] },
            wear: ['jacket', { c: '#7043bb', shirt: '#ffffff', tie: '#ffd98a' }],
          }),
        ),
    ) +
    row(0, 150, 414, 240, 9) +
    row(462, 138, 414, 240, 12) +
    put(
      cut(box(-17, -220, 34, 220, 3), lin(['#e8b060', '#c8843a'], 0), { h: 5 }) +
        fill(box(-17, -200, 34, 6) + box(-17, -30, 34, 6), '#7a3a2a'),
      440,
      410,
      1,
      11,
    ) +
    board(414) +
    row(0, 600, 590, 120, 21) +
    cut(box(60, 470, 480, 96, 8), '#fff6e0', { h: 9 }) +
    line(box(70, 480, 460, 76, 4), '#c8843a', 3) +
    fill(type('mincho', 'ゆかりの図書館', 300, 536, 54, { space: 4 }), '#4a2478') +
    board(580)
  );
};
