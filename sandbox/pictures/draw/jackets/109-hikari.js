// Turn the dial until it gets warm.
const { lin, fill, line, cut, put, box, oval, type, figure, mane, rimmed, cat, each, clip } = require('../kit.js');
exports.title = 'ひだまりラジオ';
exports.shade = '#7a4a1a';
exports.draw = () =>
  `<rect width="600" height="600" fill="${lin(['#ffe9a0', '#ffd070'])}"/>` +
  fill('M140 -10L600 -10L600 210L330 600L-10 600L-10 300Z', '#fff6cc', 0.75) +
  line('M370 -10L-10 460M600 96L250 600', '#ffd070', 15) +
  clip(
    box(0, 0, 600, 340),
    rimmed(['#ffffff', 0, -3], () =>
      figure('hikari', {
        at: [236, 206],
        k: 0.96,
        roll: -14,
        head: { yaw: 0.15, eyes: 'calm', mouth: 'smile', back: '' },
        under:
          mane(
            'hikari',
            [
              [-10, -60],
              [-70, 60],
              [-110, 170],
            ],
            [180, 180, 150],
            5,
          ) +
          mane(
            'hikari',
            [
              [10, -60],
              [60, 70],
              [70, 180],
            ],
            [180, 180, 150],
            5,
          ),
        wear: ['knit', { c: '#fff6e8', neck: '#f0a03c' }],
      }),
    ),
  ) +
  put(cat(0, 0, 1.06, '#fff6e8', { eyes: 'shut' }), 452, 314) +
  line('M520 300L566 40', '#a8a8b8', 7) +
  fill(oval(566, 36, 8), '#e0503c') +
  cut(box(40, 300, 520, 250, 34), lin(['#ff9a5a', '#e0603a']), { h: 14 }) +
  line(box(52, 312, 496, 226, 26), '#ffc89a', 4) +
  cut(box(66, 326, 200, 198, 20), '#fff2dc', { h: 4 }) +
  each(8, i => line(`M84 ${346 + i * 23}L248 ${346 + i * 23}`, '#c8844a', 9)) +
  cut(box(286, 326, 250, 96, 12), '#fffbe8', { h: 4 }) +
  each(17, i => line(`M${304 + i * 13.4} 400L${304 + i * 13.4} ${i % 4 ? 390 : 380}`, '#8a4a2a', 2.6)) +
  fill(type('maru', 'ひだまりラジオ', 411, 370, 31), '#8a4a2a') +
  line('M444 332L444 416', '#e0303c', 4) +
  [336, 486]
    .map(x => cut(oval(x, 474, 40), lin(['#fff2dc', '#d8a070']), { h: 5 }) + line(`M${x} 474L${x + 18} 448`, '#8a4a2a', 6))
    .join('') +
  fill(box(70, 550, 60, 18, 6) + box(470, 550, 60, 18, 6), '#8a3a2a');
