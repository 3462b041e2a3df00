// The strawberries are still growing. He said he could wait.
const { birthday, plate, tiles, cut, fill, line, lin, oval, put, each, leaf, candle } = require('../kit.js');
exports.title = '誕生日おめでとう！ ワカバ';
exports.shade = '#12402e';
const berry = (x, y, k) =>
  put(
    cut('M-17 -8C-18 -22 18 -22 17 -8C16 8 6 20 0 22C-6 20 -16 8 -17 -8Z', lin(['#ff7a7a', '#e02a44']), { h: 2 }) +
      each(5, i => fill(oval(-8 + (i % 3) * 8, -6 + ((i / 3) | 0) * 10, 1.8, 2.6), '#ffe9a0')) +
      fill('M-14 -15L0 -22L14 -15L4 -11L0 -6L-4 -11Z', '#4ab060'),
    x,
    y,
    k,
  );
exports.draw = () =>
  birthday('wakaba', {
    ground: ['#5ad0a0', '#dcf8c8'],
    behind: tiles(
      'sprout',
      () => line('M0 22L0 -4', '#ffffff', 5) + leaf(0, 0, 24, 9, -52, '#ffffff', 0) + leaf(0, 0, 24, 9, 52, '#ffffff', 0),
      0.5,
    ),
    onLeft: 1,
    tag: 'ワカバ 5月11日',
    ink: ['#e0ffd8', ['#5ad08a', 1, 0.5], '#1a9a6a'],
    dark: '#0e4a3a',
    roll: 8,
    head: { yaw: 0.15, mouth: 'laugh', eyes: 'happy', brows: 'up' },
    right: { to: [190, -20], hand: 'uuuu out' },
    cake:
      plate(190) +
      cut('M-90 -50L90 -50L78 0L-78 0Z', lin(['#d8a070', '#a0643c']), { h: 5, inside: line('M-90 -26L90 -26', '#7a4428', 4, 0.6) }) +
      fill(oval(0, -50, 86, 10), '#5a3426') +
      [-62, -22, 22, 62]
        .map(
          (x, i) =>
            leaf(x, -50, 42, 16, -46, '#6ac07a', 2) + leaf(x, -50, 42, 16, 46, '#8ad88a', 2) + leaf(x, -50, 46, 15, 0, '#5ab870', 2),
        )
        .join('') +
      berry(-46, -34, 0.95) +
      berry(6, -28, 1.1) +
      berry(52, -36, 0.9) +
      [-42, 42].map(x => candle(x, -84, 24, '#ffffff')).join(''),
  });
