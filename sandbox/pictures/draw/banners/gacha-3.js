// Four steps of ice. On the last one it's certain.
const {
  type,
  logo,
  ribbon,
  figure,
  cut,
  fill,
  lin,
  box,
  oval,
  put,
  rimmed,
  glow,
  rays,
  star,
  scatter,
  snowflake,
} = require('../kit.js');
exports.title = '冬のステップアップガチャ';
exports.shade = '#1a3a7a';
exports.draw = () => {
  const coat = { c: '#fff4e6', cuff: '#e04d21', w: [82, 78, 64] };
  return (
    `<rect width="900" height="360" fill="${lin(['#2a6ae0', ['#4aa8f8', 1, 0.55], '#a8e0ff'])}"/>` +
    rays(800, 90, 900, 26, '#ffffff', 0.35, 2) +
    glow(800, 90, 250, '#fff6c0', 0.95) +
    [
      [430, 290],
      [545, 240],
      [660, 190],
      [775, 140],
    ]
      .map(
        ([x, y], i) =>
          cut(box(x, y, 140, 260, 10), lin(i === 3 ? ['#fff2b0', '#ffb83c'] : ['#ffffff', ['#b8e0ff', 1, 0.4], '#6aa8ec']), { h: 8 }) +
          fill(box(x + 6, y + 5, 128, 9, 4), '#ffffff'),
      )
      .join('') +
    rimmed(['#ffffff', 0, -3], () =>
      figure('haruto', {
        at: [640, 178],
        k: 0.8,
        roll: -6,
        head: { yaw: 0.35, pitch: 0.1, mouth: 'laugh', brows: 'up' },
        wear: ['jacket', { c: '#fff4e6', shirt: '#e04d21', lapel: '#ffe0c0', buttons: '#e04d21' }],
        cape: () => cut('M-70 -30C-92 20 -40 56 0 56C40 56 92 20 70 -30C30 0 -30 0 -70 -30Z', '#f0602c', { h: 5 }),
        left: { to: [-96, 420], hand: '', sleeve: coat, glove: '#2c7f8e' },
        right: { to: [236, 40], hand: 'uuuu out', sleeve: coat, glove: '#2c7f8e' },
      }),
    ) +
    put(cut(star(0, 0, 46, 0.5), lin(['#fffbe0', '#ffb41f']), { h: 5 }) + fill(star(-3, -4, 22), '#ffffff', 0.8), 846, 78, 1, 10) +
    glow(846, 78, 90, '#fff0a0', 0.6) +
    logo(type('dela', '冬の', 88, 80, 62), ['#c8ecff', '#4a8af0'], { dark: '#1a2a7a', w: 6 }) +
    logo(type('dela', 'ステップ', 198, 168, 84, { by: i => ({ y: 18 - i * 10 }) }), ['#c8ecff', ['#5aa0ff', 1, 0.5], '#2a4ad8'], {
      dark: '#1a2a7a',
      w: 7,
    }) +
    logo(type('dela', 'アップガチャ', 226, 268, 66, { by: i => ({ y: 14 - i * 6 }) }), ['#ff9a6a', '#e02a4a'], { dark: '#1a2a7a', w: 7 }) +
    ribbon(180, 322, 280, '4回目は SSR確定！', '#ffc83c', '#3a1a5a', { size: 25 }) +
    scatter(
      30,
      [0, 0, 900, 300],
      [
        [690, 110, 130, 150],
        [220, 180, 230, 130],
        [846, 78, 60, 60],
        [800, 230, 130, 140],
      ],
      (x, y, i) => (i % 3 ? fill(oval(x, y, 2 + (i % 3)), '#ffffff') : snowflake(x, y, 12 + (i % 3) * 4)),
    )
  );
};
