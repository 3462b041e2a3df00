// A fair's letters, with a star instead of the dot.
const { type, logo, ribbon, put, fill, cut, lin, star, spark, lantern } = require('../kit.js');
exports.title = '星屑縁日';
exports.shade = '#3a0c3a';
const hot = ['#fffbe0', ['#ffd84a', 1, 0.45], '#ff7a3a'];
exports.draw = () =>
  lantern(88, 210, 62, '#ff5a4a', '祭', { glow: 0.01 }) +
  lantern(716, 222, 56, '#ff8a3a', '星', { glow: 0.01 }) +
  logo(type('pen', '星屑', 300, 180, 184, { by: i => ({ a: [-6, 4][i], y: [6, -6][i] }) }), hot, { w: 9, dark: '#6a1a5a' }) +
  logo(type('pen', '縁日', 470, 316, 158, { by: i => ({ a: [-3, 5][i] }) }), ['#ffffff', ['#ffb0cc', 1, 0.5], '#ff5a8a'], {
    w: 9,
    dark: '#6a1a5a',
  }) +
  put(cut(star(0, 0, 54, 0.5), lin(['#fff6c0', '#ffb41f']), { h: 6 }) + fill(star(-4, -6, 26), '#ffffff', 0.7), 548, 96, 1, 14) +
  ribbon(316, 352, 372, '夏だけの屋台が ならびます', '#5a3ad0', '#ffffff', { a: -2, size: 24 }) +
  fill(spark(648, 130, 24) + spark(60, 90, 20), '#fff6c8');
