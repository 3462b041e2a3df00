// She catches the Milky Way in a paper cone. A cat bakes stars, the moon hangs on a string.
// prettier-ignore
const { sky, stars, stall, glow, ground, lantern, bulbs, crowd, cat, candy, scatter, figure, star, spark, fill, line, cut, put, lin, box, each, half, side, S, r, rs, rimmed, bend, mane, soft } = require('../kit.js');
exports.title = '星屑の屋台通り';
exports.shade = '#1a0630';
const sugar = ['#ffd65c', '#ff9ab8', '#9ae0ff', '#ffffff', '#c9a0ff', '#ffb46a'];
const cone = () =>
  cut('M-66 -118C-40 -104 40 -104 66 -118L8 54L-8 54Z', lin(['#fff8ec', '#ffd0dc']), {
    h: 6,
    inside: each(6, i => line(`M${-70 + i * 30} -130L0 60`, '#ff719c', 8, 0.55)),
  }) + each(11, i => candy(-50 + ((i * 37) % 104), -124 - ((i * 13) % 34), 15, sugar[i % 6]));
const pop = () =>
  line('M10 -96L34 -190', '#f6e2c0', 7) +
  put(
    glow(0, 0, 130, '#ffe08a', 0.8) +
      cut(star(0, 0, 62, 0.52), lin(['#fff6c0', '#ffc02d', '#ff8a2c']), { h: 5 }) +
      fill(star(-4, -6, 34, 0.52), '#fff6d8', 0.75) +
      fill(spark(-20, -22, 16), '#ffffff'),
    40,
    -232,
    1,
    12,
  );
exports.draw = () => {
  let s = sky(['#150b46', ['#35208a', 1, 0.3], ['#8a3a9c', 1, 0.5], '#ffae6a']) + stars(130, 620);
  // The Milky Way comes down as sugar.
  const river = bend(
      [
        [2140, 60],
        [1760, 140],
        [1400, 70],
        [1100, 110],
        [820, 70],
        [650, 80],
        [566, 220],
      ],
      8,
    ),
    way = t => river[Math.min(47, Math.floor(t * 48))];
  s += soft(S(river), 150, '#d8b8ff', 0.55) + soft(S(river), 60, '#fff0d8', 0.5);
  rs(3);
  s +=
    each(7, i => glow(...way(i / 6.2), 210, '#d8b8ff', 0.34, 120)) +
    each(110, i => {
      const t = r() ** 0.8,
        [x, y] = way(t),
        w = 70 * (1 - t * 0.62);
      return r() < 0.42
        ? candy(x + r(-w, w), y + r(-w, w), r(8, 20), sugar[i % 6], 0)
        : fill(spark(x + r(-w, w) * 1.3, y + r(-w, w) * 1.3, r(6, 17)), '#fff2d0', 0.9);
    });
  s += glow(905, 600, 560, '#ffd890', 0.95, 420);
  const row = (m, list) => list.map(a => (m ? a.map((v, i) => (i === 0 ? 1810 - v - a[2] : v)) : a));
  s += crowd(
    [
      [812, 766, 0.62, 1],
      [852, 758, 0.5, 0],
      [960, 760, 0.54, 2],
      [1002, 770, 0.66, 1],
      [930, 750, 0.42, 0],
    ],
    '#8a3a6a',
  );
  s += stall(706, 742, 104, 190, ['#b04a9a', '#ffe0c0'], '') + stall(1000, 742, 104, 190, ['#4a6ac0', '#ffe0c0'], '');
  s += stall(540, 800, 190, 340, ['#2f8a8a', '#fff0d8'], 'わたぐも') + stall(1090, 800, 190, 340, ['#e0503c', '#fff0d8'], 'りんご星');
  s +=
    ground(
      [
        [-20, 770],
        [500, 756],
        [905, 748],
        [1300, 756],
        [2120, 770],
      ],
      lin(['#e8925e', '#a04a6a', '#5a2a6a']),
      { h: 0 },
    ) +
    each(9, i => fill(`M${905 + (i - 4) * 40} 760L${905 + (i - 4) * 330 - 30} 1210L${905 + (i - 4) * 330 + 60} 1210Z`, '#ffd08a', 0.13));
  s += crowd(
    [
      [600, 900, 1.15, 2],
      [668, 890, 1.05, 1],
      [1212, 896, 1.1, 0],
    ],
    '#5a2460',
  );
  const pan =
    cut(box(1436, 694, 190, 28, 12), '#3a2040', { h: 4 }) +
    each(6, i => candy(1458 + i * 29, 692, 15, '#ffc02d')) +
    line('M1470 660Q1460 640 1472 622M1530 656Q1520 636 1532 616M1590 660Q1580 640 1592 622', '#ffffff', 5, 0.4);
  s += stall(-60, 1010, 500, 700, ['#d8342f', '#fff0d8'], '星くず飴', {
    inside: each(
      10,
      i => line(`M${40 + i * 36} 560L${40 + i * 36} 700`, '#ffe9c0', 5) + candy(40 + i * 36, 560 + (i % 2) * 34, 26, sugar[i % 5]),
    ),
  });
  s += stall(1380, 1010, 540, 700, ['#6a3ab8', '#ffe9b0'], '焼きたて星', {
    inside: cat(1720, 772, 1.12, '#fff2e0', {
      over: fill('M-43 -112C-20 -120 20 -120 43 -112L43 -100C20 -108 -20 -108 -43 -100Z', '#4a6ae0') + fill(star(0, -110, 8), '#ffffff'),
    }),
    goods: pan,
  });
  s +=
    bulbs([-20, 200], [700, 330], 40, 12, ['#ffd98a', '#ff9ab0', '#9ae0ff']) +
    bulbs([1130, 330], [2120, 150], 50, 14, ['#ffd98a', '#9ae0ff', '#ff9ab0']);
  s += lantern(470, 420, 50, '#ff6a4a', '祭') + lantern(1330, 470, 46, '#ff8a4a', '星') + lantern(1960, 330, 60, '#ff6a8a', '夜');
  // The moon, on a string like everything here.
  s +=
    line('M1300 330L1300 120', '#fff2d0', 3) +
    glow(1300, 330, 150, '#ffe9a0', 0.7) +
    put(
      cut('M20 -56C-70 -70 -70 70 20 56C-22 34 -22 -34 20 -56Z', lin(['#fffbe0', '#ffd37a']), { h: 4 }) +
        line('M-20 54L-20 92M-30 92L-10 92', '#ff719c', 5),
      1300,
      330,
      1,
      14,
    );
  const happi =
    side(g => fill(half('M-120 290L-20 290L-20 330L-120 330Z', g), '#ffffff', 0.9)) +
    fill(star(-70, 190, 20) + star(74, 196, 20) + star(-104, 240, 14) + star(106, 250, 14), '#fff2c0', 0.95);
  const sleeve = { c: '#ffb41f', upTo: 0.66, w: [70, 82, 96], cuff: '#d8342f', cuffLong: 14 };
  s += rimmed(['#fff0c0', 0, -3], () =>
    figure('kohaku', {
      at: [905, 440],
      roll: -7,
      lean: 7,
      neck: [4, 0],
      head: { yaw: 0.3, pitch: 0.15, mouth: 'laugh', eyes: 'open', brows: 'up', gaze: [0.25, 0], back: '' },
      under:
        mane(
          'kohaku',
          [
            [-20, -60],
            [-90, 60],
            [-130, 190],
            [-230, 270],
            [-350, 250],
          ],
          [130, 130, 120, 120, 100],
          6,
        ) +
        mane(
          'kohaku',
          [
            [20, -60],
            [90, 60],
            [120, 200],
            [220, 300],
            [340, 300],
          ],
          [130, 130, 120, 120, 100],
          6,
        ),
      wear: ['kimono', { c: '#ffb41f', collar: '#d8342f', under: '#ffffff', sash: '#d8342f', cord: '#fff2d0', pattern: happi }],
      left: { to: [-272, -14], hand: 'grip', turn: 6, sleeve, holds: put(cone(), 8, -40) },
      right: { to: [286, 236], inward: 1, hand: 'grip', turn: -20, size: 1.1, sleeve, holds: put(pop(), -4, 30) },
    }),
  );
  return (
    s +
    scatter(
      26,
      [250, 150, 1600, 900],
      [
        [905, 430, 230, 260],
        [1290, 760, 150, 150],
      ],
      (x, y, i) => (i % 3 ? fill(spark(x, y, 8 + (i % 5) * 4), '#fff2c8', 0.9) : candy(x, y, 12 + (i % 4) * 4, sugar[i % 6])),
      9,
    )
  );
};
