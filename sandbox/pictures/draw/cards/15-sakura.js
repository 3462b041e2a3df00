// Her thread flowers. The dress on the stand has begun to, and a bird brings the other end.
// prettier-ignore
const { lin, glow, each, scatter, figure, fill, line, cut, put, blossom, petal, leaf, oval, box, mix, S, rimmed, bend, curtain } = require('../kit.js');
exports.title = '咲きはじめの衣装部屋';
exports.shade = '#5a1440';
exports.draw = () => {
  let s =
    `<rect width="2100" height="1200" fill="${lin(['#ffe9ee', '#ffd0dc', '#f4a8c0'])}"/>` +
    each(18, i => fill(box(i * 120, -10, 56, 900), '#ffffff', 0.28));
  // A bay of windows, full of morning.
  s +=
    cut('M560 780L560 330C560 130 720 40 905 40C1090 40 1250 130 1250 330L1250 780Z', '#ffffff', { h: 10 }) +
    fill('M590 760L590 336C590 156 740 70 905 70C1070 70 1220 156 1220 336L1220 760Z', lin(['#bfe8f4', ['#eafaf0', 1, 0.6], '#fff4dc'])) +
    glow(905, 400, 360, '#ffffff', 0.95) +
    cut('M590 720C700 640 800 690 905 660C1010 690 1120 640 1220 712L1220 760L590 760Z', '#a8dcb0', { h: 0 }) +
    line('M770 92L770 760M1040 92L1040 760M590 330L1220 330', '#ffffff', 11);
  s +=
    curtain([470, 500, 540], [690, 600, 620], 30, 800, 4, '#fff4f8', '#ffc8d8', { h: 8 }) +
    curtain([1120, 1210, 1190], [1340, 1310, 1270], 30, 800, 4, '#fff4f8', '#ffc8d8', { h: 8 });
  // Clothes wait on their rail.
  const dress = (x, w, c, kind) => {
    const m = mix(c, '#7a1c50', 0.3);
    return (
      line(`M${x} 176C${x + 14} 150 ${x - 14} 140 ${x} 176M${x - w * 0.4} 216L${x} 184L${x + w * 0.4} 216`, '#c88a5a', 6) +
      cut(
        kind
          ? `M${x - w * 0.42} 212L${x - w * 0.14} 200L${x} 230L${x + w * 0.14} 200L${x + w * 0.42} 212L${x + w * 0.6} 420L${x + w * 0.44} 430L${x + w * 0.4} 640L${x - w * 0.4} 640L${x - w * 0.44} 430L${x - w * 0.6} 420Z`
          : `M${x - w * 0.3} 208L${x - w * 0.1} 204L${x} 224L${x + w * 0.1} 204L${x + w * 0.3} 208L${x + w * 0.26} 350L${x + w * 0.62} 700C${x + w * 0.3} 730 ${x - w * 0.3} 730 ${x - w * 0.62} 700L${x - w * 0.26} 350Z`,
        lin([mix(c, '#ffffff', 0.25), c], 80),
        { h: 7, inside: [-0.3, 0, 0.3].map(t => line(`M${x + w * t * 0.4} 340L${x + w * t} 740`, m, 5, 0.4)).join('') },
      )
    );
  };
  s +=
    line('M-20 172L470 172', '#c88a5a', 15) +
    fill(box(440, 160, 14, 700), '#c88a5a') +
    dress(40, 120, '#7a8af0', 1) +
    dress(150, 120, '#ffd27a') +
    dress(262, 126, '#ff8aa8', 1) +
    dress(380, 130, '#8ad0c0');
  s +=
    cut(box(-20, 800, 2140, 420), lin(['#e8a888', '#b86a70']), { h: 10 }) +
    each(13, i => line(`M${905 + (i - 6) * 170} 800L${905 + (i - 6) * 420} 1210`, '#8a4458', 3, 0.4));
  // The dress on its stand.
  s += put(
    line('M0 330L0 470M0 470L-90 500M0 470L90 500M0 470L0 506', '#a8643a', 15) +
      cut(
        'M-70 -150C-100 -140 -112 -110 -104 -70C-96 -20 -74 10 -72 50C-74 80 -92 100 -96 120L96 120C92 100 74 80 72 50C74 10 96 -20 104 -70C112 -110 100 -140 70 -150C50 -156 36 -160 34 -196L-34 -196C-36 -160 -50 -156 -70 -150Z',
        lin(['#fff2e0', '#e0b898']),
        { h: 8 },
      ) +
      cut(box(-36, -214, 72, 22, 8), '#a8643a', { h: 3 }) +
      cut(
        'M-104 -70C-60 -40 -30 -60 0 -84C30 -60 60 -40 104 -70C96 -20 74 10 72 50C120 130 190 250 220 360C160 400 60 410 0 400C-60 410 -160 400 -220 360C-190 250 -120 130 -72 50C-74 10 -96 -20 -104 -70Z',
        lin(['#ffd0dc', ['#ff9ab8', 1, 0.6], '#f06a94']),
        { h: 8, inside: [-150, -80, 0, 80, 150].map(x => line(`M${x * 0.3} 50Q${x * 0.7} 200 ${x} 410`, '#d84a80', 5, 0.4)).join('') },
      ) +
      each(34, i => {
        const t = ((i * 29) % 34) / 34,
          y = 380 - t * t * 330,
          w = 70 + (y - 50) * 0.44;
        return blossom((((i * 61) % 100) / 50 - 1) * w, y, 20 + (i % 3) * 7, ['#ffffff', '#ffd8e4', '#ffb0c8'][i % 3], i * 25);
      }) +
      blossom(78, -96, 34, '#ffffff', 10) +
      blossom(40, -60, 22, '#ffd8e4', 30),
    1560,
    470,
    1.12,
  );
  const shirt = { c: '#ffffff', cuff: '#ffb0c4', cuffLong: 14, w: [80, 76, 48] };
  const needle = line('M48 -84L72 -204', '#8a9ac0', 7) + line('M48 -84L72 -204', '#ffffff', 3) + line(oval(72, -208, 5, 10), '#8a9ac0', 4);
  const fabric = 'M-20 1210C60 1050 240 960 420 980C600 930 700 1010 860 960C1000 1000 1160 930 1300 990C1500 960 1660 1030 1760 1210Z';
  s += rimmed(['#ffffff', 0, -4], () =>
    figure('sakura', {
      at: [905, 440],
      roll: -8,
      lean: 5,
      head: {
        yaw: -0.3,
        mouth: 'open',
        eyes: 'open',
        gaze: [-0.3, -0.15],
        over: blossom(-74, -84, 30, '#ffd0dc') + blossom(-96, -50, 20, '#ffffff', 20),
      },
      wear: [
        'vest',
        {
          kind: 'apron',
          c: '#f0608c',
          shirt: '#ffffff',
          buttons: '#ffe08a',
          pattern: each(16, i => blossom(-80 + ((i * 47) % 170), 90 + i * 26, 11, '#ffd0dc', i * 20)),
        },
      ],
      cape: () =>
        line('M-44 -12C-70 40 -66 140 -60 250M44 -12C66 40 64 110 60 190', '#ffd65c', 17) +
        each(14, i => line(`M${-66 + i * 0.3} ${30 + i * 16}L${-56 + i * 0.3} ${30 + i * 16}`, '#7a4a1c', 3)) +
        each(10, i => line(`M${54 + i * 0.2} ${30 + i * 16}L${64 + i * 0.2} ${30 + i * 16}`, '#7a4a1c', 3)),
      left: { to: [-256, -6], elbow: [-234, 160], hand: 'hold', turn: -6, flip: 0, sleeve: shirt, holds: needle },
      right: { to: [118, 352], elbow: [222, 316], hand: 'hold', turn: -26, flip: 1, sleeve: shirt },
    }),
  );
  s +=
    cut(fabric, lin(['#ffe0ea', ['#ff9ab8', 1, 0.45], '#e0508a']), {
      h: 12,
      inside: [
        [300, 980, 200, 1210],
        [560, 960, 520, 1210],
        [760, 990, 800, 1210],
        [1010, 980, 1090, 1210],
        [1250, 970, 1390, 1210],
        [1480, 980, 1620, 1210],
      ]
        .map(([a, b, c, d], i) =>
          fill(
            `M${a} ${b}Q${(a + c) / 2 + 30} ${b + 90} ${c} ${d}L${c + 70} ${d}Q${(a + c) / 2 + 80} ${b + 80} ${a} ${b}Z`,
            i % 2 ? '#ffffff' : '#c03a78',
            0.3,
          ),
        )
        .join(''),
    }) +
    each(24, i =>
      blossom(120 + ((i * 211) % 1560), 1040 + ((i * 67) % 130), 22 + (i % 4) * 7, ['#ffffff', '#ffd8e4', '#fff0c8'][i % 3], i * 31),
    );
  // The thread, which buds on its way to the bird.
  const thread = bend(
    [
      [616, 168],
      [520, 110],
      [420, 190],
      [460, 330],
      [380, 470],
      [470, 640],
      [420, 800],
      [560, 940],
    ],
    8,
  );
  s +=
    line(S(thread), '#e03a78', 5) +
    thread
      .filter((_, i) => i % 5 === 3)
      .map(
        (p, i) => leaf(p[0], p[1], 26, 8, i * 80, '#7ac88a', 2) + blossom(p[0], p[1], 15 + i * 2.4, i % 2 ? '#ff9ab8' : '#ffffff', i * 40),
      )
      .join('');
  const over = bend(
    [
      [616, 168],
      [740, 100],
      [905, 140],
      [1080, 100],
      [1200, 190],
      [1312, 244],
    ],
    6,
  );
  s +=
    line(S(over), '#e03a78', 5) +
    over
      .filter((_, i) => i % 5 === 3)
      .map(
        (p, i) => leaf(p[0], p[1], 24, 8, i * 80, '#7ac88a', 2) + blossom(p[0], p[1], 17 - i * 1.5, i % 2 ? '#ff9ab8' : '#ffffff', i * 40),
      )
      .join('');
  s += put(
    cut('M-46 -2C-30 -30 0 -34 20 -20C40 -60 80 -74 110 -66C90 -46 80 -20 60 -4C40 26 0 30 -16 16L-46 -2Z', '#7ab8f0', {
      h: 4,
      inside: fill('M-30 4C0 24 40 20 60 -4C40 30 0 34 -30 4Z', '#ffffff'),
    }) +
      cut('M10 -16C0 -60 20 -90 50 -100C50 -70 50 -40 34 -12Z', '#5a98e0', { h: 3 }) +
      fill(oval(-14, -10, 4), '#2a1433') +
      fill('M-44 -6L-62 0L-42 4Z', '#ffb02e'),
    1370,
    250,
    1.1,
  );
  return (
    s +
    scatter(
      40,
      [260, 160, 1560, 820],
      [[905, 430, 230, 250]],
      (x, y, i) => petal(x, y, 9 + (i % 4) * 3, i * 53, ['#ff9ab8', '#ffffff', '#ffc2d4'][i % 3]),
      81,
    )
  );
};
