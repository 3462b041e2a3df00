// Look closely: the whole fair is in it, and she is, too.
const {
  lin,
  fill,
  line,
  cut,
  put,
  oval,
  type,
  figure,
  rimmed,
  inLight,
  clip,
  lantern,
  glow,
  radial,
  scatter,
  stall,
} = require('../kit.js');
exports.title = 'あんず飴と縁日';
exports.shade = '#3a0a1a';
exports.draw = () =>
  `<rect width="600" height="600" fill="${lin(['#2a1250', ['#8a2a5a', 1, 0.6], '#f0784a'])}"/>` +
  scatter(30, [0, 0, 600, 600], [], (x, y, i) => glow(x, y, 14 + (i % 4) * 12, ['#ffd98a', '#ff9a8a', '#ffb46a'][i % 3], 0.45)) +
  lantern(70, 96, 38, '#ff6a4a', '縁') +
  lantern(536, 76, 34, '#ff6a4a', '日') +
  line('M300 470L300 620', '#e8c890', 24) +
  line('M294 470L294 620', '#fff2d0', 6) +
  glow(300, 278, 330, '#ffb46a', 0.7) +
  cut(oval(300, 278, 206, 198), radial([['#ffe0a8'], ['#ff9a4a', 1, 0.6], '#d84a2a']), { h: 12 }) +
  clip(
    oval(300, 278, 200, 192),
    inLight(
      '#ffb070',
      0.5,
      () =>
        put(stall(-10, 430, 150, 190, ['#e0503c', '#fff0d8'], ''), 86, 0) +
        put(stall(0, 430, 150, 190, ['#6a4ab8', '#fff0d8'], ''), 392, 0) +
        rimmed(['#fff0c8', 0, -3], () =>
          figure('anzu', {
            at: [300, 262],
            k: 0.98,
            roll: -8,
            head: { yaw: 0.1, mouth: 'open', eyes: 'wide', brows: 'up' },
            wear: ['kimono', { c: '#f09c65', collar: '#ffffff', under: '#ff7a5a' }],
          }),
        ),
    ) +
      fill(
        oval(300, 278, 206, 198),
        radial([
          ['#ff8a3a', 0],
          ['#ff8a3a', 0, 0.7],
          ['#d83a1a', 0.75],
        ]),
      ),
  ) +
  fill('M150 200C170 130 230 96 290 94C230 116 190 150 172 214C166 226 146 218 150 200Z', '#ffffff', 0.85) +
  fill(oval(160, 252, 11, 16), '#ffffff', 0.8) +
  line('M440 380C420 420 390 444 356 454', '#ffe0b0', 9, 0.6) +
  put(fill(type('pop', 'あんず飴と縁日', 0, 0, 60), '#ffffff'), 300, 562);
