// Eight equal pieces. The instrument is edible, too.
const { birthday, plate, tiles, cut, fill, line, lin, oval, put, each, type, petal, rad, f, candle } = require('../kit.js');
exports.title = '誕生日おめでとう！ スミレ';
exports.shade = '#3a0e4a';
const violet = (x, y, R) =>
  put(
    [-72, 72, -140, 140, 0].map(a => petal(0, 0, R, a, a ? '#a86af0' : '#d0a8ff')).join('') + fill(oval(0, 0, R * 0.24), '#ffd65c'),
    x,
    y,
  );
exports.draw = () =>
  birthday('sumire', {
    ground: ['#c85ad0', '#f4d0f4'],
    behind: tiles('x', () => line('M-18 -12L-4 12M-4 -12L-18 12M8 -5L22 -5M8 6L22 6', '#ffffff', 5), 0.45),
    onLeft: 1,
    font: 'mincho',
    tag: 'スミレ 12月5日',
    ink: ['#ffe0ff', ['#e07af0', 1, 0.5], '#a82ab8'],
    roll: -5,
    head: { yaw: 0.3, pitch: -0.1, mouth: 'smirk', brows: 'firm', gaze: [0.5, 0.3] },
    right: { to: [120, 210], elbow: [206, 320], hand: 'uccc in', turn: 10 },
    cake:
      plate(180) +
      cut('M-86 -8A86 86 0 0 1 86 -8Z', lin(['#ffffff', '#f0d0ff']), { h: 5 }) +
      fill('M-60 -8A60 60 0 0 1 60 -8Z', '#ffd98a') +
      each(19, i => {
        const a = rad(180 + i * 10),
          p = R => `${f(Math.cos(a) * R)} ${f(Math.sin(a) * R - 8)}`;
        return line(`M${p(84)}L${p(i % 3 ? 76 : 68)}`, '#7a2a9a', 3);
      }) +
      line('M0 -8L-50 -50M0 -8L0 -66M0 -8L50 -50', '#c85a8a', 4) +
      fill(type('dela', '45.0°'.replace('°', ''), 0, -22, 20), '#7a2a9a') +
      violet(-78, -14, 15) +
      violet(78, -14, 15) +
      candle(0, -94, 24, '#c437bc'),
  });
