// He writes down what nobody else sees. The cat from his note sits at the window; the pot has sprouted today.
// prettier-ignore
const { dashed, lin, glow, each, scatter, figure, fill, line, cut, put, sheet, leaf, books, cat, oval, box, mix, rimmed, f, text, r, rs, hand, bare, who, sleeve } = require('../kit.js');
exports.title = '記録者のひとりごと';
exports.shade = '#04160f';
exports.draw = () => {
  // Rain on a glass house in the evening.
  let s =
    `<rect width="2100" height="1200" fill="${lin(['#2f6a6a', ['#6fae9a', 1, 0.34], ['#d8e6b0', 1, 0.62], '#8ab088'])}"/>` +
    glow(905, 420, 560, '#fbffdc', 0.85);
  s +=
    cut(
      'M-20 760C120 640 260 700 340 600C440 690 560 640 700 700C900 640 1100 700 1240 610C1400 700 1520 600 1640 690C1800 620 1960 690 2120 640L2120 1200L-20 1200Z',
      '#5c9a84',
      { h: 0 },
    ) +
    cut('M-20 800C200 720 420 770 640 740C900 780 1300 730 1500 770C1760 730 1900 790 2120 750L2120 1200L-20 1200Z', '#3f7f72', { h: 0 });
  rs(4);
  s +=
    each(90, () => {
      const x = r(2100),
        y = r(800),
        l = r(26, 80);
      return line(`M${f(x)} ${f(y)}L${f(x - l * 0.16)} ${f(y + l)}`, '#ffffff', 2.4, f(r(2, 6)) / 10);
    }) +
    each(40, () => {
      const x = r(2100),
        y = r(760),
        R = r(3, 8);
      return fill(oval(x, y, R * 0.8, R), '#eafff0', 0.65) + fill(oval(x - R * 0.2, y - R * 0.3, R * 0.25), '#ffffff');
    });
  const frame = '#1f4038';
  s +=
    [190, 560, 1250, 1620].map(x => cut(box(x, -20, 20, 860), frame, { h: 6 })).join('') +
    cut(box(-20, 250, 2140, 14), frame, { h: 4 }) +
    cut('M-20 -20L2120 -20L2120 34L905 96L-20 34Z', frame, { h: 8 });
  s += cat(520, 788, 1.12, '#4a3a4a') + cut(box(-20, 784, 2140, 26), lin(['#e8d8a8', '#a88a5a']), { h: 8 });
  // Green things hang and stand about.
  const fern = (x, y, n, l, c) =>
    line(`M${x} -10L${x} ${y}`, '#1f3a30', 4) +
    each(n, i => leaf(x, y, l * (0.7 + ((i * 37) % 10) / 26), l * 0.17, 100 + (i * 160) / (n - 1), i % 2 ? c : mix(c, '#d8ffb0', 0.2), 5)) +
    cut(`M${x - 50} ${y - 20}L${x + 50} ${y - 20}L${x + 34} ${y + 46}L${x - 34} ${y + 46}Z`, lin(['#e0906a', '#9a4f44']), { h: 5 });
  s += fern(330, 190, 9, 190, '#3f8a4a') + fern(1440, 170, 9, 210, '#4a9a52') + fern(1900, 210, 9, 200, '#3f8a4a');
  s +=
    cut(box(1560, 396, 620, 22), '#8a5a3a', { h: 8 }) +
    books(1580, 396, 500, 130, ['#7da852', '#4a7a5a', '#c8a85a', '#a8603e', '#e8e0b8'], 8) +
    cut(box(1560, 604, 620, 22), '#8a5a3a', { h: 8 }) +
    books(1580, 604, 330, 130, ['#4a7a5a', '#c8a85a', '#7da852', '#8a4a3a', '#e8e0b8'], 21);
  const pot = (x, y) =>
    cut(`M${x - 40} ${y - 56}L${x + 40} ${y - 56}L${x + 28} ${y}L${x - 28} ${y}Z`, lin(['#f0a880', '#b05a48']), { h: 5 }) +
    line(`M${x} ${y - 56}L${x} ${y - 90}`, '#61b04a', 6) +
    leaf(x, y - 86, 34, 12, -50, '#8fd85a', 2) +
    leaf(x, y - 86, 34, 12, 50, '#a8e86a', 2) +
    cut(box(x + 22, y - 104, 62, 32, 4), '#fffaf0', { h: 3 }) +
    text('3日目', x + 53, y - 81, 20, '#3a5a3a');
  s += pot(2000, 604);
  const shirt = { c: '#fff8e6', upTo: 0.7, cuff: '#f4e6c4', w: [68, 62, 52] },
    m = who('midori'),
    skin = { fill: m.skin, shade: m.skinShade, line: m.skinLine },
    forearm = ({ H, at }) => sleeve(at(0.73), at(0.86), H, skin, { w: [46, 42, 38], plain: 1, cap: 0 }); // Before the upper arm.

  s += rimmed(['#fdffe0', -2, -2], () =>
    figure('midori', {
      at: [905, 446],
      roll: -9,
      lean: 3,
      neck: [8, -12],
      head: { yaw: 0.18, pitch: -0.12, mouth: 'smirk', gaze: [0.1, 0.1], light: ['#ffd98a', -70, 100, 0.5] },
      wear: [
        'vest',
        {
          kind: 'knit',
          c: '#4f8a3c',
          shirt: '#fff8e6',
          tie: '#c8683e',
          pattern: each(8, i =>
            each(7, j =>
              fill(
                `M${-130 + j * 44 + (i % 2) * 22} ${60 + i * 40}L${-114 + j * 44 + (i % 2) * 22} ${80 + i * 40}L${-130 + j * 44 + (i % 2) * 22} ${100 + i * 40}L${-146 + j * 44 + (i % 2) * 22} ${80 + i * 40}Z`,
                '#8fc85a',
                0.32,
              ),
            ),
          ),
        },
      ],
      left: { to: [-116, 122], elbow: [-214, 292], hand: 'cccc in', turn: -14, sleeve: { ...shirt, over: forearm }, handLast: 1 },
      right: { to: [196, 330], elbow: [232, 300], hand: 'cccc none', sleeve: shirt },
    }),
  );
  // The desk.
  s +=
    cut('M150 846L1760 846L2120 1010L2120 1210L-20 1210L-20 1010Z', lin(['#b8784a', '#7a4432']), { h: 12 }) +
    [880, 930, 990].map(y => line(`M-20 ${y + 40}C600 ${y + 20} 1400 ${y + 50} 2120 ${y + 30}`, '#5a2f2a', 3, 0.35)).join('') +
    glow(420, 930, 620, '#ffe2a0', 0.75, 170);
  const lamp =
    cut('M-70 0C-70 -18 70 -18 70 0L70 12L-70 12Z', lin(['#ffe08a', '#b07a2a']), { h: 6 }) +
    line('M0 -8L0 -170', '#d8a040', 11) +
    glow(0, -150, 300, '#fff0b0', 0.75) +
    cut('M-150 -150C-150 -210 -110 -240 0 -240C110 -240 150 -210 150 -150Z', lin(['#4fc08a', ['#2f8a5a', 1, 0.6], '#1f5a44']), {
      h: 8,
      inside: fill('M-130 -160C-120 -200 -80 -222 -40 -224L-60 -160Z', '#d8ffd0', 0.6),
    }) +
    fill(box(-150, -156, 300, 10, 4), '#ffe08a') +
    line('M90 -146L90 -96', '#ffe08a', 3) +
    fill(oval(90, -92, 6), '#ffe08a');
  s += put(lamp, 300, 930, 1.08);
  // The notebook and his left hand with the pen.
  s += put(
    cut('M-250 -66L0 -54L250 -66L300 92L0 112L-300 92Z', '#3a6a44', { h: 8 }) +
      cut(
        'M-238 -70C-160 -86 -60 -82 0 -60C60 -82 160 -86 238 -70L284 80C190 62 70 70 0 96C-70 70 -190 62 -284 80Z',
        lin(['#fffdf0', '#eadfbe']),
        {
          h: 3,
        },
      ) +
      line('M0 -60L0 96', '#b8a880', 4) +
      each(5, i =>
        line(
          `M${-226 - i * 9} ${-42 + i * 24}C${-150 - i * 5} ${-56 + i * 24} -70 ${-50 + i * 24} -24 ${-34 + i * 24}`,
          '#6a8a6a',
          3.4,
          0.7,
        ),
      ) +
      each(3, i =>
        line(`M24 ${-34 + i * 24}C80 ${-50 + i * 24} 130 ${-54 + i * 24} ${[210, 190, 120][i]} ${-46 + i * 24}`, '#6a8a6a', 3.4, 0.7),
      ),
    1010,
    986,
    1.05,
  );
  const cotton = { fill: '#fff8e6', shade: '#b8a88a', line: '#a8987a' };
  s += rimmed(['#fdffe0', -2, -2], () =>
    put(
      sleeve([206, 322], [170, 350], [128, 380], skin, { w: [50, 44, 38], plain: 1 }) +
        sleeve([236, 292], [222, 312], [182, 342], cotton, { w: [66, 66, 60], plain: 1, cap: 0 }) +
        put(
          line('M34 -112L104 -8', '#1f3a30', 13) + fill('M28 -108L39 -117L18 -138Z', '#ffd65c') + line('M97 -18L104 -8', '#ffd65c', 13) + hand(bare(m), 'hold'),
          132,
          377,
          1.06,
          -98,
        ),
      905,
      446,
      1.35,
    ),
  );
  const cup =
    cut('M-50 -60L50 -60C50 -10 36 24 0 24C-36 24 -50 -10 -50 -60Z', lin(['#ffffff', '#c8d8c8']), { h: 6 }) +
    line('M48 -48C84 -50 82 6 40 4', '#e8f0e0', 10) +
    fill(oval(0, -60, 50, 11), '#8a5a3a') +
    line('M-14 -84C-28 -104 0 -116 -12 -140M14 -84C2 -104 28 -116 16 -140', '#ffffff', 5, 0.5);
  s +=
    put(cup, 1500, 960, 1) +
    [0, 1, 2]
      .map(i =>
        put(
          cut(box(-120 + i * 8, -26 - i * 30, 240 - i * 14, 30, 5), ['#a8603e', '#4a7a5a', '#c8a85a'][i], { h: 4 }) +
            fill(box(-108 + i * 8, -20 - i * 30, 216 - i * 14, 5), '#fff2d0', 0.7),
          1740,
          990,
          1,
          i * 2 - 2,
        ),
      )
      .join('');
  // What he noticed today.
  const note = (x, y, a, d) =>
    sheet(x, y, 132, 128, a, '#fffdf2', d + line('M-40 50L40 50', '#8aa88a', 3, 0.7)) + put(fill(oval(0, -62, 9), '#ff6991'), x, y, 1, a);
  s += dashed('M1180 900C1290 820 1230 720 1330 660C1420 600 1300 500 1400 420C1460 370 1420 320 1470 270', '#fffbd0', 5, '2 17');
  s +=
    note(1316, 700, -8, put(cat(0, 0, 1, '#4a3a4a'), 0, 40, 0.62)) +
    note(
      1452,
      548,
      7,
      put(
        cut('M-34 -26L26 -26C26 10 16 30 -4 30C-24 30 -34 10 -34 -26Z', '#ff9a7a', { h: 2 }) +
          line('M26 -16C46 -18 44 10 20 10', '#ff9a7a', 6) +
          fill('M8 -28L14 -12L22 -28Z', '#fffdf2'),
        0,
        0,
      ),
    ) +
    note(
      1318,
      416,
      -5,
      cut(oval(0, -6, 32), '#6ac0d8', { h: 2 }) + fill(oval(-8, -14, 5) + oval(8, -14, 5) + oval(-8, 2, 5) + oval(8, 2, 5), '#fffdf2'),
    ) +
    note(1470, 290, 9, leaf(0, 32, 40, 15, -42, '#8fd85a', 2) + leaf(0, 32, 40, 15, 42, '#61b04a', 2) + line('M0 34L0 46', '#61b04a', 5));
  return s + scatter(18, [300, 200, 1000, 700], [[905, 440, 240, 260]], (x, y, i) => fill(oval(x, y, 3 + (i % 4)), '#fbffdc', 0.75), 5);
};
