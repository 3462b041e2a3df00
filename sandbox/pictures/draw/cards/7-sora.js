// Three seconds on three frames: the cat leaps, the vase flies, and nothing breaks. He holds the picture between his fingers.
// prettier-ignore
const { lin, each, scatter, figure, fill, line, cut, put, cat, blossom, leaf, oval, box, spark, half, side, rimmed, text, rays } = require('../kit.js');
exports.title = '三秒の奇跡';
exports.shade = '#041238';
exports.draw = () => {
  let s =
    `<rect width="2100" height="1200" fill="${lin(['#0d1f5a', '#1d4aa8', '#0d2a6a'], 70)}"/>` +
    rays(905, 440, 1500, 30, '#7ab8ff', 0.12, 3, 0.3);
  // The film, a little aslant.
  const frame = (x, w, c, inside, t) =>
    cut(box(x, -300, w, 600, 18), lin(c), { h: 0, inside }) +
    fill(box(x + w - 158, 232, 140, 48, 10), '#0a1430', 0.7) +
    text(t, x + w - 88, 267, 34, '#ffe08a', { space: 2 });
  const vase = (x, y, a, k = 1) =>
    put(
      each(
        3,
        i =>
          line(`M0 -50C${(i - 1) * 20} -90 ${(i - 1) * 40} -110 ${(i - 1) * 46} ${-140 - (i === 1 ? 26 : 0)}`, '#3f9a6a', 6) +
          blossom((i - 1) * 46, -146 - (i === 1 ? 26 : 0), 30, ['#ff9ab8', '#ffd65c', '#ffffff'][i]),
      ) +
        leaf(-4, -60, 56, 14, -50, '#4fb07a', 2) +
        leaf(4, -60, 56, 14, 50, '#3f9a6a', 2) +
        cut(
          'M-30 -62L30 -62C24 -40 50 -20 50 20C50 56 28 66 0 66C-28 66 -50 56 -50 20C-50 -20 -24 -40 -30 -62Z',
          lin(['#ffffff', ['#bfe0ff', 1, 0.6], '#6a9ae8'], 20),
          { h: 6 },
        ) +
        line('M-48 6C-20 20 20 20 48 6', '#3a6ad0', 7),
      x,
      y,
      k,
      a,
    );
  const table = (x, w) =>
    cut(box(x, 210, w, 24, 5), '#c8783e', { h: 5 }) + fill(box(x + 24, 234, 18, 80) + box(x + w - 42, 234, 18, 80), '#8a4a2c');
  let film =
    cut(box(-1300, -390, 2700, 780), '#0a1232', { h: 16 }) +
    each(38, i => fill(box(-1290 + i * 71, -370, 40, 42, 8) + box(-1290 + i * 71, 328, 40, 42, 8), '#dcebff'));
  film +=
    frame(
      -1010,
      620,
      ['#ffd9a8', '#ff9a7a'],
      table(-960, 420) +
        vase(-600, 146, 8, 0.98) +
        put(cat(0, 0, 1.28, '#ff8a3c', { eyes: 'open' }), -810, 214, 1, -6) +
        line('M-700 110L-660 100M-704 140L-664 140', '#ffffff', 7),
      '0:01',
    ) +
    frame(-360, 700, ['#e8f6ff', '#9ad0ff'], fill(oval(-10, 20, 300), '#ffffff', 0.6) + rays(-10, 20, 700, 24, '#ffffff', 0.35), '0:02') +
    frame(
      370,
      620,
      ['#c8ffe8', '#5ad0c0'],
      table(500, 440) +
        cat(700, 212, 1.5, '#ff8a3c', { eyes: 'shut', over: put(vase(0, 0, 0, 0.8), 2, -178) }) +
        line('M590 -60L560 -90M820 -60L850 -90M700 -230L700 -262', '#ffffff', 8),
      '0:03',
    );
  s += put(film, 915, 470, 1.02, -4);
  s += put(vase(0, 0, -34, 0.74), 634, 372) + line('M560 452C546 400 556 340 584 300M690 250C710 244 726 250 740 262', '#ffffff', 7, 0.9);
  const hood = { c: '#3f7ae8', cuff: '#ffe08a', cuffLong: 16, w: [78, 74, 60] };
  s += rimmed(['#dff0ff', 0, -4], () =>
    figure('sora', {
      at: [905, 446],
      k: 1.42,
      roll: -4,
      head: { yaw: 0.05, mouth: 'grin', eyes: 'wink', winks: 'left', brows: 'up' },
      wear: [
        'knit',
        {
          c: '#f4f8ff',
          neck: '#ffe08a',
          low: 1,
          inside: fill(box(-120, 150, 240, 26), '#ff8a3c') + fill(box(-120, 184, 240, 12), '#3f7ae8'),
        },
      ],
      scarf: () =>
        side(
          g =>
            cut(
              half(
                'M-30 -30C-80 -14 -118 8 -134 40C-140 130 -112 220 -122 330C-130 420 -138 540 -140 660L-52 660C-62 400 -70 200 -40 40Z',
                g,
              ),
              '#3f7ae8',
              {
                h: 7,
                inside:
                  fill(half('M-150 90C-116 170 -96 240 -104 330C-112 420 -116 540 -116 660L-160 660Z', g), '#24489a', 0.5) +
                  line(half('M-112 420C-96 400 -76 396 -58 400', g), '#24489a', 4, 0.7),
              },
            ) + line(half('M-40 40C-70 200 -62 400 -52 660', g), '#ffe08a', 6),
        ) +
        side(
          g =>
            cut(half('M-36 -30C-70 -20 -84 10 -66 44C-40 66 -20 40 -14 30C-30 10 -34 -10 -36 -30Z', g), lin(['#3f7ae8', '#24489a']), {
              h: 5,
            }) + line(half('M-40 44L-46 130', g), '#ffffff', 5),
        ),
      left: { to: [-214, 164], elbow: [-262, 310], hand: 'uccc side', turn: 4, flip: 0, size: 1.28, sleeve: hood },
      right: { to: [244, -96], elbow: [324, 50], hand: 'uccc side', turn: -64, flip: 1, size: 1.28, sleeve: hood },
    }),
  );
  // His timeline.
  s +=
    cut(box(-20, 1004, 2140, 220), lin(['#0d1a4a', '#070e2c']), { h: 10 }) +
    [
      [60, 300, '#ff8a5a'],
      [374, 200, '#ffd05a'],
      [588, 380, '#5a94f8'],
      [982, 260, '#33ffcc'],
      [1256, 330, '#c569ff'],
      [1600, 420, '#ff6991'],
    ]
      .map(
        ([x, w, c]) =>
          cut(box(x, 1022, w, 54, 10), c, { h: 3 }) +
          each(Math.floor(w / 14) - 2, i =>
            line(
              `M${x + 16 + i * 14} ${1049 - Math.abs(Math.sin(i * 1.7 + x)) * 16}L${x + 16 + i * 14} ${1049 + Math.abs(Math.sin(i * 1.7 + x)) * 16}`,
              '#ffffff',
              5,
              0.55,
            ),
          ),
      )
      .join('') +
    line('M1150 984L1150 1210', '#ffffff', 5) +
    fill('M1130 976L1170 976L1150 1004Z', '#ffffff');
  return (
    s +
    scatter(
      30,
      [260, 160, 1560, 860],
      [
        [905, 430, 260, 280],
        [1640, 530, 150, 170],
      ],
      (x, y, i) =>
        i % 4
          ? put(fill('M0 -14C10 2 10 12 0 12C-10 12 -10 2 0 -14Z', '#dff4ff', 0.9), x, y, 0.6 + (i % 5) * 0.25, i * 40)
          : fill(spark(x, y, 16), '#ffffff', 0.9),
      23,
    )
  );
};
