// The petals don't want to leave the stage, and neither does anybody else. The lights in the hall are in her colour.
// prettier-ignore
const { figure, glow, cut, fill, line, lin, oval, each, put, rimmed, blossom, petal, curtain, scatter, beam, half, side, tamoto, r, rs } = require('../kit.js');
exports.title = '花吹雪のアンコール';
exports.shade = '#4a0c3a';
exports.draw = () => {
  let s = `<rect width="2100" height="1200" fill="${lin(['#5a2a8a', ['#d8589a', 1, 0.45], '#ffc0d0'])}"/>`;
  s += glow(905, 430, 800, '#fff0f4', 0.95);
  // A cherry tree of paper, part of the set.
  const branch = (d, w) => cut(d, 'none', { h: 0 }) + line(d, '#5a2438', w) + line(d, '#9a5a64', w * 0.3, 0.6);
  s +=
    branch(
      'M1500 1100C1470 860 1420 700 1300 560C1200 440 1100 300 900 210M1420 700C1560 560 1640 420 1700 240M1300 560C1240 380 1250 250 1230 120',
      62,
    ) + branch('M330 1100C350 880 400 760 500 620C560 520 640 400 760 300M420 740C300 600 240 440 220 250', 46);
  s += [
    [900, 210, 60],
    [860, 236, 44],
    [950, 186, 46],
    [1230, 116, 58],
    [1262, 160, 40],
    [1196, 150, 44],
    [1700, 240, 50],
    [220, 250, 50],
    [760, 300, 44],
  ]
    .map(([x, y, R], i) => blossom(x, y, R, ['#ffc2d8', '#ffffff', '#ff9ac0'][i % 3], i * 23))
    .join('');
  rs(4);
  s += each(120, i => {
    const a = (i / 120) * Math.PI * 2,
      q = r(0.86, 1.32);
    return blossom(
      905 + Math.cos(a) * 690 * q,
      470 + Math.sin(a) * 430 * q - 70,
      r(26, 58),
      ['#ffc2d8', '#ffffff', '#ff9ac0'][i % 3],
      r(72),
    );
  });
  s += [
    [200, -120],
    [520, -60],
    [1290, 60],
    [1610, 120],
  ]
    .map(([x, d]) => beam(x, -30, 50, [905 - d - 170, 1080], [905 - d + 170, 1080], '#fff4e0', 0.5))
    .join('');
  s +=
    curtain([-40, -40, -40], [330, 250, 130], -20, 1120, 5, '#e0487a', '#a81c54', { light: '#ff9aba', hem: '#ffd98a' }) +
    curtain([1480, 1570, 1690], [2140, 2140, 2140], -20, 1120, 7, '#e0487a', '#a81c54', { light: '#ff9aba', hem: '#ffd98a', hemSide: 1 });
  const robe = {
    c: '#ffffff',
    upTo: 0.62,
    w: [72, 84, 104],
    cuff: '#e0487a',
    cuffLong: 12,
    under: tamoto(
      '#ffffff',
      150,
      each(3, i => blossom(-40 + i * 40, -10 + (i % 2) * 24, 26, '#ff9ac0')),
    ),
  };
  s += rimmed(['#ffffff', 0, -5], () =>
    figure('sakura', {
      at: [905, 440],
      roll: -8,
      lean: 4,
      head: {
        yaw: 0.15,
        pitch: 0.1,
        mouth: 'laugh',
        eyes: 'happy',
        brows: 'up',
        over: [
          [-66, -104, 30],
          [-92, -70, 22],
          [-34, -126, 20],
        ]
          .map(([x, y, R]) => blossom(x, y, R, '#ffffff'))
          .join(''),
      },
      wear: [
        'kimono',
        {
          c: '#f06a94',
          collar: '#ffffff',
          under: '#ffe08a',
          sash: '#7a2a8a',
          cord: '#ffe08a',
          pattern:
            side(g =>
              half(
                each(1, () => ''),
                g,
              ),
            ) +
            [
              [-84, 70],
              [86, 60],
              [-96, 320],
              [80, 330],
              [0, 400],
            ]
              .map(([x, y], i) => blossom(x, y, 32 + (i % 2) * 10, '#ffffff'))
              .join(''),
        },
      ],
      left: { to: [-252, 30], hand: 'uuuu out', sleeve: robe, turn: -10 },
      right: {
        to: [184, 166],
        elbow: [268, 308],
        hand: 'grip',
        turn: -10,
        flip: 0,
        sleeve: { ...robe, under: undefined },
        upright: 1,
        holds: put(line('M0 60L0 -60', '#3a2a4a', 20) + cut(oval(0, -88, 30, 34), lin(['#ffffff', '#c8a8c0']), { h: 4 }), 0, -30, 1, -50),
      },
    }),
  );
  // The edge of the stage, and the hall that wants more.
  s +=
    cut('M-20 1000C500 976 1310 976 2120 1000L2120 1210L-20 1210Z', lin(['#c8486a', '#5a1440']), { h: 12 }) +
    line('M-20 1000C500 976 1310 976 2120 1000', '#ffe0a8', 8);
  s += each(24, i => {
    const x = 30 + i * 88,
      y = 1090 + ((i * 37) % 44),
      a = ((i * 29) % 30) - 15;
    return put(
      glow(0, -96, 66, i % 4 ? '#ff8ab8' : '#fff0a8', 0.9) +
        line('M0 0L0 -60', '#2a0a2a', 15) +
        line('M0 -66L0 -126', i % 4 ? '#ffb0d0' : '#fff6c8', 15) +
        fill('M-40 130C-40 20 -26 0 0 0C26 0 40 20 40 130Z', '#2a0a2a'),
      x,
      y,
      1,
      a,
    );
  });
  return (
    s +
    scatter(90, [40, 60, 2000, 940], [[905, 440, 190, 210]], (x, y, i) =>
      petal(x, y, 9 + (i % 5) * 4, i * 47, ['#ffffff', '#ffb0cc', '#ff8ab0'][i % 3]),
    )
  );
};
