// When the bass comes in, the cream moves.
const { birthday, plate, tiles, cut, fill, line, lin, oval, box, candle } = require('../kit.js');
exports.title = '誕生日おめでとう！ モモカ';
exports.shade = '#4a0a40';
exports.draw = () =>
  birthday('momoka', {
    ground: ['#ff4aa8', '#a84af0'],
    behind: tiles(
      'note',
      () => fill(oval(-9, 14, 9, 7) + oval(15, 9, 9, 7), '#ffffff') + line('M-2 13L-2 -18L22 -22L22 8', '#ffffff', 5),
      0.28,
    ),
    onLeft: 1,
    font: 'dela',
    tag: 'モモカ 4月15日',
    ink: ['#ffd0ec', ['#ff7ac8', 1, 0.5], '#f01a8a'],
    dark: '#4a0a5a',
    roll: -8,
    head: { yaw: 0.25, mouth: 'grin', eyes: 'wink' },
    right: { to: [190, 40], hand: 'uccc in' },
    cake:
      plate(150) +
      cut(box(-66, -116, 132, 116, 12), lin(['#5a2a7a', '#2a1248']), { h: 5 }) +
      [
        [-38, 37],
        [-88, 20],
      ]
        .map(
          ([y, R]) =>
            cut(oval(0, y, R), '#ffffff', { h: 2 }) + fill(oval(0, y, R * 0.72), '#ff9ad0') + fill(oval(0, y, R * 0.36), '#ffffff'),
        )
        .join('') +
      candle(-44, -116, 20, '#ffe04a') +
      candle(44, -116, 20, '#4af0d8') +
      line('M-88 -80Q-104 -56 -88 -30M-106 -94Q-130 -56 -106 -16M88 -80Q104 -56 88 -30M106 -94Q130 -56 106 -16', '#ffffff', 6, 0.8),
  });
