// Full speed ahead into the wind, and the sky applauds. The gull has lost its way home, not its hat.
// prettier-ignore
const { sky, stars, figure, glow, cut, fill, line, lin, box, oval, each, put, rimmed, ground, glints, scatter, star, rad, f, limb, bend, mix, again } = require('../kit.js');
exports.title = '花火と向かい風';
exports.shade = '#06123a';
const firework = (x, y, R, c, c2 = '#ffffff', thin = 1) =>
  glow(x, y, R * 1.3, c, 0.5) +
  again(
    'fw' + c,
    () =>
      [
        [100, 22, c, 4.4],
        [70, 16, c2, 3.6],
        [38, 10, c, 3],
      ]
        .map(([q, n, k, w], j) => {
          const at = (i, l) => `${f(Math.cos(rad((i * 360) / n + j * 9)) * l)} ${f(Math.sin(rad((i * 360) / n + j * 9)) * l)}`;
          return (
            line(
              each(n, i => `M${at(i, q * 0.62)}L${at(i, q)}`),
              k,
              w * thin,
            ) +
            line(
              each(n, i => `M${at(i, q + 7)}L${at(i, q + 7.1)}`),
              mix(k, '#ffffff', 0.6),
              w * 1.5 * thin,
            )
          );
        })
        .join(''),
    x,
    y,
    R / 100,
  );
exports.draw = () => {
  let s = sky(['#0a1244', ['#1c3a8a', 1, 0.5], '#3a8ab0']) + stars(90, 560);
  s +=
    firework(905, 420, 430, '#ffb45a', '#fff0a8', 0.55) +
    firework(360, 300, 220, '#ff7aa8', '#ffd0e0') +
    firework(1480, 300, 270, '#6ae0e8', '#e0ffff') +
    firework(1830, 560, 170, '#ff9a5a', '#ffe0a0') +
    firework(110, 560, 150, '#a890ff', '#ffffff');
  s +=
    fill(box(-10, 760, 2120, 460), lin(['#2a8aa8', '#0c3a72'])) +
    glints(60, [0, 780, 2100, 260], '#ffd8a0', 7, 0.9) +
    glints(40, [300, 780, 1300, 260], '#ffb0c8', 3, 0.8);
  s +=
    ground(
      [
        [-20, 770],
        [300, 748],
        [600, 762],
        [740, 799],
      ],
      '#0e2a5a',
      { to: 800, h: 0 },
    ) + each(11, i => fill(oval(40 + i * 56, 764 - (i % 3) * 5, 5), '#ffe08a'));
  // His cap gets away.
  s +=
    put(
      cut('M-90 10C-90 -70 80 -80 84 4Z', lin(['#ffffff', '#c8d8f0']), { h: 5 }) +
        cut('M-92 4C-40 -14 40 -16 86 0L88 24C40 10 -40 12 -92 30Z', '#1f4a8a', { h: 3 }) +
        cut('M40 18C90 10 140 22 150 40C110 48 70 40 40 34Z', '#0e2a5a', { h: 3 }) +
        fill(star(-2, -34, 19), '#ffd65c'),
      500,
      230,
      1.15,
      -28,
    ) + line('M600 250L690 244M620 300L730 300M590 200L650 190', '#ffffff', 7, 0.7);
  s += each(14, i => line(`M${260 + ((i * 311) % 1400)} ${190 + ((i * 197) % 560)}l${-80 - (i % 4) * 30} ${4}`, '#ffffff', 5, 0.35));
  // The far rail: he holds on to it.
  s += line(
    'M1180 960L1180 800M980 976L980 840M1180 806C1120 826 1040 838 980 844M1180 806C1260 790 1340 760 1420 720L1440 860',
    '#fff6e8',
    13,
  );
  // Everything that can fly flies to the left.
  const ribbon = (pts, w, c) => cut(limb(bend(pts, 6), w, 0.2), lin([mix(c, '#ffffff', 0.3), c], 0), { h: 5 });
  const tee = { c: '#ffffff', upTo: 0.29, w: [80, 84, 84], cuff: '#3a9ab8', cuffLong: 10 };
  s += rimmed(['#ffe8b8', 0, -4], () =>
    figure('minato', {
      at: [905, 440],
      roll: -9,
      lean: -10,
      head: { yaw: 0.5, mouth: 'grin', eyes: 'open', brows: 'firm', gaze: [0.5, 0] },
      under:
        ribbon(
          [
            [-20, 130],
            [-140, 90],
            [-230, 150],
            [-340, 90],
            [-450, 140],
          ],
          [46, 50, 52, 50, 44, 30],
          '#ffb02e',
        ) +
        ribbon(
          [
            [-20, 150],
            [-130, 160],
            [-220, 230],
            [-320, 190],
            [-410, 250],
          ],
          [40, 46, 48, 44, 36, 20],
          '#ff8a2c',
        ),
      wear: ['knit', { c: '#ffffff', stripe: '#3a9ab8', low: 1, below: '#1f4a8a' }],
      scarf: () => cut('M-50 -18C-80 16 -50 44 0 50C50 44 80 16 50 -18C30 16 -30 16 -50 -18Z', lin(['#ffd65c', '#f09a2c']), { h: 5 }),
      left: { to: [-226, -54], hand: 'hhhh rest', turn: 24, sleeve: tee },
      right: { to: [250, 262], elbow: [152, 322], hand: 'round', turn: 14, flip: 0, sleeve: tee },
    }),
  );
  // The bow, and the spray.
  s +=
    cut(
      'M200 950C600 1000 1200 980 1560 800C1500 980 1400 1110 1280 1210L260 1210C220 1120 200 1040 200 950Z',
      lin(['#fff6e8', ['#e8b898', 1, 0.5], '#8a4a5a']),
      { h: 14 },
    ) +
    line('M200 950C600 1000 1200 980 1560 800', '#e0564a', 26) +
    line('M200 942C600 992 1200 972 1556 794', '#ffb8a0', 6);
  s +=
    cut(
      'M1180 1210C1240 1110 1380 1080 1420 980C1450 1040 1500 1010 1540 930C1560 1010 1620 1000 1660 960C1650 1060 1720 1080 1760 1060C1740 1130 1800 1170 1860 1210Z',
      lin(['#ffffff', '#8ad8e8']),
      { h: 8 },
    ) + scatter(34, [1340, 700, 420, 320], [[1340, 740, 80]], (x, y, i) => fill(oval(x, y, 5 + (i % 4) * 4), '#ffffff', 0.9));
  s += put(
    cut('M0 0C-40 -60 -110 -70 -150 -40C-110 -44 -60 -20 -30 20ZM0 0C50 -50 120 -50 150 -10C110 -24 60 -10 24 24Z', '#ffffff', { h: 4 }) +
      cut('M-34 16C-10 -16 40 -16 56 6L84 12L56 22C40 40 -10 40 -34 16Z', '#ffffff', { h: 3 }) +
      fill(oval(44, 4, 4), '#1a1433') +
      fill('M60 8L88 13L58 20Z', '#ffb02e') +
      cut('M18 -10C18 -40 58 -36 56 -6Z', '#ff6a5a', { h: 2 }),
    1420,
    500,
    1.15,
    -10,
  );
  return s;
};
