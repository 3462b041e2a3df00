// Ninety-nine mornings are on the wall. Today the door holds the flowers.
// prettier-ignore
const { figure, hand, bare, who, leaf, glow, fill, line, cut, put, lin, oval, box, star, each, rimmed, text, blossom, scatter, flags } = require('../kit.js');
exports.title = '百回目のごあいさつ';
exports.shade = '#0a3428';
exports.draw = () => {
  let s =
    `<rect width="2100" height="1200" fill="${lin(['#eafff0', '#b8ecc8'])}"/>` +
    each(24, i => fill(box(i * 90, 0, 44, 1000), '#ffffff', 0.35));
  // Twenty signs of five, the last stroke is missing.
  s +=
    each(20, i =>
      i === 19
        ? ''
        : text('正', 330 + (i % 4) * 84 + (i % 4 > 1 ? 0 : 0), 330 + Math.floor(i / 4) * 108, 76, i % 3 ? '#3aa078' : '#61c892'),
    ) +
    (([x, y]) =>
      line(
        `M${x - 30} ${y}L${x + 30} ${y}M${x} ${y}L${x} ${y + 52}M${x} ${y + 26}L${x + 24} ${y + 26}M${x - 20} ${y + 24}L${x - 20} ${y + 52}`,
        '#ff7a5a',
        8,
      ))([582, 708]);
  s +=
    cut(box(690, 60, 470, 960, 16), lin(['#ffffff', '#d8f4e0']), { h: 12 }) +
    cut(box(722, 92, 406, 928, 10), lin(['#fff6d0', '#ffe08a']), { h: 0 }) +
    glow(905, 430, 330, '#ffffff', 0.95) +
    cut('M1160 60L1420 20L1420 1090L1160 1020Z', lin(['#5ac890', '#2f8a64'], 0), { h: 12 }) +
    fill('M1196 110L1384 84L1384 480L1196 470Z', '#3aa878', 0.6) +
    cut(oval(1206, 600, 22), '#ffd65c', { h: 4 });
  s +=
    put(
      each(9, i => leaf(0, 40, 120, 26, -70 + i * 17, ['#5ac86a', '#8ae07a'][i % 2], 3)) +
        each(7, i => blossom(-60 + i * 20, -30 - Math.sin((i / 6) * Math.PI) * 40, 30, ['#ff9ab8', '#ffffff', '#ffe08a'][i % 3], i * 20)) +
        cut('M-60 10L60 10L16 150L-16 150Z', lin(['#ffffff', '#ffd0dc']), { h: 5 }) +
        line('M-40 60L40 60', '#ff6a8a', 8),
      1290,
      560,
      1.05,
      4,
    ) +
    cut(box(1210, 200, 160, 74, 6), '#fffaf0', { h: 4 }) +
    text('どうぞ', 1290, 252, 44, '#2f8a64');
  s +=
    cut(box(-20, 1010, 2140, 210), lin(['#e8c498', '#b07a5a']), { h: 10 }) +
    flags([1420, 120], [2120, 90], 70, 10, ['#ff8a7a', '#ffe08a', '#8ac8f0', '#ffffff'], 60) +
    [
      [1560, 420, '1'],
      [1690, 360, '0'],
      [1820, 420, '0'],
    ]
      .map(
        ([x, y, t], i) =>
          line(`M${x} ${y + 90}C${x + 20} ${y + 260} ${x - 20} ${y + 380} 1690 900`, '#7ab098', 3) +
          cut(oval(x, y, 74, 92), lin([['#ff9a8a', '#ffd06a', '#8ad0f0'][i], ['#e0604e', '#e89a3a', '#4a9ad0'][i]], 60), { h: 7 }) +
          fill(oval(x - 26, y - 34, 13, 22), '#ffffff', 0.6) +
          text(t, x, y + 32, 90, '#ffffff'),
      )
      .join('');
  const card = put(
      cut(box(-112, -84, 224, 168, 8), '#ffffff', { h: 7 }) +
        text('ごあいさつ', 0, -44, 34, '#2f8a64') +
        `<g transform="rotate(-8)">${line(oval(0, 24, 50), '#ff5a5a', 7)}${text('百', 0, 46, 62, '#ff5a5a')}</g>`,
      0,
      0,
    ),
    suit = { c: '#61c892', cuff: '#ffffff', cuffLong: 14, w: [70, 64, 52] };
  const held = (side, pose) => put(hand(bare(who('wakaba')), pose), side * 128, 330, 0.9, side * -38, side > 0);
  s += rimmed(['#ffffff', 0, -4], () =>
    figure('wakaba', {
      at: [905, 440],
      k: 1.36,
      roll: 7,
      head: { yaw: 0, pitch: -0.1, mouth: 'laugh', eyes: 'happy', brows: 'up' },
      wear: ['jacket', { c: '#61c892', shirt: '#ffffff', lapel: '#2f8a64', tie: '#ffd65c', buttons: '#ffffff', below: '#2f6a58' }],
      left: {
        to: [-128, 330],
        elbow: [-214, 366],
        hand: '',
        sleeve: suit,
      },
      right: { to: [128, 330], elbow: [214, 366], hand: '', sleeve: suit },
      over: held(-1, 'hhhh none') + held(1, 'hhhh none') + put(card, 0, 262) + held(-1, 'thumb') + held(1, 'thumb'),
    }),
  );
  return (
    s +
    scatter(
      34,
      [260, 170, 1560, 800],
      [
        [905, 440, 250, 270],
        [905, 800, 270, 160],
        [456, 520, 200, 260],
        [1290, 237, 110, 70],
      ],
      (x, y, i) =>
        put(
          fill(i % 2 ? box(-11, -7, 22, 14, 2) : star(0, 0, 12), ['#ff8a7a', '#ffe08a', '#8ac8f0', '#61c892'][i % 4]),
          x,
          y,
          0.8 + (i % 3) * 0.25,
          i * 51,
        ),
    )
  );
};
