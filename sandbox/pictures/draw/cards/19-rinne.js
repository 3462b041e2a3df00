// Once more round. In every cabin another season; in one of them it's her again.
// prettier-ignore
const { sky, stars, lin, glow, each, scatter, figure, mane, fill, line, cut, put, blossom, leaf, oval, box, star, spark, mix, half, side, rimmed, f, rs, rad } = require('../kit.js');
exports.title = 'めぐりめぐる観覧車';
exports.shade = '#06103a';
exports.draw = () => {
  let s = sky(['#0a1450', ['#2a4ac0', 1, 0.4], ['#b05ad8', 1, 0.7], '#ff9ac0']) + stars(140, 700);
  rs(6);
  s += each(22, i => {
    const h = 60 + ((i * 47) % 150),
      x = -30 + i * 100;
    return (
      fill(box(x, 1080 - h, 92, h + 140), mix('#5a3ab0', '#3a2a90', (i % 3) / 3)) +
      each(4, j => fill(box(x + 12 + j * 19, 1100 - h, 11, 14, 2), '#ffd98a', (i * j) % 3 ? 0.9 : 0.2))
    );
  });
  // The wheel turns about her head.
  const X = 905,
    Y = 430,
    R = 560;
  s +=
    glow(X, Y, 660, '#9ae8ff', 0.62) +
    each(24, i => {
      const a = rad(i * 15 + 5);
      return line(`M${X} ${Y}L${f(X + Math.cos(a) * R)} ${f(Y + Math.sin(a) * R)}`, i % 2 ? '#8ae0ff' : '#5a7af0', i % 2 ? 5 : 9, 0.8);
    });
  s +=
    [
      [R, 20, '#3a5ae8'],
      [R, 8, '#bff0ff'],
      [R - 74, 12, '#5a7af0'],
      [340, 9, '#8ae0ff'],
    ]
      .map(([q, w, c]) => line(oval(X, Y, q), c, w))
      .join('') +
    each(72, i => {
      const a = rad(i * 5),
        c = ['#ffe08a', '#ff8ac8', '#8affea', '#ffffff'][i % 4];
      return fill(oval(X + Math.cos(a) * R, Y + Math.sin(a) * R, 16), c, 0.28) + fill(oval(X + Math.cos(a) * R, Y + Math.sin(a) * R, 7), c);
    });
  s +=
    cut(oval(X, Y, 262), '#6ad8ff', { h: 8 }) +
    cut(oval(X, Y, 228), lin(['#ffffff', '#d8f8ff']), { h: 6 }) +
    each(24, i => fill(oval(X + Math.cos(rad(i * 15)) * 245, Y + Math.sin(rad(i * 15)) * 245, 6), '#ffffff'));
  // The other cabins.
  const cabin = (a, c, inside, k = 1) => {
    const x = X + Math.cos(rad(a)) * R,
      y = Y + Math.sin(rad(a)) * R;
    return put(
      line('M0 0L0 46', '#dff6ff', 9) +
        cut(
          'M-84 100C-84 50 -50 36 0 36C50 36 84 50 84 100L84 210C84 240 60 252 0 252C-60 252 -84 240 -84 210Z',
          lin([mix(c, '#ffffff', 0.35), c]),
          {
            h: 9,
          },
        ) +
        fill(box(-66, 74, 132, 100, 22), '#fff4d8') +
        `<g>${inside}</g>` +
        line(box(-66, 74, 132, 100, 22), mix(c, '#ffffff', 0.6), 7) +
        fill(box(-84, 190, 168, 12), '#ffffff', 0.6) +
        fill(star(0, 222, 14), '#ffffff', 0.8),
      x,
      y,
      k,
    );
  };
  const mini = (x, y, c) =>
    fill(oval(x, y, 20, 22), '#fde0cc') +
    fill(
      `M${x - 25} ${y + 30}C${x - 34} ${y - 40} ${x + 34} ${y - 40} ${x + 25} ${y + 30}C${x + 20} ${y} ${x + 14} ${y - 10} ${x - 4} ${y - 12}C${x - 14} ${y - 8} ${x - 20} ${y + 4} ${x - 25} ${y + 30}Z`,
      c,
    ) +
    fill(oval(x - 7, y + 3, 3, 4) + oval(x + 7, y + 3, 3, 4), '#1a2a5a') +
    line(`M${x - 5} ${y + 11}Q${x} ${y + 16} ${x + 5} ${y + 11}`, '#a83a5a', 2.5);
  s +=
    cabin(196, '#ff8ab8', blossom(-30, 110, 22) + blossom(10, 136, 26, '#ff9ab8') + blossom(40, 100, 17, '#ffffff')) +
    cabin(
      20,
      '#2ac0a0',
      fill(oval(0, 130, 28), '#ffb02e') +
        each(10, i =>
          line(
            `M${f(Math.cos(i * 0.628) * 36)} ${f(130 + Math.sin(i * 0.628) * 36)}L${f(Math.cos(i * 0.628) * 46)} ${f(130 + Math.sin(i * 0.628) * 46)}`,
            '#ffb02e',
            5,
          ),
        ),
    ) +
    cabin(
      -14,
      '#f08a3c',
      leaf(-24, 150, 56, 20, -30, '#e8502e', 2) + leaf(10, 154, 62, 22, 10, '#f0a02e', 2) + leaf(34, 140, 44, 16, 44, '#c83a3a', 2),
    ) +
    cabin(158, '#6a8af0', mini(0, 128, '#13a8e0') + fill('M-26 174L-20 152C-8 146 8 146 20 152L26 174Z', '#ffffff')) +
    cabin(
      -40,
      '#b08af0',
      [0, 1, 2, 3, 4, 5]
        .map(i => line(`M0 124L${f(Math.cos(i * 1.047) * 34)} ${f(124 + Math.sin(i * 1.047) * 34)}`, '#5a8af0', 6))
        .join(''),
      0.9,
    );
  // Her own: a bow of brass, a seat like a cup.
  s +=
    line('M470 1020C430 620 560 130 905 90C1250 130 1380 620 1340 1020', '#0d1f70', 30) +
    line('M470 1020C430 620 560 130 905 90C1250 130 1380 620 1340 1020', '#ffd98a', 18) +
    line('M476 1020C438 624 566 138 905 98', '#fff6d0', 5);
  const cyan = '#16b4f4',
    coat = { c: cyan, w: [76, 78, 72], cuff: '#ffffff', cuffLong: 18 };
  const dots = each(14, i => fill(oval(-110 + ((i * 67) % 230), 60 + i * 40, 17), ['#ffffff', '#ffe08a', '#ff8ac8'][i % 3], 0.95));
  s += rimmed(['#e8fbff', 0, -4], () =>
    figure('rinne', {
      at: [905, 440],
      k: 1.34,
      roll: -12,
      lean: 10,
      head: { yaw: 0.28, pitch: 0.15, mouth: 'laugh', eyes: 'open', brows: 'up', back: '', gaze: [0.15, 0] },
      under:
        mane(
          'rinne',
          [
            [0, -70],
            [110, 10],
            [200, 110],
            [340, 130],
            [470, 60],
          ],
          [170, 170, 150, 130, 110],
          7,
        ) +
        mane(
          'rinne',
          [
            [10, -50],
            [80, 90],
            [150, 220],
            [270, 290],
            [390, 270],
          ],
          [160, 160, 140, 120, 90],
          6,
        ) +
        mane(
          'rinne',
          [
            [-20, -50],
            [-50, 70],
            [-40, 190],
            [40, 300],
            [160, 360],
          ],
          [150, 150, 130, 110, 70],
          5,
        ),
      wear: ['knit', { c: cyan, neck: '#ffffff', inside: dots }],
      cape: () =>
        side(
          g =>
            cut(
              half('M-36 -22C-90 -2 -140 20 -150 60C-170 130 -190 200 -210 270C-140 300 -60 296 4 280L4 30Z', g),
              lin(['#3ac8ff', '#0f8ad8'], 100),
              {
                h: 7,
                inside: each(7, i =>
                  fill(half(oval(-190 + ((i * 53) % 190), 60 + i * 34, 18), g), ['#ffffff', '#ffe08a', '#ff8ac8'][(i + (g > 0)) % 3], 0.95),
                ),
              },
            ) + line(half('M-210 270C-140 300 -60 296 4 280', g), '#ffffff', 8),
        ) +
        cut('M-44 -30C-54 6 -30 26 0 26C30 26 54 6 44 -30C30 -8 -30 -8 -44 -30Z', '#ffffff', { h: 4 }) +
        [50, 110, 170, 230].map(y => fill(oval(0, y, 9), '#ffe08a')).join(''),
      left: { to: [-268, -6], hand: 'grip', sleeve: coat, turn: 10 },
      right: { to: [290, 146], elbow: [220, 268], hand: 'uuuu out', turn: 10, flip: 0, size: 1.3, sleeve: coat },
    }),
  );
  s +=
    cut(
      'M420 930C600 970 1210 970 1390 930C1400 1080 1320 1210 1200 1260L610 1260C490 1210 410 1080 420 930Z',
      lin(['#ff8ac8', '#b8409a']),
      {
        h: 14,
        inside: each(9, i =>
          fill(`M${430 + i * 112} 920L${486 + i * 112} 920L${560 + i * 80} 1260L${520 + i * 80} 1260Z`, '#ffffff', 0.28),
        ),
      },
    ) +
    line('M420 930C600 970 1210 970 1390 930', '#ffe08a', 20) +
    line('M424 924C604 962 1206 962 1386 924', '#ffffff', 5, 0.8) +
    each(
      9,
      i =>
        glow(470 + i * 109, 1000 + Math.sin((i / 8) * Math.PI) * 22, 40, '#ffe08a', 0.8) +
        fill(oval(470 + i * 109, 1000 + Math.sin((i / 8) * Math.PI) * 22, 10), '#fffbe0'),
    );
  return (
    s +
    scatter(
      40,
      [250, 150, 1600, 780],
      [[905, 430, 250, 260]],
      (x, y, i) => fill(i % 4 ? spark(x, y, 7 + (i % 5) * 4) : oval(x, y, 5), ['#ffffff', '#ffe08a', '#bff4ff'][i % 3], 0.9),
      111,
    )
  );
};
