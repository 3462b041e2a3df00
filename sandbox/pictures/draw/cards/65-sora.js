// One cut, and yesterday's street leads to tomorrow's. The cat jumps across the edit.
const {
  figure,
  glow,
  cut,
  fill,
  line,
  lin,
  box,
  oval,
  each,
  put,
  text,
  star,
  scatter,
  spark,
  rimmed,
  cat,
  half,
  rays,
} = require('../kit.js');
exports.title = '未来行きの編集点';
exports.shade = '#0a1040';
exports.draw = () => {
  // Yesterday on the left, tomorrow on the right, and the cut between them.
  let s = `<rect width="2100" height="1200" fill="${lin(['#c88a5a', '#f4c890', '#ffe6b8'])}"/>`;
  s +=
    cut(oval(480, 330, 110), '#fff2d0', { h: 5 }) +
    each(7, i => {
      const h = 190 + ((i * 67) % 120),
        x = -30 + i * 136;
      return (
        cut(box(x, 960 - h, 128, h + 20), ['#b8784a', '#a8683e', '#c88a5a'][i % 3], { h: 6 }) +
        cut(`M${x - 14} ${964 - h}L${x + 64} ${890 - h}L${x + 142} ${964 - h}Z`, '#7a4428', { h: 5 }) +
        each(4, j => fill(box(x + 20 + (j % 2) * 52, 990 - h + ((j / 2) | 0) * 62, 34, 38, 3), '#ffe6a8'))
      );
    });
  const future =
    `<rect width="2100" height="1200" fill="${lin(['#140a5a', ['#3a4ad8', 1, 0.45], ['#4ad8e8', 1, 0.8], '#c8fff0'])}"/>` +
    fill(oval(1420, 300, 120), '#d8fff4') +
    line('M1250 330C1350 400 1560 340 1600 250', '#8affea', 14) +
    each(8, i => {
      const h = 260 + ((i * 83) % 300),
        x = 1010 + i * 122;
      return (
        cut(
          `M${x} 980L${x} ${1010 - h}Q${x + 50} ${920 - h} ${x + 100} ${1010 - h}L${x + 100} 980Z`,
          lin([['#8a6aff', '#4ac0ff', '#ff7ad0', '#5a7aff'][i % 4], '#2a2a9a']),
          { h: 6 },
        ) +
        each(5, j => line(`M${x + 18} ${1040 - h + j * 44}L${x + 82} ${1040 - h + j * 44}`, '#c8fff8', 7, 0.8)) +
        line(`M${x + 50} ${966 - h}L${x + 50} ${910 - h}`, '#ffffff', 5)
      );
    }) +
    each(3, i =>
      put(
        cut('M-70 0C-60 -34 60 -34 70 0C60 20 -60 20 -70 0Z', ['#ff8ac0', '#ffe08a', '#8affea'][i], { h: 5 }) +
          fill('M-30 -10C-24 -40 24 -40 30 -10Z', '#e8ffff', 0.9) +
          line('M-80 4L-150 10M-80 14L-130 20', '#ffffff', 6, 0.7),
        1280 + i * 210,
        470 + ((i * 137) % 190),
        0.9,
      ),
    );
  s += `<g clip-path="url(#half)">${future}</g><clipPath id="half"><path d="M965 -10L2110 -10L2110 1210L845 1210Z"/></clipPath>`;
  s +=
    line('M966 -20L844 1220', '#ffffff', 26) +
    line('M966 -20L844 1220', '#33ffcc', 10) +
    glow(905, 430, 560, '#ffffff', 0.95) +
    rays(905, 440, 1500, 22, '#ffffff', 0.16, 4);
  // The film, cut in two; each half in one hand.
  const strip = (m, c) =>
    put(
      cut(box(0, -86, 1090, 172, 6), '#141a44', { h: 10 }) +
        each(21, i => fill(box(14 + i * 50, -78, 26, 20, 5) + box(14 + i * 50, 58, 26, 20, 5), '#e8f0ff')) +
        each(6, i =>
          cut(box(16 + i * 178, -48, 162, 96, 5), lin(c), {
            h: 0,
            inside:
              m < 0
                ? fill(oval(100 + i * 178, 6, 30), '#ffe9b8') +
                  fill(`M${16 + i * 178} 60L${70 + i * 178} 0L${130 + i * 178} 60Z`, '#8a5230')
                : fill(oval(60 + i * 178, -16, 20), '#ffffff') +
                  fill(
                    `M${50 + i * 178} 60L${70 + i * 178} -10L${96 + i * 178} 60L${110 + i * 178} 14L${150 + i * 178} 60Z`,
                    '#ffffff',
                    0.8,
                  ),
          }),
        ),
      0,
      0,
      1,
      0,
      m < 0,
    );
  const hood = { c: '#3a6ae0', cuff: '#ffe08a', cuffLong: 16, w: [78, 74, 60] };
  // The hands lie before the jacket, and each cuff closes round its wrist.
  const cuff = a => put(cut(box(-33, -8, 66, 16, 6), lin(['#fff0c0', '#ffe08a', '#c8a878'], 0), { h: 3 }), 0, 6, 1, a);
  s += put(strip(-1, ['#f4c890', '#c88a5a']), 690, 772, 1, 9) + put(strip(1, ['#6a5aff', '#4ad8e8']), 1122, 772, 1, -9);
  s += rimmed(['#ffffff', 0, -4], () =>
    figure('sora', {
      at: [905, 440],
      roll: 5,
      head: { yaw: 0.1, mouth: 'smirk', brows: 'firm' },
      wear: ['jacket', { c: '#3a6ae0', shirt: '#ffffff', lapel: '#ffe08a', collar: 'stand', trim: '#33ffcc' }],
      left: { to: [-150, 246], elbow: [-224, 340], hand: 'round', turn: -24, flip: 1, sleeve: hood, handLast: 1, over: cuff(-24) },
      right: { to: [150, 246], elbow: [224, 340], hand: 'round', turn: 24, flip: 0, sleeve: hood, handLast: 1, over: cuff(-24) },
    }),
  );
  s +=
    glow(905, 770, 190, '#a8ffe8', 0.9) +
    fill(spark(905, 770, 110, 0.1), '#ffffff') +
    fill(star(905, 770, 34, 0.3, 4), '#33ffcc') +
    scatter(22, [760, 640, 290, 260], [], (x, y, i) => fill(spark(x, y, 7 + (i % 4) * 5), i % 2 ? '#ffffff' : '#8affea'));
  s += put(cat(0, 0, 1.15, '#3a2a5a'), 560, 690, 1, -10);
  s +=
    cut(box(-20, 950, 2140, 270), lin(['#10184a', '#060a26']), { h: 10 }) +
    [
      [300, 590, '#e8a05a', 'きのう'],
      [920, 640, '#4ad8e8', 'あした'],
    ]
      .map(([x, w, c, t]) => cut(box(x, 972, w, 66, 12), c, { h: 3 }) + text(t, x + w / 2, 1020, 42, '#0a1040'))
      .join('') +
    line('M905 940L905 1210', '#ffffff', 6) +
    fill('M880 930L930 930L905 964Z', '#ffffff');
  return s;
};
