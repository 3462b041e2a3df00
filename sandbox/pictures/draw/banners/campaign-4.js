// Three years, three tiers, and still nobody wants to cut the cake.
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
  each,
  put,
  rimmed,
  glow,
  rays,
  star,
  scatter,
  candle,
  mix,
} = require('../kit.js');
exports.title = '三周年記念キャンペーン';
exports.shade = '#3a0c4a';
exports.draw = () => {
  const tier = (w, y, h, c, t) =>
    cut(box(-w / 2, y - h, w, h, 10), lin([mix(c, '#ffffff', 0.4), c], 0), { h: 5 }) +
    cut(
      `M${-w / 2 - 3} ${y - h + 4}L${w / 2 + 3} ${y - h + 4}` +
        each(6, i => `Q${w / 2 + 3 - (i + 0.5) * ((w + 6) / 6)} ${y - h + 46} ${w / 2 + 3 - (i + 1) * ((w + 6) / 6)} ${y - h + 8}`) +
        'Z',
      '#ffffff',
      { h: 3 },
    ) +
    each(t, i => fill(star(-w / 2 + (i + 0.5) * (w / t), y - 13, 9), '#fff0a0'));
  return (
    `<rect width="900" height="360" fill="${lin(['#ff7ac8', ['#b05af0', 1, 0.5], '#5a6af8'], 20)}"/>` +
    rays(650, 190, 900, 28, '#ffffff', 0.16, 2) +
    glow(650, 190, 330, '#ffffff', 0.75) +
    rimmed(
      ['#ffffff', 0, -3],
      () =>
        figure('fuji', {
          at: [812, 176],
          k: 0.8,
          roll: 8,
          head: { yaw: -0.35, mouth: 'smile', eyes: 'wink', gaze: [-0.4, 0] },
          wear: ['jacket', { c: '#8a4ad8', shirt: '#ffffff', lapel: '#5a2aa0', tie: '#ffe08a', trim: '#ffe08a' }],
        }) +
        figure('momoka', {
          at: [492, 180],
          k: 0.8,
          roll: -8,
          head: { yaw: 0.35, mouth: 'laugh', brows: 'up' },
          wear: ['dress', { c: '#fd1493', trim: '#ffe08a', strap: '#ffffff' }],
        }),
    ) +
    put(
      tier(210, 150, 84, '#ff9ac8', 7) +
        tier(150, 68, 76, '#8ad8ff', 5) +
        tier(96, -6, 66, '#ffe08a', 3) +
        [-26, 0, 26].map(x => candle(x, -72, 34, '#ff5a8a')).join('') +
        [-86, -44, 0, 44, 86].map(x => cut(oval(x, 66, 10, 11), '#ff4a5a', { h: 2 })).join(''),
      652,
      214,
    ) +
    logo(
      type('dela', '三周年', 206, 142, 122, { by: i => ({ a: [-5, 0, 5][i], y: [6, -4, 6][i] }) }),
      ['#fffbd0', ['#ffd03c', 1, 0.5], '#ff8a2a'],
      {
        dark: '#5a149a',
        w: 9,
      },
    ) +
    logo(type('dela', '記念', 86, 234, 66), ['#ffffff', '#ffe0f4'], { dark: '#5a149a', edge: '', w: 7 }) +
    logo(type('dela', 'キャンペーン', 272, 230, 44), ['#ffffff', '#ffe0f4'], { dark: '#5a149a', edge: '', w: 6 }) +
    ribbon(206, 290, 300, 'いつも ありがとう！', '#33c8a8', '#ffffff', { size: 28 }) +
    scatter(
      46,
      [0, 0, 900, 360],
      [
        [492, 180, 90, 110],
        [812, 180, 90, 110],
        [206, 180, 210, 130],
        [652, 230, 110, 160],
      ],
      (x, y, i) =>
        put(fill(i % 2 ? box(-7, -4, 14, 8, 2) : star(0, 0, 9), ['#ffe08a', '#8affea', '#ffffff', '#ff9ac8'][i % 4]), x, y, 1, i * 47),
    )
  );
};
