// She reads to whoever stays when the library is closed. The book stands up, and her hand's shadow plays along.
// prettier-ignore
const { glow, books, scatter, figure, star, spark, fill, line, cut, put, lin, oval, box, each, half, side, rimmed } = require('../kit.js');
exports.title = '閉館後の朗読会';
exports.shade = '#12041f';
const popup = () =>
  glow(0, -120, 300, '#ffd88a', 0.95) +
  cut(
    'M-96 -40L-96 -110L-80 -110L-80 -126L-64 -126L-64 -110L-50 -110L-50 -170L-34 -206L-18 -170L-18 -120L18 -120L18 -190L38 -236L58 -190L58 -110L74 -110L74 -128L96 -128L96 -40Z',
    lin(['#fff6da', '#ffc27a']),
    {
      h: 5,
      inside:
        fill(box(-40, -152, 12, 22, 6) + box(32, -170, 13, 26, 6) + box(-82, -86, 11, 20, 5) + box(70, -90, 11, 20, 5), '#a84a6a') +
        fill('M-16 -40L-16 -72C-16 -92 16 -92 16 -72L16 -40Z', '#a84a6a'),
    },
  ) +
  line('M-34 -206L-34 -232M38 -236L38 -262', '#fff6da', 3) +
  fill('M-34 -232L-12 -224L-34 -216ZM38 -262L62 -253L38 -244Z', '#ff719c') +
  cut('M-130 -30C-112 -60 -90 -40 -70 -62C-50 -44 -20 -66 0 -44C20 -66 50 -44 70 -62C90 -40 112 -60 130 -30L120 10L-120 10Z', '#8ad0c0', {
    h: 4,
  }) +
  cut('M-112 -12L0 10L112 -12L112 96L0 122L-112 96Z', lin(['#7a2a4a', '#b84a6a', '#6a1c40'], 0), { h: 8 }) +
  fill('M-108 -18L0 4L108 -18L110 -10L0 14L-110 -10Z', '#fff2dc') +
  line('M-96 8L-16 24L-16 100L-96 84ZM96 8L16 24L16 100L96 84Z', '#ffd98a', 3) +
  fill(star(58, 56, 18) + star(-58, 56, 18), '#ffd98a') +
  line('M0 12L0 120', '#4a1030', 5);
exports.draw = () => {
  let s = `<rect width="2100" height="1200" fill="${lin(['#1c0c3a', '#3a1c62', '#24103f'])}"/>`;
  const tones = ['#8a3a6a', '#5a4aa8', '#a8683a', '#3a7a80', '#7a3a9a', '#b8904a', '#4a3a8a'];
  const shelf = (x, w, y0, n, h, a) =>
    cut(box(x, y0 - 40, w, n * h + 90), lin(['#4a2440', '#2c1430']), { h: 12 }) +
    each(
      n,
      i =>
        fill(box(x + 16, y0 + i * h, w - 32, h - 14), '#190a28') +
        books(x + 20, y0 + (i + 1) * h - 14, w - 40, h - 22, tones, 3 + i * 7 + a) +
        fill(box(x + 10, y0 + (i + 1) * h - 14, w - 20, 14), lin(['#8a5240', '#5a2c34'])),
    );
  s += shelf(-40, 430, 60, 6, 176, 1) + shelf(1500, 640, 60, 6, 176, 9);
  // The round window with the moon between the shelves.
  s +=
    cut(box(380, -20, 1130, 1240), lin(['#3a1f60', '#54307a', '#341a52']), { h: 0 }) +
    glow(905, 400, 520, '#ffe0b0', 0.55) +
    cut(oval(905, 400, 322), '#7a5230', { h: 12 }) +
    fill(oval(905, 400, 296), lin(['#4a5ac8', '#a08ae8', '#ffc8c0'])) +
    fill(oval(905, 400, 190), '#fff0d8', 0.8) +
    line('M905 104L905 696M609 400L1201 400M696 191L1114 609M696 609L1114 191', '#7a5230', 11) +
    line(oval(905, 400, 150), '#7a5230', 9);
  // Her hand's shadow is a dragon.
  s += put(
    fill(
      'M-20 270C-70 190 -56 110 -12 70C-34 60 -42 40 -38 20L-84 -18C-50 -18 -24 -22 0 -32L-8 -72C20 -60 36 -48 44 -38C84 -38 116 -24 140 -4L150 14C126 20 104 20 86 18L94 32L76 22L80 38L62 26C88 46 110 50 128 48C104 68 74 70 52 60C40 96 50 140 84 190C104 220 114 300 114 700L-60 700C-50 500 -10 340 -20 270ZM42 -8C52 -18 66 -16 70 -6C60 0 50 0 42 -8Z',
      '#150726',
      0.66,
    ),
    1310,
    268,
    1.12,
    0,
  );
  s +=
    cut('M1566 1200L1606 130L1630 130L1590 1200ZM1756 1200L1716 130L1692 130L1732 1200Z', '#a8683a', { h: 8 }) +
    each(7, i => cut(box(1584, 210 + i * 130, 156, 17, 5), '#c98a4a', { h: 4 }));
  const shawl = () =>
    side(g =>
      cut(
        half('M-30 -22C-80 0 -124 6 -150 44C-166 80 -168 120 -160 160C-120 176 -60 150 -4 96L4 62Z', g),
        lin(['#ffb46a', '#d8603e', '#8a2a4a'], 100),
        {
          h: 7,
          inside: each(4, i =>
            line(half(`M-190 ${90 + i * 40}C-120 ${80 + i * 36} -60 ${50 + i * 28} 0 ${10 + i * 24}`, g), '#ffe0a0', 4, 0.55),
          ),
        },
      ),
    ) +
    cut(oval(0, 78, 22, 25), lin(['#fff0b0', '#e0a03a']), { h: 3 }) +
    fill(oval(0, 78, 14, 17), '#a553eb') +
    fill(oval(-4, 72, 4, 5), '#ffffff');
  const sleeve = { c: '#5a2fa8', cuff: '#ffd98a', cuffLong: 10, w: [70, 62, 56] };
  s += rimmed(['#ffd08a', -2, 3], () =>
    figure('yukari', {
      at: [905, 440],
      roll: 5,
      head: { yaw: -0.22, pitch: -0.2, mouth: 'talk', eyes: 'open', gaze: [-0.2, 0.2], brows: 'up', light: ['#ffc06a', -10, 110, 0.75] },
      wear: ['jacket', { c: '#5a2fa8', shirt: '#fff2e6', lapel: '#3a1a7a', buttons: '#ffd98a', tie: '#ffb0a0' }],
      cape: shawl,
      right: { to: [282, 40], hand: 'uhuu out', turn: 12, sleeve },
      left: {
        to: [-142, 398],
        elbow: [-222, 318],
        hand: 'hhhh none',
        turn: -50,
        flip: 1,
        sleeve,
        handLast: 1,
        upright: 1,
        carries: put(popup(), 126, -50, 0.9, 5),
      },
    }),
  );
  // The audience, seen from behind.
  const dark = '#1d0b36',
    back = (x, y, k, ears) =>
      rimmed(['#ffb46a', 0, -4], () =>
        put(cut('M-90 200C-96 90 -66 44 -34 30L34 30C66 44 96 90 90 200Z', dark, { h: 6 }) + cut(ears, dark, { h: 3 }), x, y, k),
      );
  const head = 'C-62 -20 -50 -56 0 -56C50 -56 62 -20 50 14C40 40 -40 40 -50 14';
  s += glow(905, 1090, 620, '#ffb05a', 0.5, 150);
  s +=
    back(
      470,
      960,
      1.1,
      `M-50 14C-60 -10 -56 -34 -44 -46L-52 -146C-44 -164 -20 -150 -16 -58L16 -58C20 -150 44 -164 52 -146L44 -46C56 -34 60 -10 50 14C40 40 -40 40 -50 14Z`,
    ) +
    back(640, 1090, 0.95, `M-50 14C-58 -6 -56 -24 -50 -36L-56 -92L-20 -58L20 -58L56 -92L50 -36C56 -24 58 -6 50 14C40 40 -40 40 -50 14Z`) +
    back(1130, 1016, 0.9, `M-50 14${head}ZM-64 -44L64 -44L40 -54L34 -116L-34 -116L-40 -54Z`) +
    back(
      1330,
      966,
      1.12,
      `M-52 20C-66 -20 -60 -60 0 -62C60 -60 66 -20 52 20C40 40 -40 40 -52 20ZM-8 -60L-4 -104L4 -104L8 -60ZM0 -100C40 -130 50 -110 70 -124C56 -90 30 -80 0 -84Z`,
    ) +
    back(300, 1040, 1, `M-50 14${head}ZM-46 -34L-34 -84L-14 -54L0 -92L14 -54L34 -84L46 -34Z`) +
    back(
      1540,
      1040,
      1,
      `M-46 10C-66 -30 -40 -64 0 -64C40 -64 66 -30 46 10C40 40 -40 40 -46 10ZM-50 -40L-64 -76L-20 -60ZM50 -40L64 -76L20 -60Z`,
    );
  return (
    s +
    scatter(
      36,
      [300, 170, 1460, 760],
      [[905, 440, 220, 250]],
      (x, y, i) => fill(i % 3 ? oval(x, y, 2 + (i % 4)) : spark(x, y, 9 + (i % 5) * 3), '#ffe2a0', 0.8),
      12,
    )
  );
};
