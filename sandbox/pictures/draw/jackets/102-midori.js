// Drawn with one pencil, and one leaf that he found on the way.
const { lin, fill, line, cut, put, box, oval, type, figure, duo, each, leaf } = require('../kit.js');
exports.title = '若葉色のノート';
exports.shade = '#2a4a2a';
exports.draw = () =>
  `<rect width="600" height="600" fill="${lin(['#a8cc8a', '#7aa860'])}"/>` +
  cut(box(66, 24, 516, 552, 16), '#fdfdf0', { h: 12 }) +
  each(17, i => line(`M110 ${74 + i * 30}L582 ${74 + i * 30}`, '#cfe4c8', 2)) +
  line('M128 24L128 576', '#f4b0a0', 2) +
  each(
    14,
    i =>
      fill(oval(88, 54 + i * 38, 8), '#8ab870') +
      line(`M88 ${54 + i * 38}C60 ${40 + i * 38} 40 ${46 + i * 38} 44 ${60 + i * 38}`, '#5a6a5a', 6),
  ) +
  duo(
    '#3f7a3a',
    '#fdfdf0',
    () =>
      figure('midori', {
        at: [356, 350],
        k: 1.02,
        roll: 6,
        head: { yaw: 0.25, pitch: -0.15, mouth: 'soft', gaze: [0.3, 0.4], blush: 0 },
        wear: ['vest', { kind: 'suit', c: '#7da852', shirt: '#ffffff' }],
      }),
    0.8,
  ) +
  put(cut(box(-34, -10, 68, 20, 2), '#f4d878', { h: 2 }), 474, 126, 1, 30) +
  leaf(470, 240, 130, 46, 24, '#6ac04a', 6) +
  line('M470 240L462 268', '#4a8a3a', 5) +
  fill(type('pen', '若葉色の', 154, 102, 50, { anchor: 'start' }), '#3f7a3a') +
  fill(type('pen', 'ノート', 154, 162, 64, { anchor: 'start' }), '#3f7a3a') +
  line('M156 178C220 170 290 186 346 172', '#f08a5a', 5);
