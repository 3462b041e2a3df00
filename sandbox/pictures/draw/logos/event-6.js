// Letters that go up and down like the horses.
const { type, logo, ribbon, fill, spark, star } = require('../kit.js');
exports.title = 'はつゆめ回転木馬';
exports.shade = '#3a0c3a';
const dawn = ['#ffffff', ['#ffe0a0', 1, 0.5], '#ff7a3c'];
const sky = ['#ffffff', ['#a8ecff', 1, 0.5], '#1aa8f0'];
exports.draw = () =>
  logo(type('kaisei', 'はつゆめ', 330, 156, 126, { by: i => ({ y: [8, -8, 8, -8][i], a: [-4, 2, -2, 4][i] }) }), dawn, {
    w: 9,
    dark: '#7a1a4a',
  }) +
  logo(type('kaisei', '回転木馬', 420, 304, 146, { by: i => ({ y: [-8, 8, -8, 8][i], a: [-3, 2, -2, 3][i] }) }), sky, {
    w: 10,
    dark: '#1a2a78',
  }) +
  ribbon(400, 356, 380, '二周目で 会いましょう', '#ffc83c', '#7a1a4a', { a: -2, size: 28 }) +
  fill(star(664, 96, 40), '#ffd65c') +
  fill(star(728, 150, 20), '#ff8ab0') +
  fill(spark(70, 230, 24), '#ffffff');
