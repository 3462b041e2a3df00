// Letters that come in over the air.
const { type, logo, ribbon, fill, spark, star, line } = require('../kit.js');
exports.title = '星空リクエスト';
exports.shade = '#14104a';
const glow = ['#ffffff', ['#ffe9a0', 1, 0.5], '#ffb02e'];
const pink = ['#ffffff', ['#ffb8e4', 1, 0.5], '#fd3aa0'];
exports.draw = () =>
  [42, 66, 90]
    .map((R, i) => line(`M${690 - R * 0.7} ${104 - R * 0.7}A${R} ${R} 0 0 1 ${690 + R * 0.7} ${104 - R * 0.7}`, '#8ae0ff', 11 - i * 2))
    .join('') +
  fill(star(690, 108, 28), '#ffe08a') +
  logo(type('pop', '星空', 300, 168, 150, { space: 8, by: i => ({ a: i ? 4 : -5 }) }), glow, { w: 10, dark: '#2a1a78' }) +
  logo(type('pop', 'リクエスト', 404, 300, 122, { by: i => ({ y: [6, 0, -4, 0, 6][i], a: (i - 2) * 3 }) }), pink, {
    w: 9,
    dark: '#5a1478',
  }) +
  ribbon(400, 350, 400, 'はがき一枚で つながる夜', '#33c8e8', '#ffffff', { a: -2, size: 28 }) +
  fill(spark(84, 92, 26), '#ffffff') +
  fill(spark(736, 216, 18), '#ffffff');
