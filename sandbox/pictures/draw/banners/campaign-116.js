// Candles on sticks, sweets on sticks: she mixes them up on purpose.
const { birthday, plate, tier, tiles, cut, fill, line, lin, oval, mix } = require('../kit.js');
exports.title = '誕生日おめでとう！ アンズ';
exports.shade = '#6a2410';
exports.draw = () =>
  birthday('anzu', {
    ground: ['#ff9a6a', '#ffe0b8'],
    behind: tiles(
      'dango',
      () => fill(oval(0, -18, 11) + oval(0, 3, 11) + oval(0, 24, 11), '#ffffff') + line('M0 30L0 44', '#ffffff', 4),
      0.4,
      92,
    ),
    onLeft: 1,
    tag: 'アンズ 6月30日',
    ink: ['#ffe8c0', ['#ff9a5a', 1, 0.5], '#e0483a'],
    dark: '#7a2018',
    roll: -8,
    head: { yaw: 0.15, mouth: 'laugh', eyes: 'wink', brows: 'up' },
    right: { to: [196, 80], hand: 'uuuu out' },
    cake:
      plate(170) +
      [
        [-56, '#ff5a5a'],
        [-18, '#ffb02e'],
        [20, '#8ad070'],
        [58, '#ff8ab8'],
      ]
        .map(
          ([x, c], i) =>
            line(`M${x} -40L${x} -84`, '#a8643c', 5) +
            (i % 2
              ? [0, 1, 2].map(j => cut(oval(x, -82 - j * 19, 11), ['#ff9ab0', '#ffffff', '#a8dc8a'][j], { h: 1 })).join('')
              : cut(oval(x, -94, 20), lin([mix(c, '#ffffff', 0.3), c]), { h: 2 }) + fill(oval(x - 7, -101, 5, 4), '#ffffff')),
        )
        .join('') +
      tier(166, 0, 56, '#f0a068'),
  });
