// Two trains stop side by side. They have one minute, and it's written above.
const { lin, fill, line, cut, put, box, type, glow, clip, figure, rimmed } = require('../kit.js');
exports.title = '終電ランデヴー';
exports.shade = '#04061c';
exports.draw = () => {
  const win = (x, name, o, m) =>
    put(
      cut(box(-122, -150, 244, 300, 26), '#ffd98a', { h: 8 }) +
        clip(
          box(-112, -140, 224, 280, 20),
          fill(box(-112, -140, 224, 280), lin(['#fff2c8', '#ffc070'])) +
            rimmed(['#ffffff', 0, -3], () => figure(name, { at: [m * 6, -8], k: 0.82, ...o })) +
            fill('M-112 140L-20 -140L30 -140L-62 140Z', '#ffffff', 0.16),
        ) +
        line(box(-112, -140, 224, 280, 20), '#5a3a4a', 6),
      x,
      356,
    );
  return (
    `<rect width="600" height="600" fill="${lin(['#0c1038', '#1c1a58'])}"/>` +
    cut(box(-10, 168, 302, 400, 30), lin(['#3f60be', '#24388a']), { h: 9 }) +
    cut(box(308, 168, 302, 400, 30), lin(['#e04d4a', '#9a2440']), { h: 9 }) +
    fill(box(-10, 524, 302, 12), '#ffe08a') +
    fill(box(308, 524, 302, 12), '#ffe08a') +
    win(
      150,
      'kanata',
      { roll: 4, head: { yaw: 0.75, mouth: 'soft', gaze: [0.5, 0] }, wear: ['jacket', { c: '#5e76bc', shirt: '#ffffff', tie: '#ffd98a' }] },
      -1,
    ) +
    win(
      450,
      'haruto',
      {
        roll: -4,
        head: { yaw: -0.75, mouth: 'open', gaze: [-0.5, 0] },
        wear: ['jacket', { c: '#e04d21', shirt: '#ffffff', tie: '#ffe08a' }],
      },
      1,
    ) +
    glow(300, 370, 120, '#fff0c8', 0.6) +
    cut(box(24, 26, 552, 118, 12), '#08081a', { h: 8 }) +
    line(box(30, 32, 540, 106, 8), '#3a3a6a', 3) +
    fill(type('dot', '終電', 108, 82, 44, { space: 2 }), '#ff9a3c') +
    fill(type('dot', 'ランデヴー', 296, 82, 44, { space: 2 }), '#ffb85a') +
    fill(type('dot', '0:48', 500, 82, 44, { space: 2 }), '#6af0a8') +
    fill(type('dot', 'このさき 終点まで とまりません', 300, 122, 26, { space: 2 }), '#ff9a3c')
  );
};
