// A hundred faces have a break, and so has hers. One sips tea, one snores, one has put cucumber on its eyes.
// prettier-ignore
const { sleeve: arm, hand, bare, cloth, lin, glow, each, scatter, figure, fill, line, cut, put, leaf, petal, oval, box, star, mix, half, rimmed, r, rs, text, tamoto, who, leg } = require('../kit.js');
exports.title = '百の顔の休憩時間';
exports.shade = '#24083a';
const faces = {
  sleeps: c =>
    cut(oval(0, 0, 58, 68), c, { h: 7 }) +
    line('M-32 -6Q-20 4 -8 -6M8 -6Q20 4 32 -6', '#2a1433', 5) +
    fill(oval(0, 30, 8, 10), '#7a2040') +
    fill(oval(-36, 16, 11, 7) + oval(36, 16, 11, 7), '#ff7a8a', 0.6) +
    text('z', 66, -50, 40, '#ffffff') +
    text('z', 92, -86, 54, '#ffffff'),
  fox: c =>
    cut('M-62 -76L-30 -54C-12 -62 12 -62 30 -54L62 -76C74 -10 48 50 0 72C-48 50 -74 -10 -62 -76Z', c, { h: 7 }) +
    fill('M-54 -62L-36 -48L-50 -26ZM54 -62L36 -48L50 -26Z', '#e03a5a') +
    line('M-38 -6C-30 4 -16 4 -10 -4M38 -6C30 4 16 4 10 -4', '#2a1433', 5) +
    fill(oval(0, 40, 7, 5), '#2a1433') +
    line('M12 50L46 66', '#ffffff', 6) +
    put(cut('M-24 -24L24 -24L18 20L-18 20Z', '#ffe08a', { h: 3 }) + line('M22 -16C40 -16 38 8 18 6', '#ffe08a', 6), 66, 92, 0.9),
  spa: c =>
    cut(oval(0, 0, 60, 66), c, { h: 7 }) +
    [-22, 22]
      .map(
        x =>
          fill(oval(x, -8, 19), '#5ab84a') +
          fill(oval(x, -8, 15), '#d8f4b0') +
          fill(oval(x - 4, -12, 2.5) + oval(x + 5, -10, 2.5) + oval(x, -1, 2.5), '#8ad06a'),
      )
      .join('') +
    line('M-16 26Q0 38 16 26', '#2a1433', 5),
  robot: c =>
    cut(box(-56, -58, 112, 118, 20), c, { h: 7 }) +
    fill(box(-40, -26, 80, 28, 10), '#1a1440') +
    line('M-30 -12L-14 -12M14 -12L30 -12', '#33ffcc', 5) +
    fill(box(-24, 24, 48, 12, 5), '#1a1440') +
    line('M0 -58L0 -84', c, 7) +
    fill(oval(0, -88, 9), '#ff6991'),
  moon: c =>
    cut('M34 -78C-70 -88 -86 60 20 78C-10 40 -14 -30 34 -78Z', c, { h: 7 }) +
    line('M-34 -10Q-24 0 -14 -10', '#7a4a1c', 5) +
    line('M-24 28Q-14 34 -6 26', '#7a4a1c', 5),
  yawns: c =>
    cut(oval(0, 0, 58, 70), c, { h: 7 }) +
    line('M-34 -18L-12 -10M34 -18L12 -10', '#2a1433', 5) +
    fill(oval(0, 28, 17, 22), '#7a2040') +
    fill(oval(0, 40, 11, 8), '#ff8797') +
    fill('M38 -2C44 8 44 14 38 16C32 14 32 8 38 -2Z', '#7ad0f0'),
  ogre: c =>
    cut('M-50 -60L-36 -104L-18 -66C-6 -70 6 -70 18 -66L36 -104L50 -60C72 -10 54 64 0 72C-54 64 -72 -10 -50 -60Z', c, { h: 7 }) +
    line('M-36 -10Q-24 -2 -12 -10M12 -10Q24 -2 36 -10', '#2a1433', 6) +
    line('M-24 28Q0 20 24 28', '#2a1433', 5) +
    fill('M-20 26L-14 12L-8 25ZM20 26L14 12L8 25Z', '#ffffff') +
    fill(box(-46, -48, 92, 16, 6), '#ffffff', 0.9),
};
exports.draw = () => {
  let s =
    `<rect width="2100" height="1200" fill="${lin(['#5a2a80', ['#8a4aa8', 1, 0.6], '#6a3488'])}"/>` +
    each(26, i => fill(box(i * 84, -10, 40, 860), '#ffffff', 0.05));
  // The mirror with its lamps.
  s +=
    glow(905, 400, 600, '#ffe6c8', 0.7) +
    cut(oval(905, 404, 342), lin(['#ffe08a', '#c8863a'], 60), { h: 14 }) +
    cut(oval(905, 404, 300), lin(['#fff4fa', ['#f4d8fa', 1, 0.6], '#d8b0ec'], 50), { h: 0 }) +
    fill('M700 240L790 160L1000 640L900 690ZM840 130L880 118L1100 580L1060 620Z', '#ffffff', 0.4) +
    each(16, i => {
      const a = (i * Math.PI) / 8,
        x = 905 + Math.cos(a) * 322,
        y = 404 + Math.sin(a) * 322;
      return glow(x, y, 62, '#fff0c0', 0.9) + fill(oval(x, y, 15), '#fffdf0');
    });
  const hang = (x, y, k, a, g) =>
    line(`M${x} ${y - 110 * k}L${x} ${y - 60 * k}`, '#3a1458', 4) + put(g, x, y, k, a) + fill(oval(x, y - 112 * k, 6), '#ffe08a');
  s +=
    hang(330, 250, 1.02, -5, faces.fox('#fffaf0')) +
    hang(490, 420, 0.86, 6, faces.spa('#ffc8d8')) +
    hang(320, 520, 0.95, 4, faces.ogre('#f0605a')) +
    hang(1330, 260, 0.95, 5, faces.sleeps('#ffe2b8')) +
    hang(1500, 300, 0.92, -6, faces.yawns('#bfe8d8')) +
    hang(1680, 290, 0.95, 4, faces.robot('#a8c0f0')) +
    hang(1310, 470, 0.8, -4, faces.moon('#ffd86a')) +
    hang(1700, 540, 0.9, 3, faces.spa('#c8e0ff')) +
    hang(1850, 420, 0.9, -4, faces.sleeps('#f4b8f0')) +
    hang(140, 360, 0.9, 4, faces.yawns('#ffd0a0')) +
    hang(2000, 240, 0.9, 5, faces.fox('#ffe0f0'));
  // Wisteria.
  rs(14);
  const wisteria = (x, n, l) =>
    line(`M${x} -10C${x + 12} ${l * 0.4} ${x - 8} ${l * 0.7} ${x} ${l}`, '#4a8a5a', 5) +
    each(n, i => {
      const t = i / n,
        w = 44 * Math.sin(Math.PI * (0.25 + t * 0.75)) + 4;
      return [-1, 0, 1]
        .map(m =>
          fill(
            oval(x + m * w * 0.62 + r(-5, 5), 16 + t * l, 14 - t * 6, 12 - t * 5),
            ['#e8a8ff', '#c87af0', '#ffffff', '#b060e0'][(i + m + 4) % 4],
          ),
        )
        .join('');
    });
  s +=
    each(15, i => leaf(i * 150 - 10, -20, 110, 22, 150 + (i % 3) * 30, i % 2 ? '#5aa86a' : '#3f8a5a', 4)) +
    [
      [60, 12, 210],
      [210, 15, 270],
      [420, 10, 170],
      [600, 8, 120],
      [1210, 8, 130],
      [1420, 10, 160],
      [1580, 8, 120],
      [1770, 14, 250],
      [1930, 11, 180],
      [2060, 15, 270],
    ]
      .map(a => wisteria(...a))
      .join('');
  s +=
    fill(box(-10, 900, 2120, 320), lin(['#7a3a70', '#3a1848'])) +
    cut(oval(1000, 1130, 960, 120), '#d8a0e8', { h: 8 }) +
    line(oval(1000, 1130, 900, 102), '#ffffff', 5, 0.5);
  // The couch.
  s +=
    cut(
      'M330 1090C300 900 330 700 430 650C520 620 580 690 590 780C900 800 1300 800 1560 836C1680 850 1740 900 1740 980L1730 1090Z',
      lin(['#e0508a', '#8a1f5c']),
      { h: 14 },
    ) +
    line(
      'M352 1060C330 900 356 730 440 690C510 660 548 730 560 820C900 836 1300 840 1550 872C1650 886 1700 920 1704 980',
      '#ff9ac0',
      6,
      0.7,
    ) +
    each(9, i => fill(oval(660 + i * 108, 862 + i * 3, 8), '#ffe08a')) +
    fill('M360 1090L400 1090L388 1150L370 1150ZM1670 1090L1710 1090L1700 1150L1682 1150Z', '#ffd27a');
  const lilac = '#c86ae8',
    pattern = each(12, i => {
      const x = -100 + ((i * 59) % 210),
        y = 40 + i * 40;
      return [0, 1, 2, 3].map(j => fill(oval(x + (j % 2 ? 7 : -5), y + j * 11, 9 - j * 1.7), i % 2 ? '#ffffff' : '#ffe0a8', 0.95)).join('');
    }),
    sleeve = {
      c: lilac,
      w: [76, 84, 88],
      upTo: 0.76,
      under: tamoto(lilac, 110, fill(oval(0, 0, 14) + oval(14, 14, 11) + oval(2, 26, 9), '#ffffff', 0.9)),
    };
  const k = who('fuji');
  // The robe falls along the couch; her feet look out of it.
  const robe =
    put(leg(k, [300, 330], [430, 330], [556, 356], { w: [60, 50, 36], shoe: ['foot'], turn: 8 }), 905, 440, 1.26) +
    put(leg(k, [300, 370], [440, 372], [572, 392], { w: [60, 50, 36], shoe: ['foot'], turn: 12 }), 905, 440, 1.26) +
    cut(
      'M1136 858C1190 790 1290 756 1380 792C1450 822 1530 836 1575 858C1600 900 1600 950 1574 968C1592 1030 1560 1080 1480 1100C1280 1130 980 1126 890 1086C850 1030 876 962 936 934C1000 962 1100 930 1136 858Z',
      lin([mix(lilac, '#ffffff', 0.15), [lilac, 1, 0.5], '#7a34a8'], 60),
      {
        h: 12,
        inside:
          [
            [1120, 880, 1300, 850, 1580, 900],
            [1080, 930, 1260, 960, 1560, 990],
            [1000, 960, 1160, 1060, 1480, 1080],
          ]
            .map(([a, b, c, d, e, g]) =>
              fill(`M${a} ${b}Q${c} ${d} ${e} ${g}L${e} ${g + 34}Q${c - 30} ${d + 30} ${a} ${b}Z`, '#5a1c88', 0.4),
            )
            .join('') +
          each(13, i => {
            const x = 960 + ((i * 131) % 560),
              y = 880 + ((i * 53) % 150);
            return [0, 1, 2, 3, 4]
              .map(j => fill(oval(x + (j % 2 ? 10 : -7), y + j * 15, 13 - j * 2), i % 2 ? '#ffffff' : '#ffe0a8', 0.9))
              .join('');
          }),
      },
    ) +
    line('M1575 858C1600 900 1600 950 1574 968', '#ffe0a8', 9);
  const own = put(
    cut('M-70 -20C-74 -84 -40 -104 0 -104C40 -104 74 -84 70 -20C68 40 40 84 0 96C-40 84 -68 40 -70 -20Z', lin(['#ffffff', '#f0dcfa']), {
      h: 7,
    }) +
      fill('M-46 -24C-36 -42 -14 -40 -8 -24C-18 -14 -36 -14 -46 -24ZM46 -24C36 -42 14 -40 8 -24C18 -14 36 -14 46 -24Z', '#3a1458') +
      line('M-22 38C-10 50 10 50 22 38', '#d83a6a', 7) +
      fill(oval(-40, 14, 11, 8) + oval(40, 14, 11, 8), '#ff9ab8') +
      fill(star(0, -70, 18), '#ffd65c') +
      line('M-68 -10C-96 20 -90 60 -104 96M68 -10C96 20 90 60 104 96', '#e03a7a', 6),
    0,
    0,
    0.94,
  );
  s += rimmed(['#fff0d0', 0, -4], () =>
    figure('fuji', {
      at: [905, 440],
      k: 1.26,
      roll: -12,
      lean: -26,
      neck: [8, -6],
      hem: 330,
      head: { yaw: 0.2, pitch: -0.05, mouth: 'smirk', eyes: 'half', gaze: [0.1, 0], brows: 'up' },
      wear: ['kimono', { c: lilac, collar: '#ffe9c8', under: '#ff8ab0', pattern, sash: '#5a2a9a', cord: '#ffe08a' }],
      left: { to: [-142, 96], elbow: [-228, 226], hand: 'cccc in', turn: -16, sleeve },
    }),
  );
  s += robe;
  s += rimmed(['#fff0d0', 0, -4], () =>
    put(
      tamoto(
        lilac,
        100,
        fill(oval(0, 0, 14) + oval(14, 14, 11) + oval(2, 26, 9), '#ffffff', 0.9),
      )({ E: [226, 262], at: t => (t < 0.6 ? [226, 262] : [300, 214]) }) +
        arm(
          [300, 214],
          [318, 202],
          [338, 186],
          { fill: k.skin, shade: k.skinShade, line: k.skinLine },
          { w: [44, 40, 34], plain: 1, cap: 0 },
        ) +
        arm([150, 176], [226, 262], [308, 208], cloth(lilac), { w: [76, 84, 84], cap: 0 }) +
        put(put(own, 30, -168, 1, -46) + hand(bare(k), 'hold'), 336, 188, 1.05, 40),
      905,
      440,
      1.26,
    ),
  );
  // Tea for the one who works.
  s += put(
    cut(oval(0, 0, 120, 22), '#ffe0a8', { h: 6 }) +
      fill(box(-8, 10, 16, 150), '#c8863a') +
      cut('M-70 -60L-10 -60C-10 -24 -20 -8 -40 -8C-60 -8 -70 -24 -70 -60Z', '#ffffff', { h: 4 }) +
      line('M-14 -50C8 -50 6 -20 -18 -22', '#ffffff', 7) +
      line('M-52 -76C-60 -92 -40 -100 -48 -116M-30 -76C-38 -92 -18 -100 -26 -116', '#ffffff', 5, 0.6) +
      cut('M20 -10L90 -10L60 -58Z', '#ffe9c0', { h: 4 }) +
      fill('M28 -18L82 -18L76 -28L34 -28Z', '#7ac85a') +
      fill('M36 -32L74 -32L68 -40L42 -40Z', '#ff7a6a'),
    452,
    1000,
    1.05,
  );
  return (
    s +
    scatter(
      34,
      [260, 160, 1560, 860],
      [[905, 430, 250, 260]],
      (x, y, i) => petal(x, y, 8 + (i % 4) * 2, i * 61, ['#e8a8ff', '#ffffff', '#c87af0'][i % 3]),
      131,
    )
  );
};
