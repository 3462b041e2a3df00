// Nobody has stepped on this ice before. She writes her figures on it; the fox takes notes.
// prettier-ignore
const { sky, figure, leg, who, glow, cut, fill, line, lin, box, oval, each, put, rimmed, ground, scatter, spark, fir, snowflake, bend, warp } = require('../kit.js');
exports.title = '凍る湖のリハーサル';
exports.shade = '#14285a';
const boot = m =>
  put(
    cut('M-26 -70L24 -70C22 -30 26 -8 48 0C64 6 70 16 70 28L-26 28Z', lin(['#ffffff', '#b8ccf0']), { h: 4 }) +
      line('M-10 -56L16 -56M-8 -40L18 -40M-6 -24L24 -24', '#3f60be', 5) +
      line('M-36 46L84 46Q92 46 92 36M-10 30L-10 46M50 30L50 46', '#8a9ac8', 7),
    0,
    0,
    1,
    0,
    m,
  );
exports.draw = () => {
  let s =
    sky(['#8ab8f4', ['#c8e0ff', 1, 0.4], '#fff0e8']) + cut(oval(905, 440, 300), '#fffdf4', { h: 5 }) + glow(905, 440, 620, '#ffffff', 0.9);
  s +=
    cut(
      'M-20 640L240 380L420 560L640 330L860 600L1130 400L1330 590L1600 300L1860 560L2120 420L2120 800L-20 800Z',
      lin(['#a8bce8', '#d0dcf8']),
      {
        h: 6,
      },
    ) + fill('M240 380L300 440L246 470L190 430ZM640 330L710 414L640 440L580 400ZM1600 300L1690 390L1600 430L1530 370Z', '#ffffff');
  s += each(15, i => fir(30 + i * 146, 770 + (i % 3) * 10, 190 + ((i * 71) % 110), '#4a78a8', '#ffffff'));
  s += cut('M-20 770C400 750 1400 750 2120 770L2120 1210L-20 1210Z', lin(['#e0f2ff', ['#a8d0f4', 1, 0.4], '#6a9ad8']), { h: 8 });
  // What the skates have written, and the lake's reflection.
  s +=
    fill('M640 800L1170 800L1240 1160L570 1160Z', '#ffffff', 0.35) +
    put(
      line(
        'M500 960C620 880 820 900 905 960C1000 1024 1200 1040 1310 960C1400 890 1200 850 1080 890C960 930 860 1010 700 1030C540 1040 420 1010 500 960',
        '#ffffff',
        12,
      ) +
      line(
        'M500 966C620 886 820 906 905 966C1000 1030 1200 1046 1310 966C1400 896 1200 856 1080 896C960 936 860 1016 700 1036C540 1046 420 1016 500 966',
        '#5a8ac8',
        3,
        0.6,
      ),
      0,
      64,
    ) +
    line('M180 880l70 -16l40 20M1500 1010l80 -20l60 26l50 -14M1560 850l60 12', '#ffffff', 6, 0.8);
  const k = who('aoi'),
    wrap = { c: '#ffffff', cuff: '#8ab8ff', cuffLong: 16, w: [62, 56, 46] };
  const flat = d => warp(d, ([x, y]) => [x * 0.86, 350 + (y - 350) * 0.6]);
  const skirt =
    cut(
      flat(
        'M-84 350C-150 420 -290 440 -380 520C-330 560 -260 560 -210 530C-160 580 -70 590 -20 550C40 590 130 580 180 530C240 560 320 540 370 480C270 440 160 410 88 350Z',
      ),
      lin(['#5a88e8', '#2a4aa8']),
      {
        h: 8,
        inside: each(10, i =>
          fill(`M${-70 + i * 16} 346L${-400 + i * 92} 620L${-350 + i * 92} 620L${-62 + i * 16} 346Z`, i % 2 ? '#c8e0ff' : '#1f3a8a', 0.35),
        ),
      },
    ) +
    line(
      flat('M-380 520C-330 560 -260 560 -210 530C-160 580 -70 590 -20 550C40 590 130 580 180 530C240 560 320 540 370 480'),
      '#ffffff',
      8,
    );
  s += rimmed(['#ffffff', 0, -4], () =>
    figure('aoi', {
      at: [905, 420],
      k: 0.82,
      roll: -10,
      lean: 9,
      bend: -0.15,
      head: { yaw: -0.3, pitch: 0.1, mouth: 'smile', eyes: 'calm', brows: 'up' },
      hem: 320,
      under:
        leg(k, [10, 440], [190, 520], [350, 424], { w: [80, 62, 40] }) +
        put(boot(0), 366, 414, 1, -118) +
        leg(k, [-30, 440], [-84, 576], [-26, 690], { w: [84, 64, 42] }) +
        put(boot(0), -20, 726, 0.96, 2) +
        skirt,
      wear: [
        'dress',
        { c: '#3f60be', trim: '#ffffff', pattern: each(12, i => fill(spark(-90 + ((i * 59) % 190), 110 + i * 17, 13), '#ffffff', 0.95)) },
      ],
      left: { to: [-330, 40], elbow: [-210, 150], hand: 'uuuu rest', turn: 0, sleeve: wrap },
      right: { to: [250, -90], elbow: [236, 70], hand: 'uuuu rest', turn: -4, flip: 1, sleeve: wrap },
    }),
  );
  // A fox, seated at the edge, with a pencil.
  s += ground(
    [
      [-20, 1090],
      [500, 1076],
      [1200, 1100],
      [2120, 1050],
    ],
    '#ffffff',
    { h: 7 },
  );
  s += put(
    cut('M40 0C110 10 140 -50 100 -110C96 -60 60 -50 30 -40Z', lin(['#ffffff', ['#f08a4a', 1, 0.35], '#f08a4a']), { h: 4 }) +
      cut('M-44 0C-52 -60 -30 -96 0 -96C30 -96 52 -60 44 0Z', '#f08a4a', { h: 4, inside: fill(oval(0, -26, 21, 40), '#ffffff') }) +
      cut('M-50 -110L-52 -176L-18 -146L18 -146L52 -176L50 -110C40 -80 14 -66 0 -62C-14 -66 -40 -80 -50 -110Z', '#f08a4a', {
        h: 4,
        inside: fill('M-54 -110C-30 -110 -14 -90 0 -62C14 -90 30 -110 54 -110L40 -50L-40 -50Z', '#ffffff'),
      }) +
      fill(oval(-18, -112, 5, 6) + oval(18, -112, 5, 6) + oval(0, -72, 7, 5), '#2a1433') +
      cut(box(-34, -52, 60, 46, 4), '#fffdf4', { h: 3 }) +
      line('M-24 -36C-14 -46 -8 -26 0 -36C8 -46 12 -28 16 -36', '#3f60be', 4) +
      line('M22 -30L56 -66', '#ffb02e', 8),
    1440,
    1048,
    1.25,
  );
  return (
    s +
    scatter(
      50,
      [60, 80, 1980, 900],
      [
        [905, 440, 260, 260],
        [905, 800, 360, 250],
      ],
      (x, y, i) => (i % 5 ? fill(oval(x, y, 4 + (i % 4) * 2), '#ffffff', 0.95) : snowflake(x, y, 18 + (i % 3) * 8, '#ffffff')),
    )
  );
};
