// Two friends, one summer night, eleven rounds of everything.
const {
  type,
  logo,
  ribbon,
  figure,
  mane,
  cut,
  fill,
  line,
  lin,
  oval,
  each,
  put,
  rimmed,
  glow,
  rad,
  f,
  again,
  mix,
  lantern,
} = require('../kit.js');
exports.title = '夏の縁日ガチャ';
exports.shade = '#0a1040';
const fire = (x, y, R, c) =>
  glow(x, y, R * 1.2, c, 0.5) +
  again(
    'f' + c,
    () =>
      [
        [100, 20, 4],
        [62, 13, 3.4],
      ]
        .map(([q, n, w]) => {
          const p = (i, l) => `${f(Math.cos(rad((i * 360) / n)) * l)} ${f(Math.sin(rad((i * 360) / n)) * l)}`;
          return (
            line(
              each(n, i => `M${p(i, q * 0.6)}L${p(i, q)}`),
              c,
              w,
            ) +
            line(
              each(n, i => `M${p(i, q + 7)}L${p(i, q + 7.1)}`),
              mix(c, '#ffffff', 0.6),
              w * 1.6,
            )
          );
        })
        .join(''),
    x,
    y,
    R / 100,
  );
exports.draw = () => {
  const yoyo = (c, d) =>
    line('M0 -20L0 60', '#ffffff', 3) +
    cut(oval(0, 100, 46, 44), lin([mix(c, '#ffffff', 0.4), c]), { h: 4 }) +
    line('M-44 92Q0 112 44 92M-42 110Q0 130 42 110', '#ffffff', 5, 0.9) +
    fill(oval(-16, 80, 9, 6), '#ffffff', 0.9);
  return (
    `<rect width="900" height="360" fill="${lin(['#0c1250', ['#2a4ab0', 1, 0.6], '#5ab8d8'])}"/>` +
    fire(640, 120, 150, '#ffb45a') +
    fire(420, 80, 90, '#ff7ab0') +
    fire(850, 90, 110, '#6ae8e0') +
    fire(60, 70, 80, '#c89aff') +
    rimmed(
      ['#fff0c8', 0, -3],
      () =>
        figure('minato', {
          at: [806, 178],
          k: 0.8,
          roll: 7,
          head: { yaw: -0.25, mouth: 'smile', eyes: 'happy' },
          wear: [
            'kimono',
            {
              c: '#3a7a9a',
              collar: '#ffffff',
              under: '#ffffff',
              pattern: each(8, i => line(`M${-130 + i * 36} 0L${-130 + i * 36} 400`, '#8bccd6', 6, 0.7)),
            },
          ],
        }) +
        figure('kohaku', {
          at: [622, 178],
          k: 0.84,
          roll: -8,
          head: { yaw: 0.2, mouth: 'laugh', brows: 'up', back: '' },
          under:
            mane(
              'kohaku',
              [
                [-10, -60],
                [-60, 90],
                [-80, 240],
              ],
              [190, 180, 150],
              5,
            ) +
            mane(
              'kohaku',
              [
                [10, -60],
                [60, 90],
                [80, 240],
              ],
              [190, 180, 150],
              5,
            ),
          wear: [
            'kimono',
            {
              c: '#ffffff',
              collar: '#ff8a3a',
              under: '#bff0ff',
              pattern: each(9, i => fill(oval(-96 + ((i * 71) % 200), 60 + i * 22, 15), i % 2 ? '#ffb41f' : '#ff6a5a')),
            },
          ],
          left: {
            to: [-196, 96],
            hand: 'grip',
            turn: 6,
            upright: 1,
            handLast: 1,
            sleeve: { c: '#ffffff', upTo: 0.62, w: [70, 82, 98], cuff: '#ff8a3a' },
            holds: put(yoyo('#ff5a7a'), 10, -30),
          },
        }),
    ) +
    logo(type('pen', '夏の', 92, 104, 84, { by: i => ({ a: [-6, 4][i], k: [1.1, 0.8][i] }) }), ['#c8fff4', '#2ab8d8'], {
      dark: '#0e1a5a',
      w: 7,
    }) +
    logo(type('pen', '縁日', 286, 130, 124, { by: i => ({ a: [-4, 4][i] }) }), ['#ffe9a0', ['#ffb02e', 1, 0.5], '#f0602a'], {
      dark: '#5a1440',
      w: 8,
    }) +
    logo(type('pen', 'ガチャ', 240, 246, 104, { by: i => ({ a: [-5, 0, 5][i] }) }), ['#ffd0e0', '#ff4a8a'], { dark: '#5a1440', w: 7 }) +
    ribbon(240, 302, 230, '浴衣の季節です', '#3a6ae0', '#ffffff', { size: 24 }) +
    lantern(44, 236, 32, '#ff6a4a', '夏') +
    lantern(438, 200, 28, '#ff8a4a', '祭')
  );
};
