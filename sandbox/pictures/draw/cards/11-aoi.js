// After midnight the hall belongs to her. Every step leaves blue on the floor, and the statue can't keep still either.
// prettier-ignore
const { lin, glow, each, scatter, figure, leg, fill, line, cut, put, oval, box, spark, S, P, rimmed, bend, limb, soft, who } = require('../kit.js');
exports.title = '群青のステップ';
exports.shade = '#040a30';
exports.draw = () => {
  let s = `<rect width="2100" height="1200" fill="${lin(['#101c5e', '#1f3690'])}"/>`;
  // Tall windows with the moon in the middle one.
  const win = (x, w, y) => {
    const d = `M${x - w} 800L${x - w} ${y + w}C${x - w} ${y + w * 0.4} ${x - w * 0.5} ${y} ${x} ${y}C${x + w * 0.5} ${y} ${x + w} ${y + w * 0.4} ${x + w} ${y + w}L${x + w} 800Z`;
    return (
      cut(d, lin(['#3a5ad0', ['#7a9cf4', 1, 0.5], '#dce8ff']), {
        h: 10,
        inside:
          x === 905
            ? glow(905, 400, 420, '#ffffff', 0.9) +
              fill(oval(905, 400, 232), '#ffffff', 0.9) +
              fill(oval(820, 330, 30) + oval(990, 500, 44) + oval(1010, 300, 18), '#d8e2ff')
            : each(8, i => fill(oval(x - w + ((i * 61) % (w * 2)), y + 80 + ((i * 97) % 400), 3), '#ffffff', 0.9)),
      }) +
      line(d, '#0d1750', 15) +
      line(
        `M${x} ${y}L${x} 800M${x - w} ${y + w * 1.2}L${x + w} ${y + w * 1.2}M${x - w} ${y + w * 2.2}L${x + w} ${y + w * 2.2}`,
        '#0d1750',
        x === 905 ? 0 : 9,
      )
    );
  };
  s += win(905, 300, 60) + win(400, 150, 130) + win(1410, 150, 130) + win(60, 120, 150) + win(1750, 130, 150) + win(2060, 120, 150);
  s += [228, 574, 1236, 1582, 1906]
    .map(x => cut(box(x - 26, -20, 52, 860), lin(['#24409e', '#14246a'], 0), { h: 8 }) + fill(box(x - 40, 800, 80, 30, 4), '#2f4fb8'))
    .join('');
  // The floor: moonlight and a chessboard.
  s += fill(box(-10, 816, 2120, 400), lin(['#8fb0f8', ['#3a5ac8', 1, 0.5], '#16287a']));
  const X = (c, y) => 905 + (c - 7) * (150 + (y - 816) * 0.95),
    rows = [816, 850, 896, 956, 1036, 1140, 1290];
  s +=
    each(6, j =>
      each(14, i =>
        (i + j) % 2
          ? fill(
              P([
                [X(i, rows[j]), rows[j]],
                [X(i + 1, rows[j]), rows[j]],
                [X(i + 1, rows[j + 1]), rows[j + 1]],
                [X(i, rows[j + 1]), rows[j + 1]],
              ]),
              '#0f1f6a',
              0.55,
            )
          : '',
      ),
    ) +
    fill(
      P([
        [640, 816],
        [1170, 816],
        [1420, 1210],
        [390, 1210],
      ]),
      '#ffffff',
      0.2,
    );
  // A statue in a pose of its own.
  s += put(
    cut('M-60 0L-46 -60L46 -60L60 0Z', lin(['#dce6ff', '#7a92d8']), { h: 6 }) +
      cut(
        'M-18 -60C-30 -130 -16 -170 -26 -210C-50 -230 -80 -260 -84 -310L-68 -312C-60 -270 -36 -250 -12 -246L12 -246C40 -262 60 -230 96 -236L98 -220C60 -212 44 -226 26 -212C20 -170 40 -120 66 -66L40 -60L4 -130L8 -60Z',
        lin(['#f0f5ff', '#9ab0e8']),
        { h: 6 },
      ) +
      cut(oval(2, -274, 21, 25), '#f0f5ff', { h: 3 }) +
      fill('M-20 -280C-14 -306 18 -306 24 -280C10 -290 -6 -290 -20 -280Z', '#9ab0e8') +
      line('M-12 -272Q-7 -268 -2 -272M6 -272Q11 -268 16 -272', '#3a4a9a', 2.5),
    1572,
    880,
    1.12,
  );
  // Her way across the floor.
  const paint = bend(
    [
      [-40, 1010],
      [240, 1090],
      [520, 1040],
      [700, 1110],
      [1000, 1130],
      [1290, 1050],
    ],
    7,
  );
  s +=
    soft(S(paint), 150, '#1a3af0', 0.9) +
    line(S(paint), '#2a52ff', 24, 0.85) +
    line(S(paint), '#9ac0ff', 6, 0.9) +
    [
      [300, 960, -20],
      [440, 1010, 24],
      [1400, 1040, -14],
      [1560, 980, 26],
      [1720, 1030, -6],
    ]
      .map(([x, y, a]) =>
        put(
          fill('M-12 -30C-18 -56 18 -56 14 -28C12 -10 -8 -10 -12 -30ZM-8 2C-8 -8 10 -8 10 2C10 14 -8 14 -8 2Z', '#4a74ff'),
          x,
          y,
          1.9,
          a + 74,
        ),
      )
      .join('');
  const k = who('aoi'),
    blue = '#2f52d8';
  const skirt =
    cut(
      'M-86 372C-200 420 -380 470 -470 590C-500 660 -440 690 -390 650C-360 700 -280 720 -230 670C-180 730 -90 730 -40 680C10 730 100 720 140 664C200 700 290 680 320 620C380 640 430 590 410 530C350 440 200 400 96 372Z',
      lin(['#4a72ff', ['#2a48c8', 1, 0.5], '#14247a'], 80),
      {
        h: 12,
        inside:
          [
            [-80, 380, -300, 480, -430, 660],
            [-60, 380, -190, 500, -240, 700],
            [-30, 380, -70, 520, -50, 700],
            [20, 380, 70, 520, 130, 700],
            [60, 380, 190, 480, 310, 660],
          ]
            .map(([a, b, c, d, e, g], i) =>
              fill(
                `M${a} ${b}Q${c} ${d} ${e} ${g}L${e + 66} ${g + 16}Q${c + 40} ${d} ${a + 16} ${b}Z`,
                i % 2 ? '#7fa2ff' : '#101f70',
                i % 2 ? 0.4 : 0.45,
              ),
            )
            .join('') + each(26, i => fill(spark(-420 + ((i * 137) % 820), 470 + ((i * 71) % 230), 6 + (i % 4) * 3), '#ffffff', 0.85)),
      },
    ) +
    line(
      'M-470 590C-500 660 -440 690 -390 650C-360 700 -280 720 -230 670C-180 730 -90 730 -40 680C10 730 100 720 140 664C200 700 290 680 320 620C380 640 430 590 410 530',
      '#bcd2ff',
      7,
    );
  const ribbon = () =>
    cut(
      limb(
        bend(
          [
            [500, 50],
            [474, 150],
            [490, 240],
            [380, 330],
            [300, 420],
            [420, 520],
            [560, 470],
          ],
          6,
        ),
        [8, 26, 34, 30, 34, 40, 34, 10],
      ),
      lin(['#9ac0ff', '#2f52d8'], 0),
      { h: 5 },
    );
  s += rimmed(['#e8f0ff', 0, -4], () =>
    figure('aoi', {
      at: [905, 436],
      k: 1.12,
      roll: -9,
      lean: 8,
      bend: -0.25,
      head: { yaw: -0.55, pitch: 0.2, mouth: 'soft', eyes: 'open', gaze: [0.35, 0] },
      under:
        leg(k, [30, 500], [190, 600], [400, 520], { shoe: ['heel', '#9ac0ff'], turn: 46, w: [88, 64, 38] }) +
        leg(k, [-70, 520], [-80, 640], [-70, 760], { w: [88, 66, 40] }),
      wear: ['dress', { c: blue, trim: '#dce8ff', strap: '#9ac0ff' }],
      hem: 356,
      between: skirt + cut('M-96 352C-40 376 50 376 100 350L98 384C50 410 -40 410 -94 386Z', '#dce8ff', { h: 4 }) + ribbon(),
      left: { to: [-120, -186], elbow: [-232, -40], hand: 'hhuu rest', turn: 40 },
      right: { to: [396, 108], elbow: [262, 192], hand: 'hold', turn: 20 },
    }),
  );
  return (
    s +
    scatter(
      44,
      [250, 150, 1600, 900],
      [[905, 430, 220, 240]],
      (x, y, i) => fill(i % 3 ? oval(x, y, 3 + (i % 4)) : spark(x, y, 10 + (i % 4) * 4), i % 2 ? '#ffffff' : '#8ab0ff', 0.85),
      41,
    )
  );
};
