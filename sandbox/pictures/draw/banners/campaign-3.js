// One bite a day. Nobody has said how large a bite is.
const { type, logo, figure, cut, fill, lin, box, oval, each, put, rimmed, glow, who, mix } = require('../kit.js');
exports.title = '毎日ひとくちキャンペーン';
exports.shade = '#6a2a1a';
exports.draw = () => {
  const bun = (x, y, k, c, bitten) =>
    put(
      cut('M-60 22C-72 -40 -36 -62 0 -62C36 -62 72 -40 60 22C40 40 -40 40 -60 22Z', lin([mix(c, '#ffffff', 0.35), c]), { h: 5 }) +
        (bitten ? fill(oval(56, -30, 26) + oval(74, 0, 24) + oval(30, -62, 17), bitten) : '') +
        fill(oval(-22, -34, 15, 8), '#ffffff', 0.7),
      x,
      y,
      k,
    );
  return (
    `<rect width="900" height="360" fill="${lin(['#ffd8c0', '#ffb0a8'])}"/>` +
    each(20, i => each(9, j => fill(oval(i * 48 + (j % 2) * 24, j * 44, 8), '#ffffff', 0.35))) +
    glow(646, 170, 280, '#ffffff', 0.9) +
    rimmed(['#ffffff', 0, -3], () =>
      figure('anzu', {
        at: [646, 168],
        k: 0.88,
        roll: -8,
        head: {
          yaw: 0.12,
          mouth: 'soft',
          eyes: 'happy',
          brows: 'up',
          over: fill(oval(54, 42, 26, 23), who('anzu').skin) + fill(oval(58, 44, 17, 10), '#ff8a8a', 0.6),
        },
        wear: ['vest', { kind: 'apron', c: '#f09c65', shirt: '#ffffff', buttons: '#ffffff' }],
        left: { to: [-170, 150], hand: 'hhhh rest', turn: 20, sleeve: { c: '#ffffff', cuff: '#f09c65' } },
        right: {
          to: [196, 116],
          hand: 'hold',
          turn: -10,
          flip: 0,
          handLast: 1,
          upright: 1,
          sleeve: { c: '#ffffff', cuff: '#f09c65' },
          holds: bun(16, -130, 1.15, '#e8a050', '#ffd0c4'),
        },
      }),
    ) +
    cut(box(0, 312, 900, 60), lin(['#ffffff', '#ffe4d8']), { h: 8 }) +
    [0, 1, 2, 3, 4, 5, 6]
      .map(
        i =>
          bun(
            52 + i * 66,
            306,
            0.44,
            ['#f0a04a', '#ff8a9a', '#a8d06a', '#c89af0', '#ffd04a', '#8ad0e8', '#f08a5a'][i],
            i < 2 ? '#ffb8ae' : '',
          ) + fill(type('maru', '月火水木金土日'[i], 52 + i * 66, 350, 22), '#c85a4a'),
      )
      .join('') +
    logo(type('pop', '毎日', 84, 96, 66, { by: i => ({ a: i * 8 - 4 }) }), ['#ffffff', '#ffe8dc'], { dark: '#c03a4a', edge: '', w: 6 }) +
    logo(
      type('pop', 'ひとくち', 258, 174, 104, { by: i => ({ a: [-5, 3, -3, 5][i], k: [1, 0.9, 1, 1.1][i] }) }),
      ['#ffd08a', ['#ff8a4a', 1, 0.5], '#e8384a'],
      { dark: '#7a1a2a', w: 8 },
    ) +
    logo(type('pop', 'キャンペーン', 274, 244, 54), ['#ffffff', '#ffe8dc'], { dark: '#c03a4a', edge: '', w: 6 })
  );
};
