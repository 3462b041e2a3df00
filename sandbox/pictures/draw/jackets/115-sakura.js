// The first page is only petals. She is reading it all the same.
const { lin, fill, line, cut, put, box, oval, type, figure, rimmed, petal, scatter, each, rad, r, rs, clip } = require('../kit.js');
exports.title = '花びらプロローグ';
exports.shade = '#a84a6a';
exports.draw = () => {
  rs(7);
  return (
    `<rect width="600" height="600" fill="#fffaf6"/>` +
    each(150, i => {
      const a = r(360),
        q = 150 + r() * r() * 230;
      return Math.cos(rad(a)) * q < -208
        ? ''
        : petal(
            330 + Math.cos(rad(a)) * q,
            262 + Math.sin(rad(a)) * q * 0.94,
            r(13, 30),
            r(360),
            ['#ffc2d4', '#ff9ab8', '#ffdce6', '#f06a94'][i % 4],
          );
    }) +
    clip(
      oval(330, 262, 186),
      fill(box(0, 0, 600, 600), lin(['#ffe4ec', '#ffc8d8'])) +
        rimmed(['#ffffff', 0, -3], () =>
          figure('sakura', {
            at: [330, 232],
            k: 1,
            roll: 9,
            head: { yaw: -0.25, pitch: -0.35, mouth: 'soft', gaze: [-0.2, 0.7] },
            wear: ['knit', { c: '#ffffff', neck: '#f06a94' }],
          }),
        ),
    ) +
    put(
      cut('M-190 60L-170 -50L-4 -28L0 92ZM190 60L170 -50L4 -28L0 92Z', '#ffffff', { h: 8 }) +
        scatter(26, [-160, -30, 320, 90], [[0, 20, 16]], (x, y, i) =>
          petal(x, y + 14, 8 + (i % 3) * 3, i * 61, ['#ff9ab8', '#ffc2d4'][i % 2]),
        ),
      330,
      424,
    ) +
    fill(type('mincho', '花びら', 66, 40, 70, { down: 1, space: 4 }), '#e0487a') +
    fill(type('mincho', 'プロローグ', 66, 300, 44, { down: 1, space: 4 }), '#7a3a5a') +
    line('M112 44L112 554', '#f0a8bc', 2)
  );
};
