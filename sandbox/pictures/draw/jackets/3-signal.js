// Red, amber, green: all three are stars, and all of them say go.
const { lin, fill, line, cut, put, box, oval, star, type, glow, spark, scatter, mix } = require('../kit.js');
exports.title = '星屑シグナル';
exports.shade = '#04061e';
exports.draw = () =>
  `<rect width="600" height="600" fill="${lin(['#101a5a', ['#3a4ab8', 1, 0.6], '#8a8af0'])}"/>` +
  scatter(130, [0, 0, 600, 600], [], (x, y, i) =>
    fill(i % 6 ? oval(x, y, 0.8 + (i % 3) * 0.7) : spark(x, y, 6 + (i % 4) * 3), '#ffffff', 0.85),
  ) +
  [
    ['#ff5a6a', 118],
    ['#ffd04a', 272],
    ['#3af0b0', 426],
  ]
    .map(([c, y]) => glow(412, y, 210, c, 0.6))
    .join('') +
  put(
    line('M0 60L0 700', '#1a1c44', 26) +
      line('M-5 60L-5 700', '#6a70c0', 4) +
      cut(box(-92, -232, 184, 470, 40), lin(['#3a3f7a', '#14163c'], 0), { h: 12 }) +
      [
        ['#ff5a6a', -152],
        ['#ffd04a', 2],
        ['#3af0b0', 156],
      ]
        .map(
          ([c, y]) =>
            fill(oval(0, y, 68), '#0a0c28') +
            glow(0, y, 98, c, 0.7) +
            cut(star(0, y + 2, 60, 0.52), lin([mix(c, '#ffffff', 0.6), c]), { h: 3 }) +
            line(`M-72 ${y - 30}C-60 ${y - 92} 60 ${y - 92} 72 ${y - 30}`, '#5a60a8', 12),
        )
        .join(''),
    412,
    270,
    1,
    5,
  ) +
  scatter(60, [240, 420, 330, 180], [], (x, y, i) =>
    fill(star(x, y, 3 + (i % 4) * 2.4), ['#ff8a9a', '#ffe08a', '#8affd8', '#ffffff'][i % 4]),
  ) +
  fill(type('dot', '星屑', 78, 40, 118, { down: 1, space: -4 }), '#ffffff') +
  fill(type('dot', 'シグナル', 196, 92, 62, { down: 1, space: 2 }), '#ffe08a') +
  fill(type('dot', '総務課', 30, 568, 26, { anchor: 'start' }), '#c8ccff');
