// Two minutes to five. One window in the town is awake already, and the cat keeps the faders warm.
// prettier-ignore
const { lin, glow, each, figure, fill, line, cut, put, cat, sheet, rules, oval, box, star, spark, mix, half, side, P, rimmed, f, r, rs, text, mane } = require('../kit.js');
exports.title = '夜明け前の放送室';
exports.shade = '#080a2c';
exports.draw = () => {
  let s = `<rect width="2100" height="1200" fill="${lin(['#232458', '#35306e'])}"/>`;
  // The window and the town before dawn.
  s += fill(box(330, 110, 1190, 680), lin(['#14235e', ['#2f4f9c', 1, 0.4], ['#e88a9a', 1, 0.76], '#ffd08a']));
  rs(6);
  s +=
    each(
      70,
      () =>
        `<circle cx="${f(340 + r(1160))}" cy="${f(120 + r() * r() * 420)}" r="${f(r(0.8, 2.6))}" fill="#ffffff" opacity="${f(r(3, 9)) / 10}"/>`,
    ) +
    glow(905, 720, 620, '#ffe0a0', 0.85, 300) +
    fill(spark(1340, 220, 22), '#fff6d8');
  rs(17);
  let x = 330,
    town = '';
  while (x < 1500) {
    const w = r(50, 110),
      h = r(60, 170);
    town += fill(
      r() < 0.3
        ? P([
            [x, 800],
            [x, 790 - h],
            [x + w / 2, 760 - h],
            [x + w, 790 - h],
            [x + w, 800],
          ])
        : box(x, 790 - h, w, h + 10),
      mix('#3a3a86', '#6a4a96', r()),
    );
    x += w - 2;
  }
  s +=
    town +
    fill(box(1246, 664, 26, 30, 3), '#ffe9a0') +
    glow(1259, 679, 90, '#ffe08a', 0.9) +
    fill('M1250 694C1250 678 1268 678 1268 694Z', '#5a3a6a') +
    fill(oval(1259, 676, 4), '#5a3a6a');
  s += line('M330 788L1520 788', '#ffd9a8', 3, 0.6);
  const frame = '#15163f';
  s +=
    cut('M290 70L1560 70L1560 830L290 830ZM332 112L332 790L1518 790L1518 112Z', frame, { h: 10 }) +
    fill(box(600, 112, 14, 680) + box(1196, 112, 14, 680), frame) +
    fill('M360 130L560 130L400 480L360 480ZM640 130L700 130L520 560L470 560Z', '#ffffff', 0.07);
  // Walls of foam, the red sign, the clock, letters from listeners.
  const foam = (X, n) =>
    each(n * 9, i => {
      const a = X + (i % n) * 96,
        b = 40 + Math.floor(i / n) * 96;
      return (
        fill(
          P([
            [a, b],
            [a + 92, b],
            [a + 46, b + 46],
          ]),
          '#4a4488',
        ) +
        fill(
          P([
            [a, b + 92],
            [a + 92, b + 92],
            [a + 46, b + 46],
          ]),
          '#232052',
        ) +
        fill(
          P([
            [a, b],
            [a + 46, b + 46],
            [a, b + 92],
          ]),
          '#38336e',
        ) +
        fill(
          P([
            [a + 92, b],
            [a + 46, b + 46],
            [a + 92, b + 92],
          ]),
          '#2d295e',
        )
      );
    });
  s += foam(-2, 3) + foam(1576, 6);
  s +=
    glow(440, 236, 260, '#ff4a5a', 0.75) +
    cut(box(336, 192, 208, 88, 14), '#2a0c24', { h: 8 }) +
    cut(box(346, 202, 188, 68, 9), lin(['#ff7a6a', '#e8283c']), { h: 0 }) +
    text('ON AIR', 440, 249, 38, '#fff4e6', { space: 3 });
  s +=
    cut(oval(1680, 270, 84), '#fff6e0', { h: 8 }) +
    line(oval(1680, 270, 84), '#ffd05a', 10) +
    each(12, i => fill(oval(1680 + Math.sin(i * 0.5236) * 64, 270 - Math.cos(i * 0.5236) * 64, i % 3 ? 3.5 : 6), '#3a3470')) +
    line('M1680 270L1703 308', '#3a3470', 8) +
    line('M1680 270L1667 211', '#3a3470', 5) +
    line('M1680 270L1696 330', '#ff4a5a', 3) +
    fill(oval(1680, 270, 7), '#3a3470');
  s +=
    line('M1560 430C1700 500 1900 500 2110 430', '#d8c8a0', 4) +
    [
      [1620, 500, -6, '#fff6e0'],
      [1742, 522, 4, '#ffd8e4'],
      [1866, 516, -3, '#d8f0ff'],
      [1990, 494, 7, '#fff0b8'],
    ]
      .map(([a, b, t, c], i) =>
        sheet(
          a,
          b,
          104,
          84,
          t,
          c,
          rules(74, 50, 4, '#8a7ab0', 0.7) +
            (i % 2 ? fill('M20 22C10 10 28 2 30 14C34 2 50 12 38 24L30 32Z', '#ff5a7a') : fill(star(34, 24, 12), '#ffb02e')),
        ),
      )
      .join('');
  const knit = { c: '#f4dc6a', cuff: '#fff2b0', cuffLong: 22, w: [78, 72, 58] };
  const mug =
    glow(0, 0, 150, '#ffd08a', 0.5) +
    cut('M-58 -70L58 -70L52 66C30 80 -30 80 -52 66Z', lin(['#ff9a8a', '#e85a6a'], 10), { h: 6 }) +
    fill(oval(0, -70, 58, 13), '#7a3a2a') +
    fill(oval(0, -72, 46, 9), '#a8603e') +
    fill(star(0, -38, 17), '#fff6d8');
  s += rimmed(['#ffd9b0', 0, -3], () =>
    figure('hikari', {
      at: [905, 440],
      k: 1.38,
      roll: 7,
      lean: -3,
      neck: [-3, -6],
      head: { yaw: -0.5, pitch: -0.1, mouth: 'talk', eyes: 'open', gaze: [0.2, 0.05], back: '', light: ['#ffb08a', 20, 120, 0.5] },
      under: mane(
        'hikari',
        [
          [0, -60],
          [20, 100],
          [30, 260],
          [50, 420],
          [60, 560],
        ],
        [200, 220, 240, 250, 240],
        7,
      ),
      wear: [
        'knit',
        {
          c: '#f4dc6a',
          neck: '#fff2b0',
          inside: each(
            9,
            i =>
              line(`M${-120 + i * 30} 20C${-128 + i * 30} 140 ${-112 + i * 30} 260 ${-120 + i * 30} 660`, '#fff2b0', 7, 0.55) +
              line(`M${-112 + i * 30} 40l10 12l-10 12l10 12l-10 12l10 12l-10 12l10 12l-10 12l10 12`, '#d8b83a', 0, 0),
          ),
        },
      ],
      cape: () =>
        side(
          g =>
            cut(
              half('M-34 -22C-90 -6 -144 14 -168 60C-204 150 -216 270 -214 380C-170 400 -120 384 -92 352C-70 250 -70 150 -20 70Z', g),
              lin(['#8a9af0', '#5a5ac0']),
              {
                h: 7,
                inside:
                  each(9, i => line(half(`M-230 ${40 + i * 46}L-10 ${20 + i * 46}`, g), '#ffffff', 6, 0.4)) +
                  each(5, i => line(half(`M${-150 + i * 34} -30L${-220 + i * 40} 420`, g), '#ff9ab0', 6, 0.55)),
              },
            ) + line(half('M-20 70C-70 150 -70 250 -92 352', g), '#ffffff', 5, 0.7),
        ),
      left: {
        over: cut(box(-30, -12, 60, 40, 10), '#fff2b0', { h: 3 }),
        to: [-106, 306],
        elbow: [-180, 362],
        hand: 'hhhh rest',
        turn: 24,
        flip: 1,
        sleeve: knit,
        handLast: 1,
        upright: 1,
        holds: put(mug, 100, -26),
      },
      right: {
        over: cut(box(-30, -12, 60, 40, 10), '#fff2b0', { h: 3 }),
        to: [98, 306],
        elbow: [176, 362],
        hand: 'hhhh rest',
        turn: -24,
        flip: 0,
        sleeve: knit,
        handLast: 1,
      },
    }),
  );
  s += line('M862 690C840 650 880 630 858 590M912 690C890 650 930 630 908 594', '#ffffff', 6, 0.4);
  // Microphone and desk.
  s +=
    line('M330 1010L470 800L640 706', '#c8c4f0', 15) +
    line('M330 1010L470 800L640 706', '#6a62b0', 5) +
    fill(oval(470, 800, 17), '#ffd05a');
  s += put(
    cut(box(-52, -96, 104, 176, 50), lin(['#ffffff', ['#b8b4e8', 1, 0.5], '#6a62a8'], 0), { h: 8 }) +
      each(6, i => line(`M-46 ${-66 + i * 17}L46 ${-66 + i * 17}`, '#5a5298', 4, 0.6)) +
      fill(box(-54, 32, 108, 18), '#ffd05a') +
      line(oval(0, -8, 82, 96), '#3a3470', 8),
    668,
    668,
    0.84,
    24,
  );
  s +=
    cut('M180 1010L1700 1010L1860 1210L20 1210Z', lin(['#3a3480', '#1a1848']), { h: 14 }) +
    fill('M180 1010L1700 1010L1706 1022L172 1022Z', '#8a82e0') +
    each(22, i => {
      const x = 250 + i * 62,
        v = Math.abs(Math.sin(i * 2.3));
      return i > 16
        ? ''
        : fill(box(x, 1040, 10, 110, 5), '#0d0c2c') +
            cut(box(x - 15, 1050 + v * 66, 40, 20, 6), ['#33ffcc', '#ff6991', '#ffd05a', '#9ab0ff'][i % 4], { h: 3 });
    });
  s += put(
    cut('M-120 0C-130 -60 -60 -92 10 -88C84 -86 130 -50 122 0Z', '#fff2dc', { h: 6 }) +
      fill('M-20 -88C20 -96 60 -84 80 -70C50 -60 10 -64 -20 -88Z', '#f0a05a') +
      cut(
        'M-128 -10C-150 -50 -130 -74 -124 -112L-98 -92C-84 -96 -66 -96 -52 -92L-28 -112C-20 -74 -10 -50 -30 -14C-50 6 -110 8 -128 -10Z',
        '#fff2dc',
        { h: 4, inside: fill('M-128 -116L-92 -92L-110 -60L-140 -70Z', '#f0a05a') },
      ) +
      line('M-108 -48Q-100 -40 -92 -48M-64 -48Q-56 -40 -48 -48', '#2a1433', 4) +
      fill('M-82 -40L-74 -40L-78 -35Z', '#ff719c') +
      line('M120 -6C150 0 170 -20 150 -40', '#fff2dc', 17) +
      text('z', 0, -120, 40, '#d8d4ff') +
      text('z', 30, -156, 54, '#d8d4ff'),
    1400,
    1022,
    1.05,
  );
  return s;
};
