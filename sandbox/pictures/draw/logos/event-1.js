// Letters that keep the light of the snow.
const { type, logo, ribbon, snowflake, put, oval, fill, cut, spark } = require('../kit.js');
exports.title = '雪あかりの試写会';
exports.shade = '#1a1458';
const ice = ['#c8ecff', ['#7ab8ff', 1, 0.45], '#3a5ae0'];
/// The words alone, for small pictures; `w` is how wide their edge is.
exports.letters = (w = 8) =>
  logo(
    type('dela', '雪あかり', 360, 150, 134, { by: i => ({ k: [1.12, 0.96, 0.96, 0.96][i], y: [4, 0, -6, -2][i], a: [-4, -2, 2, 3][i] }) }),
    ice,
    {
      w,
      dark: '#2a2478',
    },
  ) +
  logo(type('dela', 'の試写会', 430, 282, 122, { by: i => ({ k: [0.72, 1, 1, 1][i], y: [12, 0, 2, -2][i], a: [0, -2, 1, 3][i] }) }), ice, {
    w: w + 1,
    dark: '#2a2478',
  });
exports.draw = () =>
  exports.letters() +
  put(cut(oval(0, 0, 58), '#2a2478', { h: 6 }) + snowflake(0, 0, 47, '#ffffff'), 706, 78, 1, 12) +
  ribbon(400, 336, 420, '冬の夜の ひとりじめ上映', '#ffc46a', '#4a1c5a', { a: -2, size: 29 }) +
  fill(spark(64, 64, 26), '#ffffff') +
  fill(spark(716, 196, 20), '#ffffff');
