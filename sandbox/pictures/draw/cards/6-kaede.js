// First at the top of the hill. Or second: the dog wears the medal, and the snail is still on its way.
// prettier-ignore
const { sky, lin, glow, rays, each, scatter, figure, leg, fill, line, cut, put, dog, cloud, ground, flags, oval, box, star, spark, half, side, P, rimmed, text, rs, mane, limb, bend, glints, who } = require('../kit.js');
exports.title = '夕焼け坂の一等賞';
exports.shade = '#3a0c2a';
exports.draw = () => {
  let s = sky(['#5a3a9a', ['#c85a9a', 1, 0.22], ['#ff8a5a', 1, 0.42], ['#ffd07a', 1, 0.6], '#ffe9b0']);
  s +=
    rays(905, 470, 1500, 26, '#fff0b0', 0.2, 2) +
    glow(905, 470, 700, '#fff2b8', 0.9) +
    cut(oval(905, 470, 318), '#ffd27a', { h: 6 }) +
    cut(oval(905, 470, 268), '#fff0b4', { h: 6 });
  s +=
    cloud(360, 250, 1.5, '#ff9a8a', 4) +
    cloud(1560, 210, 1.8, '#ff9a9a', 4) +
    cloud(1320, 330, 0.9, '#ffb08a', 4) +
    cloud(560, 380, 0.8, '#ffb48a', 4);
  // Sea, town, hill.
  s +=
    fill(box(-10, 660, 2120, 220), lin(['#ffb870', '#e8708a', '#c8587a'])) +
    glints(50, [500, 664, 800, 80], '#fff6d0', 9) +
    ground(
      [
        [-20, 700],
        [300, 690],
        [640, 734],
        [760, 750],
      ],
      '#a8487a',
      { to: 800, h: 0 },
    );
  rs(8);
  const house = (x, y, w, h, c, roof) =>
    cut(box(x, y - h, w, h + 40), c, { h: 6 }) +
    cut(
      P([
        [x - 12, y - h + 4],
        [x + w * 0.5, y - h - w * 0.42],
        [x + w + 12, y - h + 4],
      ]),
      roof,
      { h: 5 },
    ) +
    each(Math.max(1, Math.floor(w / 46)), i => fill(box(x + 14 + i * 44, y - h + 24, 26, 30, 3), i % 2 ? '#ffe9a0' : '#7a3a6a'));
  s += each(9, i =>
    house(
      -30 + i * 92,
      800 - i * 4 + (i % 3) * 12,
      78,
      60 + ((i * 37) % 50),
      ['#d86a7a', '#b8568a', '#e88a7a'][i % 3],
      ['#7a2f6a', '#8a3a5a'][i % 2],
    ),
  );
  s += each(8, i =>
    house(
      1230 + i * 112,
      786 - i * 46,
      98,
      84 + ((i * 29) % 50),
      ['#f09a7a', '#d8708a', '#ffb48a', '#b85a8a'][i % 4],
      ['#8a2f5a', '#6a2f7a', '#a83a4a'][i % 3],
    ),
  );
  s +=
    cut(
      'M-20 812C300 806 800 830 1200 790C1500 740 1800 600 2120 440L2120 1210L-20 1210Z',
      lin(['#ffb07a', ['#d8607a', 1, 0.4], '#7a2f6a'], 100),
      {
        h: 10,
      },
    ) +
    cut(
      'M-20 980C400 930 900 930 1300 860C1600 800 1900 680 2120 560L2120 1210L-20 1210Z',
      lin(['#ffc48a', ['#c8587a', 1, 0.5], '#5a2860'], 80),
      {
        h: 8,
      },
    );
  s +=
    line('M-20 964C400 914 900 914 1300 846C1600 786 1900 664 2120 544', '#fff0d0', 9, 0.9) +
    each(12, i => line(`M${1290 + i * 70} ${850 - i * 30 - i * i * 0.8}l0 -54`, '#fff0d0', 6, 0.85)) +
    line('M1290 812C1600 750 1900 628 2120 500', '#fff0d0', 6, 0.85);
  s +=
    put(text('ゴール', 0, 0, 120, '#fff6e0', { space: 20, o: 0.75 }), 1240, 1128, 1, -7) +
    fill('M820 1110C600 1120 300 1170 60 1210L700 1210C800 1180 860 1150 900 1120Z', '#4a1c50', 0.4);
  s +=
    flags([-20, 250], [700, 190], 60, 12, ['#ff6991', '#ffd65c', '#6ad0c0', '#ffffff'], 46) +
    flags([1120, 190], [2120, 150], 80, 15, ['#ffd65c', '#ffffff', '#ff6991', '#6ad0c0'], 46);
  // The tape flies off her chest.
  const tape = pts => cut(limb(bend(pts, 5), 30), lin(['#ffffff', '#ffe0e8'], 0), { h: 5 });
  const orange = '#ff8a23',
    shorts = { c: '#3a2f8a', upTo: 0.3, w: [98, 66, 40], shoe: ['sneaker', '#ff4a5a'] },
    k = who('kaede');
  const legs =
    leg(k, [-24, 470], [-104, 616], [-262, 566], { ...shorts, turn: -26 }) +
    leg(k, [30, 470], [142, 552], [104, 716], { ...shorts, turn: -14 });
  s += rimmed(['#fff0b0', 0, -4], () =>
    figure('kaede', {
      at: [905, 440],
      k: 1.04,
      roll: 4,
      lean: -7,
      head: {
        yaw: 0.3,
        pitch: 0.2,
        mouth: 'laugh',
        eyes: 'happy',
        over:
          fill('M-97 -66C-50 -104 50 -104 97 -66L95 -46C50 -82 -50 -82 -95 -46Z', '#ffffff') +
          fill('M-97 -59C-50 -96 50 -96 97 -59L96 -53C50 -90 -50 -90 -96 -53Z', '#ff4a5a'),
      },
      under:
        legs +
        mane(
          'kaede',
          [
            [70, -60],
            [150, -70],
            [240, -50],
          ],
          [60, 50, 34],
          3,
        ),
      hem: 356,
      wear: [
        'knit',
        {
          c: orange,
          neck: '#ffffff',
          low: 1,
          inside: side(
            g =>
              fill(half('M-92 20L-72 20L-64 360L-84 360Z', g), '#ffffff', 0.9) +
              fill(half('M-86 20L-78 20L-70 360L-78 360Z', g), '#ff4a5a'),
          ),
        },
      ],
      scarf: () =>
        cut('M-58 104L58 104L56 206L-56 206Z', '#ffffff', { h: 3 }) +
        fill('M-16 128L10 116L10 190L24 190L24 200L-20 200L-20 190L-6 190L-6 136L-16 140Z', '#e03a2a'),
      cape: () =>
        cut('M-94 296C-40 314 40 314 94 296L108 356L-108 356Z', '#3a2f8a', { h: 5 }) + line('M-96 312C-40 330 40 330 96 312', '#ffffff', 6),
      left: { to: [-232, -88], hand: 'uuuu out', sleeve: { c: orange, upTo: 0.16, w: [64, 58, 50] } },
      right: { to: [232, -112], hand: 'uccc in', sleeve: { c: orange, upTo: 0.16, w: [64, 58, 50] } },
    }),
  );
  s += tape([
    [420, 560],
    [520, 640],
    [640, 600],
    [780, 690],
    [905, 724],
    [1030, 700],
    [1150, 610],
    [1270, 660],
    [1400, 560],
  ]);
  const medal =
    line('M-24 -58L0 -26L24 -58', '#ff4a5a', 8) +
    cut(oval(0, -18, 17), lin(['#fff0a0', '#f0a02a']), { h: 3 }) +
    fill(star(0, -18, 10), '#fff6d0');
  s += dog(1500, 1000, 1.45, '#e8904a', { over: medal });
  s += put(
    cut('M-60 0C-70 -14 -40 -20 0 -18L50 -18C64 -30 60 -50 70 -54C84 -54 84 -16 60 0Z', '#ffd9a8', { h: 3 }) +
      cut(oval(-4, -42, 34), lin(['#d87ab0', '#8a3a8a']), { h: 3 }) +
      line('M-4 -42C4 -52 14 -40 4 -30C-10 -22 -26 -36 -18 -54C-8 -70 22 -64 24 -42', '#ffe0f0', 5) +
      line('M68 -50L62 -72M76 -52L82 -72M-14 -72L-14 -122', '#5a2f3a', 4) +
      fill(box(-14, -124, 46, 32), '#ffffff') +
      text('2', 9, -98, 28, '#5a3ab0'),
    440,
    1046,
    1,
  );
  return (
    s +
    scatter(
      40,
      [260, 160, 1560, 800],
      [[905, 430, 210, 230]],
      (x, y, i) =>
        put(
          fill(i % 2 ? box(-10, -6, 20, 12, 2) : spark(0, 0, 14), ['#fff6d0', '#ff6991', '#ffffff', '#6ad0c0'][i % 4]),
          x,
          y,
          0.7 + (i % 4) * 0.24,
          i * 53,
        ),
      14,
    )
  );
};
