// Last stop: dessert. Please stay seated until it has come to a halt.
const { birthday, plate, cut, fill, lin, oval, box, put, star, candle, glow, scatter } = require('../kit.js');
exports.title = '誕生日おめでとう！ カナタ';
exports.shade = '#0a0e34';
exports.draw = () =>
  birthday('kanata', {
    ground: ['#1a2468', '#6a84d0'],
    behind: scatter(70, [0, 0, 900, 360], [], (x, y, i) => fill(i % 5 ? oval(x, y, 1.5 + (i % 3)) : star(x, y, 8), '#ffffff', 0.8)),
    onLeft: 1,
    font: 'kaisei',
    tag: 'カナタ 12月24日',
    ink: ['#fff6d8', ['#ffd98a', 1, 0.5], '#c8903c'],
    dark: '#0e1440',
    roll: -4,
    head: { yaw: 0.25, mouth: 'smile', eyes: 'half' },
    right: { to: [140, 190], elbow: [206, 320], hand: 'cccu in', turn: 0 },
    cake:
      plate(210) +
      glow(108, -28, 60, '#fff0a0', 0.9) +
      [
        [-60, '#8a4e34'],
        [34, '#a8603c'],
      ]
        .map(([x, c], i) =>
          put(
            cut(box(-42, -66, 86, 58, i ? 16 : 8), lin([c, '#5a2e24']), { h: 4 }) +
              [-30, -2, 24].map(q => cut(box(q, -52, 18, 20, 4), '#ffe08a', { h: 1 })).join('') +
              cut(`M-46 -62C-40 -78 40 -78 48 -62C40 -54 30 -64 20 -58C10 -52 0 -64 -12 -58C-22 -54 -34 -62 -46 -62Z`, '#ffffff', {
                h: 2,
              }) +
              fill(oval(-24, -6, 9) + oval(24, -6, 9), '#3a1c1a') +
              fill(oval(-24, -6, 4) + oval(24, -6, 4), '#ffd98a'),
            x,
            0,
          ),
        )
        .join('') +
      cut(oval(80, -28, 7), '#fffbe0', { h: 1 }) +
      candle(-60, -74, 24, '#e0485a') +
      candle(34, -74, 24, '#3a9a6a') +
      cut(star(-13, -88, 13), '#ffd65c', { h: 2 }),
  });
