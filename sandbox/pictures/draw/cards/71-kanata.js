// The rails end here; the night doesn't. Under the wreath somebody has left a seat and a second cup.
// prettier-ignore
const { sky, stars, figure, mane, glow, cut, fill, line, lin, box, oval, each, put, text, rimmed, scatter, star, steam, leaf, rad, snowflake, cat, P, r, rs } = require('../kit.js');
exports.title = '聖夜の終着駅';
exports.shade = '#080a30';
exports.draw = () => {
  let s = sky(['#0a0e3e', ['#1f2a7a', 1, 0.5], '#5a4aa8']) + stars(130, 560);
  // The hall's roof of iron and glass.
  s +=
    each(6, i =>
      line(
        `M${-40 + i * 30} 1200L${-40 + i * 30} ${420 - i * 10}Q905 ${-420 + i * 90} ${1850 - i * 30} ${420 - i * 10}L${1850 - i * 30} 1200`,
        ['#2a3a8a', '#34489e'][i % 2],
        16 - i * 2,
      ),
    ) + each(11, i => line(`M${905 + (i - 5) * 80} 80L${905 + (i - 5) * 190} -40`, '#34489e', 8));
  s += glow(905, 440, 760, '#ffd8a0', 0.85);
  // A train at rest on either side.
  const train = m =>
    put(
      cut('M0 0L860 -208L860 660L0 330Z', lin(['#4a62b8', '#2a3a86']), { h: 12 }) +
        fill('M0 186L860 214L860 266L0 214Z', '#ffd98a') +
        each(6, i => {
          const a = 40 + i * 146,
            b = a + 104,
            t = x => 46 - x * 0.17,
            u = x => 150 + x * 0.045;
          return cut(
            P([
              [a, t(a)],
              [b, t(b)],
              [b, u(b)],
              [a, u(a)],
            ]),
            lin(['#fff0b8', '#ffb86a']),
            { h: 3 },
          );
        }),
      m > 0 ? 1290 : 520,
      560,
      1,
      0,
      m < 0,
    );
  s += train(1) + train(-1);
  // The buffer at the rails' end wears a wreath.
  rs(8);
  s +=
    fill('M600 1210L800 820L1010 820L1210 1210Z', '#1a2260') +
    line('M690 1210L850 820M1120 1210L960 820', '#8a9ae8', 13) +
    each(6, i => line(`M${830 - i * 26} ${850 + i * 62}L${980 + i * 26} ${850 + i * 62}`, '#3a4a9a', 13 + i * 2));
  s +=
    cut(oval(905, 440, 300), lin(['#fff6d8', '#ffd08a']), { h: 0 }) +
    line(oval(905, 440, 330), '#1a5a4a', 90) +
    each(64, i => {
      const a = rad(i * 5.63),
        R = r(292, 372);
      return leaf(
        905 + Math.cos(a) * R,
        440 + Math.sin(a) * R,
        r(66, 96),
        17,
        i * 5.63 + 90 + r(-50, 50),
        ['#2a8a5a', '#1f6a4a', '#4aa86a'][i % 3],
        3,
      );
    }) +
    each(20, i => {
      const a = rad(i * 18 + 6),
        x = 905 + Math.cos(a) * 334,
        y = 440 + Math.sin(a) * 334;
      return i % 2
        ? glow(x, y, 52, '#ffe08a', 0.9) + fill(oval(x, y, 12), '#fffbe0')
        : cut(oval(x, y, 19), ['#e0485a', '#ffd065'][(i / 2) % 2], { h: 3 });
    });
  s += put(
    cut('M0 0C-60 -60 -130 -50 -126 0C-130 50 -60 50 0 0C60 -60 130 -50 126 0C130 50 60 50 0 0Z', lin(['#ff6a6a', '#b82a44']), { h: 6 }) +
      cut('M-10 6L-56 120L-20 108L0 20L20 108L56 120L10 6Z', '#c8304a', { h: 4 }) +
      cut(oval(0, 0, 22), '#ff8a7a', { h: 3 }),
    905,
    118,
    0.95,
  );
  const coat = { c: '#3a4a94', cuff: '#ffd98a', w: [84, 78, 62] };
  s += rimmed(['#ffe8b8', 0, -4], () =>
    figure('kanata', {
      at: [905, 440],
      roll: -5,
      head: { yaw: 0.2, mouth: 'smile', eyes: 'half', back: '' },
      under:
        mane(
          'kanata',
          [
            [-10, -60],
            [-50, 90],
            [-70, 240],
            [-80, 360],
          ],
          [190, 190, 160, 110],
          5,
        ) +
        mane(
          'kanata',
          [
            [10, -60],
            [50, 90],
            [70, 240],
            [90, 370],
          ],
          [190, 190, 160, 110],
          5,
        ),
      wear: ['jacket', { c: '#3a4a94', shirt: '#fff6e8', lapel: '#2a3678', buttons: '#ffd98a', trim: '#ffd98a' }],
      cape: () =>
        cut('M-66 -30C-86 20 -40 52 0 52C40 52 86 20 66 -30C30 0 -30 0 -66 -30Z', lin(['#fff8ec', '#d8ccea']), { h: 7 }) +
        cut('M-84 30L-26 36L-34 220L-96 214Z', lin(['#fff8ec', '#d8ccea']), {
          h: 5,
          inside: [160, 184].map(y => line(`M-110 ${y}L-20 ${y + 4}`, '#e0485a', 11)).join(''),
        }),
      left: {
        to: [-206, 130],
        hand: 'hhhh none',
        turn: 6,
        sleeve: coat,
        glove: '#f2eeff',
        upright: 1,
        carries: put(
          cut('M-44 -56L44 -56L38 44L-38 44Z', lin(['#ff7a6a', '#c8344a']), { h: 5 }) +
            fill(star(0, -6, 24), '#fff0c8') +
            steam(-12, -70, 84) +
            steam(16, -74, 70),
          40,
          -66,
          1.12,
        ),
      },
      right: {
        to: [214, 150],
        hand: 'hhhh none',
        turn: -6,
        sleeve: coat,
        glove: '#f2eeff',
        upright: 1,
        carries: put(
          cut('M-44 -56L44 -56L38 44L-38 44Z', lin(['#7aa8ff', '#3a5ac8']), { h: 5 }) +
            fill(star(0, -6, 24), '#fff0c8') +
            steam(-12, -70, 70) +
            steam(16, -74, 84),
          -26,
          -66,
          1.12,
        ),
      },
    }),
  );
  s +=
    cut(box(660, 1020, 490, 200), lin(['#2a3478', '#141a4a']), { h: 8 }) +
    cut(box(-20, 1030, 700, 190), '#4a4a9a', { h: 10 }) +
    cut(box(1130, 1030, 990, 190), '#4a4a9a', { h: 10 }) +
    fill(box(-20, 1030, 700, 16) + box(1130, 1030, 990, 16), '#f0f2ff') +
    cut(box(700, 922, 410, 110, 16), lin(['#e04a5a', '#9a1c3c']), { h: 10 }) +
    text('終着', 905, 1006, 84, '#fff0c8', { space: 20 }) +
    put(
      cat(0, 0, 1.2, '#2a2a5a', {
        eyes: 'shut',
        over:
          cut('M-40 -118L6 -196L40 -116Z', '#e0485a', { h: 3 }) +
          fill(oval(8, -196, 13), '#ffffff') +
          line('M-42 -116L42 -116', '#ffffff', 15),
      }),
      1400,
      1034,
    );
  return (
    s +
    scatter(46, [60, 60, 1980, 900], [[905, 440, 250, 280]], (x, y, i) =>
      i % 5 ? fill(oval(x, y, 4 + (i % 4) * 2), '#ffffff', 0.9) : snowflake(x, y, 18 + (i % 3) * 7, '#ffffff'),
    )
  );
};
