// What the player owns. 128 x 128 each, on no ground of their own.
const fs = require('fs');
const { svg, f, mix, lin, rad, p, line, g, clip, rr, circle, star, spark, flake, text, bolt, gem } = require('./things');
const W = '#FFFFFF',
  INK = '#2B1F5C';
/// One of the app's own icons, which are 48 x 48.
const appIcon = name => {
  const [, look, shapes] = fs
    .readFileSync(`${__dirname}/../../../../content/pictures/icons/${name}.svg`, 'utf8')
    .match(/viewBox="[^"]*"([^>]*)>([^]*)<\/svg>/);
  return `<g transform="translate(7 12) scale(.98) translate(-24 -24)"${look}>${shapes}</g>`;
};
const THEME = [
  '#B22222',
  '#7DA852',
  '#FFC02D',
  '#FD1493',
  '#A553EB',
  '#FE8A23',
  '#6495ED',
  '#8BCCD6',
  '#E9DC69',
  '#9A98C1',
  '#3F60BE',
  '#C437BC',
  '#E04D21',
  '#388138',
  '#DF507F',
  '#F09C65',
  '#7043BB',
  '#61C892',
  '#13BFFC',
  '#5E76BC',
  '#DE7DF3',
];
// A ticket, its stub at the right
const ticketPath = (w, h, at, r = 7) => {
  const x = -w / 2,
    y = -h / 2,
    k = x + w * at;
  return `M${x + 9} ${y}H${k - r}A${r} ${r} 0 0 0 ${k + r} ${y}H${x + w - 9}A9 9 0 0 1 ${x + w} ${y + 9}V${-y - 9}A9 9 0 0 1 ${x + w - 9} ${-y}H${k + r}A${r} ${r} 0 0 0 ${k - r} ${-y}H${x + 9}A9 9 0 0 1 ${x} ${-y - 9}V${y + 9}A9 9 0 0 1 ${x + 9} ${y}Z`;
};
const ticket = ([a, b, c], art, stub = '', behind = 1) => {
  const d = ticketPath(104, 64, 0.72),
    l = -52 + 104 * 0.72;
  return g(
    'translate(64 65)',
    (behind ? g('rotate(7) translate(2 3)', p(d, mix(c, INK, 0.25))) : '') +
      g(
        'rotate(-12)',
        p(d, lin([a, b, c], 0, 0, 0.4, 1)) +
          clip(d, p('M-60-40H-8L-34 40H-60Z', W, 'opacity=".16"') + p(`M${l} -40H60V40H${l}Z`, c, 'opacity=".45"')) +
          line(`M${l} -21V21`, W, 2.6, 'stroke-dasharray="0.1 7" opacity=".9"') +
          line('M-43-26H14M-43 26H14', W, 2, 'opacity=".55"') +
          art +
          g(`translate(${f(l + 15)} 0)`, stub) +
          p(d, 'none', `stroke="${W}" stroke-opacity=".7" stroke-width="2"`),
      ),
  );
};
// A capsule, half open, with a star in it
const capsule = (s, c = '#fff') =>
  g(
    `scale(${s})`,
    p(
      'M-24.5 5A25 25 0 0 1 22.8 -10.3ZM-3.9 -21.9L-1.1 -15.7L5.6 -15L0.6 -10.4L2 -3.8L-3.9 -7.2L-9.7 -3.8L-8.3 -10.4L-13.4 -15L-6.6 -15.7ZM-22.8 10.3A25 25 0 0 0 24.5 -5Z',
      c,
      'fill-rule="evenodd"',
    ),
  );
// A bottle's or a cup's label
const label = (x, y, n, s = 20, c = '#0E6E68') => text(n, x, y, s, c);
const wave = (y, w) => `M${-w} ${y}Q${-w / 2} ${y - 5} 0 ${y}T${w} ${y}`;
const shade = (d, x, o = 0.16) => clip(d, p(`M${x} 0H128V128H${x}Z`, INK, `opacity="${o}"`));
const all = {
  1: () => gem(64, 60, 1.08, -10, 'pink') + p(spark(103, 28, 14), W) + p(spark(24, 96, 9), W),
  2: () => gem(64, 60, 1.08, 10, 'blue') + p(spark(26, 26, 14), W) + p(spark(106, 94, 9), W),
  3: () => {
    const c = (x, y, r, k) =>
      p(circle(x, y + 5, r), '#B8641A') +
      p(circle(x, y, r), lin(['#FFE9A0', '#FFC02D', '#F29A1F'])) +
      p(circle(x, y, r * 0.74), 'none', 'stroke="#fff" stroke-opacity=".75" stroke-width="3"') +
      p(star(x, y + 1, r * 0.5, 0.48), '#FFF4C6');
    return c(44, 82, 25) + c(86, 84, 24) + c(64, 50, 35);
  },
  4: () => ticket(['#FFB5F2', '#FF6FD8', '#B04BF0'], g('translate(-14 0)', capsule(0.95)), p(star(0, 0, 9, 0.48), W)),
  312: () => ticket(['#CFF2FF', '#5CB8FF', '#3B62E0'], g('translate(-14 0)', capsule(0.95)), line(flake(0, 0, 11), W, 2.4)),
  311: () =>
    ticket(
      ['#FFF3B8', '#FFC43D', '#F2871F'],
      g(
        'translate(-15 0)',
        text('SSR', 0, 10, 29, '#fff', 'stroke="#B03C8E" stroke-width="7" stroke-linejoin="round" paint-order="stroke"'),
      ),
      p(star(0, 0, 10, 0.48), '#FF5FB0'),
    ) +
    p(spark(22, 26, 12), W) +
    p(spark(108, 98, 9), W),
  313: () =>
    ticket(
      ['#FFFFFF', '#C9D0F2', '#8088C8'],
      g(
        'translate(-15 0)',
        text('SR', 0, 11, 31, '#fff', 'stroke="#5A4FA8" stroke-width="7" stroke-linejoin="round" paint-order="stroke"'),
      ),
      p(star(0, 0, 10, 0.48), '#FFD15C'),
    ),
  107: () =>
    ticket(
      ['#A6FFE8', '#33E3BE', '#1395A8'],
      g('translate(-15 0)', p('M-22-15L0 0L-22 15ZM0-15L22 0L0 15Z', W, `stroke="${W}" stroke-width="5" stroke-linejoin="round"`)),
      p(spark(0, 0, 10), W),
    ),
  108: () =>
    ticket(
      ['#D9CCFF', '#8E7BFF', '#5A3FD0'],
      g('translate(-15 0)', p('M-22-15L0 0L-22 15ZM0-15L22 0L0 15Z', W, `stroke="${W}" stroke-width="5" stroke-linejoin="round"`)),
      line('M-5-9V8M-10 3L-5 9L0 3M6 9V-8M1-3L6-9L11-3', W, 3),
    ),
  // Drinks: the lid of a flask, a bottle, and one that lasts all night
  5: () => {
    const d = 'M34 50H94L88 96Q86 108 74 108H54Q42 108 40 96Z';
    return (
      line('M94 62Q114 60 112 76Q110 90 91 88', '#C9E9F2', 8) +
      p(d, lin(['#FFFFFF', '#D5E9F5'])) +
      clip(d, p('M34 68H94V84H34Z', '#33E3BE') + p('M76 40H100V112H70Z', '#5A6FB8', 'opacity=".22"')) +
      p('M34 50A30 9 0 0 1 94 50A30 9 0 0 1 34 50Z', '#F5FBFF') +
      p('M40 50A24 6 0 0 1 88 50A24 6 0 0 1 40 50Z', '#2CCBAF') +
      p('M46 49A17 3.500 0 0 1 70 47Q60 50 46 49Z', '#B8FFEE') +
      line('M54 38Q49 30 54 23T54 10M72 38Q67 30 72 23T72 12', W, 4, 'opacity=".7"') +
      g('translate(60 76) scale(.42)', p(bolt, W))
    );
  },
  6: () => {
    const d = 'M48 38Q48 44 42 50Q34 58 34 70V102Q34 114 46 114H82Q94 114 94 102V70Q94 58 86 50Q80 44 80 38Z';
    return (
      p(rr(50, 12, 28, 18, 6), lin(['#FFB8D6', '#F05FA0'])) +
      p('M50 24H78V30H50Z', '#C9407F') +
      p('M52 30H76V40H52Z', '#DDF6FF') +
      p(d, lin(['#E4FBFF', '#A8EEF2'])) +
      clip(
        d,
        p('M20 60Q40 52 64 60T108 60V120H20Z', lin(['#5FF5D6', '#17BFA8'])) +
          p('M80 30H110V120H76Z', INK, 'opacity=".14"') +
          p('M40 56Q38 62 39 96', 'none', `stroke="${W}" stroke-width="6" stroke-linecap="round" opacity=".8"`),
      ) +
      p(rr(44, 70, 40, 32, 9), W) +
      g('translate(64 86) scale(.56)', p(bolt, '#14B89C'))
    );
  },
  7: () => {
    const d = 'M46 30Q46 38 36 45Q24 54 24 70V102Q24 118 40 118H88Q104 118 104 102V70Q104 54 92 45Q82 38 82 30Z';
    return (
      p(rr(46, 6, 36, 16, 6), lin(['#FFF0A8', '#F2A93B'])) +
      p('M49 19H79V31H49Z', '#FFF6D8') +
      p(d, lin(['#FFF7DA', '#FFE08A'])) +
      clip(
        d,
        p('M14 56Q40 48 64 56T114 56V124H14Z', lin(['#FFD15C', '#FF8A3D'])) +
          [
            [44, 66, 3],
            [88, 62, 4],
            [92, 80, 2.5],
            [36, 84, 2.5],
          ]
            .map(([x, y, r]) => p(circle(x, y, r), '#FFF3C4', 'opacity=".8"'))
            .join('') +
          p('M88 30H114V124H82Z', '#7A2A5C', 'opacity=".16"') +
          p('M31 62Q29 70 30 100', 'none', `stroke="${W}" stroke-width="6" stroke-linecap="round" opacity=".85"`),
      ) +
      p(rr(38, 70, 52, 36, 10), W) +
      g('translate(64 88) scale(.66)', p(bolt, '#FF7A3D')) +
      p(spark(108, 28, 13), W) +
      p(spark(19, 36, 9), W)
    );
  },
  // Tokens
  8: () =>
    p(circle(64, 68, 46), '#1B4FA8') +
    p(circle(64, 62, 46), lin(['#8FD8FF', '#3B9BFF', '#2C62DE'])) +
    p(circle(64, 62, 37), 'none', `stroke="${W}" stroke-opacity=".6" stroke-width="3"`) +
    g(
      'translate(64 62)',
      g(
        'translate(-9 3) rotate(-14)',
        p(rr(-15, -21, 30, 42, 6), '#BFE4FF') + p(rr(-15, -21, 30, 42, 6), 'none', `stroke="${W}" stroke-width="3"`),
      ) + g('translate(10 -1) rotate(12)', p(rr(-15, -21, 30, 42, 6), W) + p('M0 13C-17 0-10-13 0-5C10-13 17 0 0 13Z', '#FF6FA8')),
    ) +
    p('M30 40Q42 22 62 21Q44 28 34 46Z', W, 'opacity=".65"'),
  9: () =>
    // The ribbon is a loop: behind, one sees its inner side.
    p('M32 20Q32 4 48 4H80Q96 4 96 20L90 24Q88 17 80 17H48Q40 17 38 24Z', '#4A38B8') +
    p('M96 18Q96 26 92 32L76 56H56L78 26Q82 20 80 14Q96 8 96 18Z', '#9B8BFF') +
    p('M32 18Q32 26 36 32L52 56H72L50 26Q46 20 48 14Q32 8 32 18Z', '#6F59F0') +
    line('M40 16Q38 23 43 30L60 55', W, 5, 'opacity=".5"') +
    p(circle(64, 83, 36), '#A85A12') +
    p(circle(64, 79, 36), lin(['#FFF3B8', '#FFC02D', '#E8871F'])) +
    p(circle(64, 79, 28), lin(['#F2A030', '#FFD76A'])) +
    p('M44 90L41 68L54 77L64 61L74 77L87 68L84 90ZM45 95H83V100H45Z', '#FFF7D6') +
    p('M36 62Q44 48 60 45Q46 54 41 68Z', W, 'opacity=".7"'),
  10: () => {
    const d =
      'M98 12C74 12 52 24 40 42L46 50L34 52C29 62 26 74 26 86L33 88L27 94C29 98 31 100 33 100C46 100 58 95 68 87L64 78L76 80C94 64 102 38 98 12Z';
    return (
      p(d, lin(['#FFD6F0', '#FF8FD8', '#E84FB8'], 1, 0, 0, 1)) +
      clip(
        d,
        p('M98 12C84 50 60 80 33 100L110 110V10Z', '#C93BA8', 'opacity=".35"') +
          line('M42 52L58 62M34 66L50 74M54 40L68 49M68 28L80 36', W, 4, 'opacity=".55"'),
      ) +
      line('M92 22C78 54 52 84 20 116', '#fff', 5) +
      p(spark(104, 84, 12), W)
    );
  },
  11: () =>
    g(
      'translate(64 64) rotate(38)',
      p('M-5.500 2H5.500V54H-5.500Z', lin(['#FFE08A', '#E8871F'], 0, 0, 1, 0)) +
        p('M5 34H20V42H5ZM5 46H16V54H5Z', '#F2A030') +
        p('M0 12C-40-16-24-50 0-30C24-50 40-16 0 12Z', lin(['#FFF3B8', '#FFC02D', '#F09A2F'])) +
        p('M0 0C-22-16-15-34 0-21C15-34 22-16 0 0Z', '#7A2FB8') +
        p('M0-4C-14-14-10-26 0-18Z', '#B86CF0') +
        p('M-22-24Q-20-34-11-35Q-18-30-18-20Z', W, 'opacity=".85"'),
    ) +
    p(spark(102, 88, 11), W) +
    p(spark(24, 28, 8), W),
  // For the next puzzle
  12: () => {
    const d = rr(14, 38, 100, 66, 16);
    return (
      p(rr(14, 46, 100, 66, 16), '#6B1D2E') +
      p(d, lin(['#D9485A', '#A82A45'])) +
      p(rr(22, 45, 84, 51, 10), '#2B1020') +
      clip(
        rr(22, 45, 84, 51, 10),
        p('M22 45H74V96H22Z', '#FFFDF4') +
          p('M28 52H68V89H28Z', '#2A4A3C') +
          [0, 1, 2].map(i => line(`M${30 + i * 12} 56L${40 + i * 12} 86`, '#3F6E58', 3)).join('') +
          p('M74 45H106V70H74Z', '#FFD34D') +
          line('M78 52H102M78 60H102', '#F2A93B', 4) +
          p('M74 70H106V96H74Z', '#7FCB5A') +
          p(circle(83, 82, 8), '#FF6B4A') +
          p(circle(97, 85, 7), '#FF8A5C') +
          p(circle(80, 79, 2.5), W, 'opacity=".8"'),
      ) +
      p(rr(22, 45, 84, 51, 10), 'none', 'stroke="#fff" stroke-opacity=".5" stroke-width="2"') +
      line('M44 30L112 18', '#E8B878', 6) +
      line('M42 22L110 12', '#F2D09A', 6)
    );
  },
  13: () => {
    const d = 'M30 50C10 66 10 112 46 112H82C118 112 118 66 98 50Z';
    return (
      p(circle(64, 25, 10), 'none', 'stroke="#FFC02D" stroke-width="6"') +
      p(d, lin(['#4FD6C0', '#1C8FA0'])) +
      clip(
        d,
        [
          [36, 70],
          [64, 66],
          [92, 70],
          [50, 90],
          [78, 90],
          [22, 92],
          [106, 92],
          [36, 110],
          [64, 110],
          [92, 110],
        ]
          .map(([x, y]) => p(circle(x, y, 9), '#8FF0DC', 'opacity=".55"') + p(circle(x, y, 4), '#1C8FA0'))
          .join('') + p('M84 40H124V120H76Q96 80 84 40Z', '#12305C', 'opacity=".22"'),
      ) +
      p('M26 52Q64 20 102 52L97 59Q64 33 31 59Z', lin(['#FFF0A8', '#F2A93B'])) +
      p(circle(56, 34, 7.5), '#FFD76A') +
      p(circle(72, 34, 7.5), '#FFB53D') +
      p(circle(54, 32, 2.5), W)
    );
  },
  14: () =>
    g(
      'translate(64 64) rotate(9)',
      line('M0-50Q-18-60-8-38M0-50Q14-64 20-46', '#FFC02D', 4) +
        p('M-30-46H30V50L0 36L-30 50Z', lin(['#FFF6DC', '#FFE0A8'])) +
        p('M8-46H30V50L8 40Z', '#B8641A', 'opacity=".12"') +
        g(
          'translate(0 -8)',
          [0, 90, 180, 270]
            .map((a, i) =>
              g(
                `rotate(${a + 45})`,
                p('M0 0C-17-6-18-26 0-20C18-26 17-6 0 0Z', i % 2 ? '#4FC46A' : '#6FDB7A') + line('M0-3V-14', '#C9F7B8', 2),
              ),
            )
            .join('') + line('M2 4Q8 18 2 28', '#3FA85C', 4),
        ) +
        p('M-30-46H30V50L0 36L-30 50Z', 'none', 'stroke="#fff" stroke-opacity=".7" stroke-width="2"'),
    ),
  // Events
  201: () =>
    p(
      circle(64, 64, 52),
      rad([
        [0, '#BFE8FF', 0.75],
        [0.6, '#6FB8FF', 0.3],
        [1, '#3B62E0', 0],
      ]),
    ) +
    line(flake(64, 64, 46), '#3B7BE8', 12) +
    line(flake(64, 64, 46), lin(['#FFFFFF', '#A8DCFF']), 7) +
    p(circle(64, 64, 6), W),
  202: () => {
    const d = 'M20 46H92V86Q92 112 66 112H46Q20 112 20 86Z';
    return (
      line('M92 58H100Q114 58 114 72T98 88H92', '#D9485A', 10) +
      p(d, lin(['#FF8A72', '#E0455C'])) +
      clip(d, p('M70 40H96V116H60Q76 84 70 40Z', '#7A1A45', 'opacity=".28"')) +
      p('M20 46A36 12 0 0 1 92 46A36 12 0 0 1 20 46Z', '#FFF3EC') +
      p('M27 47A29 8.500 0 0 1 85 47A29 8.500 0 0 1 27 47Z', '#7A4030') +
      p(rr(38, 36, 17, 14, 5), W) +
      p(rr(56, 38, 16, 13, 5), '#FFE6EE') +
      p(star(54, 80, 15, 0.48), '#FFE38A') +
      line('M44 28Q38 20 44 13T44 4M66 28Q60 20 66 13T66 5', W, 4, 'opacity=".65"')
    );
  },
  // What gachas leave behind: a capsule, half of it clear, with a star in it
  ...Object.fromEntries(
    [
      [301, ['#FFD0F4', '#FF6FD8', '#A93BE0'], 0],
      [302, ['#D5F1FF', '#63B8FF', '#3B62E0'], 1],
      [303, ['#FFE3B8', '#FF9A4D', '#D9485A'], 2],
    ].map(([id, [a, b, c], k]) => [
      id,
      () =>
        g(
          'translate(64 64) rotate(24)',
          p('M-44-6C-44-38-24-54 0-54S44-38 44-6Z', lin([mix(a, '#ffffff', 0.5), mix(b, '#ffffff', 0.45)]), 'opacity=".82"') +
            p('M14-52C36-46 44-30 44-6H26Q30-34 14-52Z', c, 'opacity=".22"') +
            g(
              'translate(-2 -19) rotate(-24)',
              k == 1
                ? line(flake(0, 0, 19), '#2C62DE', 7) + line(flake(0, 0, 19), W, 4)
                : p(star(0, 0, 20, 0.5), '#FFD34D') +
                    p(star(0, 0, 20, 0.5), 'none', 'stroke="#fff" stroke-width="2.600" stroke-linejoin="round"'),
            ) +
            p('M-44 6C-44 36-24 52 0 52S44 36 44 6Z', lin([a, b, c])) +
            p('M20 48C38 40 44 26 44 6H28Q32 30 20 48Z', '#2B1F5C', 'opacity=".2"') +
            p(rr(-49, -8, 98, 16, 8), lin(['#FFFFFF', '#D9CFF5'])) +
            line('M-33-16Q-31-36-17-44', W, 6, 'opacity=".9"') +
            (k == 2 ? line('M-14 26A14 14 0 1 0 0 16M0 16L-6 10M0 16L-7 22', W, 4.5) : line('M-30 16Q-27 30-18 37', W, 5, 'opacity=".6"')),
        ) + p(spark(108, 26, 11), W),
    ]),
  ),
  // Once a year
  215: () => {
    const d = 'M16 58H112Q110 104 82 112H46Q18 104 16 58Z';
    return (
      line('M42 34Q36 26 42 18T42 4M64 30Q58 22 64 14T64 2M86 34Q80 26 86 18T86 6', W, 4, 'opacity=".6"') +
      p(d, lin(['#D9485A', '#8C1F45'])) +
      clip(
        d,
        p('M84 50H120V120H66Q92 96 84 50Z', '#3a0f3c', 'opacity=".3"') +
          line('M14 74H114', '#FFD76A', 5) +
          [28, 52, 76, 100].map(x => line(`M${x - 8} 88L${x} 80L${x + 8} 88`, '#FFD76A', 3)).join(''),
      ) +
      p('M12 58A52 15 0 0 1 116 58A52 15 0 0 1 12 58Z', '#6B1D3A') +
      p('M19 58A45 11.500 0 0 1 109 58A45 11.500 0 0 1 19 58Z', '#B8743A') +
      line('M28 60Q40 50 54 58T82 57M34 64Q50 56 66 63T100 58M40 53Q54 48 70 53T96 53', '#E8CFA0', 4.5) +
      g(
        'translate(82 50) rotate(-18)',
        p('M-24-7Q0-18 20-6L27-11L25 2L18 4Q-4 12-24 6Z', '#F2A93B') +
          p('M18-7L32-15L29-3L33 6L18 4Z', '#FF5C4A') +
          line('M-15-4L-11 4M-3-7L1 5M9-7L12 3', '#FFD98A', 3),
      ) +
      p(circle(42, 52, 10), W) +
      line('M42 47Q48 50 44 54T38 52', '#FF6FA8', 3)
    );
  },
  203: () =>
    p(circle(64, 66, 48), '#1E6FA8', 'opacity=".4"') +
    p(
      circle(64, 62, 48),
      rad(
        [
          [0, '#FFFFFF', 0.95],
          [0.55, '#BDEBFF', 0.85],
          [1, '#5CB8F0', 0.95],
        ],
        0.4,
        0.35,
        0.7,
      ),
    ) +
    p('M36 66Q52 42 78 54L96 42Q92 60 96 76L78 70Q54 84 36 66Z', lin(['#FF8A5C', '#E0343C'])) +
    p('M78 54L96 42Q92 60 96 76L78 70Q72 62 78 54Z', '#FFB08A') +
    p(circle(49, 62, 4), INK) +
    p('M60 50Q66 40 76 46L70 54Z', '#FF6B4A') +
    p('M28 52Q34 30 58 24Q40 36 36 56Z', W, 'opacity=".9"'),
  204: () =>
    p(
      circle(64, 64, 46),
      rad(
        [
          [0, '#EFFFF6', 1],
          [0.6, '#7FE8C8', 1],
          [1, '#159C8A', 1],
        ],
        0.4,
        0.36,
        0.66,
      ),
    ) +
    p('M34 78Q56 40 96 52Q72 56 58 92Q44 94 34 78Z', W, 'opacity=".45"') +
    p('M48 98Q78 88 84 52Q98 74 84 94Q66 108 48 98Z', '#0E7F8A', 'opacity=".35"') +
    p('M32 56Q38 34 58 28Q46 40 42 60Z', W, 'opacity=".95"') +
    p(spark(100, 28, 13), W),
  205: () =>
    g(
      'translate(64 64) rotate(-12)',
      line('M0-44Q-4-62 12-60T20-48', '#FFC02D', 4.5) +
        p('M-22-48H22V54H-22Z', lin(['#8A6BF0', '#4A2FB0'])) +
        p('M6-48H22V54H6Z', INK, 'opacity=".2"') +
        p('M-16-42H16V48H-16Z', 'none', 'stroke="#FFE38A" stroke-width="2.500"') +
        p('M6-26A16 16 0 1 0 12 0A13 13 0 0 1 6-26Z', '#FFE38A') +
        p(star(8, 22, 7, 0.46), '#FFE38A') +
        p(star(-8, 32, 5, 0.46), '#FFE38A'),
    ),
  206: () =>
    p(
      circle(64, 50, 52),
      rad([
        [0, '#FFF3B8', 0.8],
        [1, '#FFD25C', 0],
      ]),
    ) +
    p('M64 14C42 14 30 30 30 48C30 64 44 70 48 84H80C84 70 98 64 98 48C98 30 86 14 64 14Z', lin(['#FFFDF0', '#FFE38A', '#FFC04A'])) +
    line('M54 82L50 56L58 62L64 54L70 62L78 56L74 82', '#E8871F', 4) +
    p(rr(47, 85, 34, 9, 4), '#C9C6E8') +
    p(rr(48, 96, 32, 8, 4), '#8F8BC0') +
    p('M54 106H74Q72 114 64 114T54 106Z', '#5A5590') +
    p('M40 46Q42 28 56 23Q48 34 47 50Z', W, 'opacity=".95"'),
  207: () =>
    line('M64 112Q60 92 64 78', '#3FA85C', 7) +
    p('M63 98Q44 96 38 80Q56 80 63 98Z', '#6FDB7A') +
    p('M65 104Q84 100 90 84Q72 86 65 104Z', '#4FC46A') +
    p(
      'M64 82C36 82 28 56 40 34Q46 44 52 46Q54 28 64 16Q74 28 76 46Q82 44 88 34C100 56 92 82 64 82Z',
      lin(['#FFD0E8', '#FF7FB4', '#E0457F']),
    ) +
    p('M64 82C48 74 46 50 64 22C82 50 80 74 64 82Z', '#FFB0D0') +
    p('M64 82C74 74 76 50 64 22C82 50 80 74 64 82Z', '#FF8FBC') +
    p(spark(104, 26, 12), W) +
    p(spark(24, 36, 9), W),
  208: () =>
    p('M60 62L36 112L50 106L56 118L68 70Z', '#E0457F') +
    p('M68 62L92 112L78 106L72 118L60 70Z', '#C2306C') +
    p('M62 58C40 20 14 26 16 50C18 74 44 76 62 62Z', lin(['#FFB5D6', '#FF5C9C'])) +
    p('M66 58C88 20 114 26 112 50C110 74 84 76 66 62Z', lin(['#FF9CC6', '#E0457F'])) +
    p('M24 48Q36 40 58 58Q36 64 24 48ZM104 48Q92 40 70 58Q92 64 104 48Z', '#A8285C', 'opacity=".5"') +
    p(rr(51, 46, 26, 26, 9), lin(['#FFD0E6', '#FF7FB0'])),
  209: () =>
    g(
      'translate(64 64) rotate(-10)',
      p(rr(-46, -32, 92, 66, 7), '#C9B8E8', 'transform="translate(3 5)"') +
        p(rr(-46, -32, 92, 66, 7), '#FFFDF4') +
        line('M-34-8H0M-34 4H-4M-34 16H-10', '#B9A9E0', 4) +
        p(rr(14, -24, 24, 28, 3), lin(['#4A6BE8', '#8A5BE0'])) +
        p(star(26, -10, 9, 0.46), '#FFE38A') +
        p(circle(24, 18, 10), 'none', 'stroke="#FF6FA8" stroke-width="3" opacity=".8"') +
        line('M12 15H36M12 21H36', '#FF6FA8', 2, 'opacity=".6"'),
    ) + p(spark(24, 24, 11), W),
  210: () =>
    g(
      'translate(64 64) rotate(16)',
      p(rr(-11, -54, 22, 12, 4), '#E8E4FA') +
        p(rr(-25, -44, 50, 96, 11), lin(['#FF9A5C', '#F0503C'], 0, 0, 1, 0)) +
        p('M-25-18H25V41Q25 52 14 52H-14Q-25 52-25 41Z', lin(['#3A3570', '#2A2558'], 0, 0, 1, 0)) +
        p('M-19-38H-9V46H-19Z', W, 'opacity=".3"') +
        g('translate(1 16) scale(.9)', p(bolt, '#FFE38A')),
    ) + p(spark(106, 30, 11), W),
  211: () =>
    line('M64 10V20', '#E8901F', 6) +
    p('M64 18C42 18 34 38 32 62Q30 80 20 90H108Q98 80 96 62C94 38 86 18 64 18Z', lin(['#FFF3B8', '#FFC02D', '#E8871F'])) +
    p('M80 24Q92 40 94 66Q98 82 108 90H78Q88 56 80 24Z', '#A85A12', 'opacity=".3"') +
    p(rr(16, 86, 96, 12, 6), lin(['#FFE9A0', '#E8871F'])) +
    p(circle(64, 106, 11), '#C9702A') +
    p('M42 60Q44 36 56 28Q50 42 50 64Z', W, 'opacity=".85"') +
    g('translate(66 62) scale(.5)', p('M-24 18Q-26-2-10-8L-8-26L4-16Q22-14 26 6L16 12L8 4Q2 18 10 28H-20Z', '#B8505C')) +
    p('M46 16Q64-2 64 14Q64-2 82 16Q70 26 64 16Q58 26 46 16Z', '#FF5C9C'),
  212: () => {
    const d = 'M18 56H110Q108 104 80 112H48Q20 104 18 56Z';
    return (
      line('M48 36Q42 28 48 20T48 6M78 36Q72 28 78 20T78 6', W, 4, 'opacity=".6"') +
      p(d, lin(['#4A4F9C', '#23255C'])) +
      clip(
        d,
        p('M82 50H118V120H66Q92 94 82 50Z', '#0a0a2c', 'opacity=".35"') +
          p('M14 78Q30 70 46 78T78 78 114 78', 'none', 'stroke="#FFE38A" stroke-width="4"'),
      ) +
      p('M14 56A50 15 0 0 1 114 56A50 15 0 0 1 14 56Z', '#2B2E70') +
      p('M21 56A43 11.500 0 0 1 107 56A43 11.500 0 0 1 21 56Z', '#6B2A3C') +
      p(rr(34, 44, 26, 18, 8), W) +
      p(rr(66, 46, 25, 17, 8), '#FFF0E4') +
      p(rr(39, 47, 10, 5, 2.5), '#E8C9A0') +
      p(circle(62, 62, 4), '#8A3A4C') +
      p(circle(52, 65, 3), '#8A3A4C')
    );
  },
  // Growth
  15: () => stone(['#D9D6F0', '#9A95C8', '#6A659E'], 1),
  16: () => stone(['#FFE9A0', '#F2A93B', '#B8641A'], 2),
  17: () => stone(['#FFC4F7', '#C46BF5', '#5B5FE8'], 3),
  18: () => book('#C9C6E8', '#8F8BC0', '#fff', star(0, -8, 13, 0.48)),
  19: () => book('#FFD76A', '#E8901F', '#FFF6D8', star(0, -8, 13, 0.48)),
  20: () => book('#FF8FD0', '#8A4BE8', '#FFE9FA', star(0, -8, 15, 0.48)) + p(spark(106, 26, 12), W),
  ...Object.fromEntries(
    [
      ['#FF8FA8', '#E0456C'],
      ['#7FB4FF', '#3566DE'],
      ['#C5E07A', '#7FA82E'],
    ].flatMap(([a, b], k) =>
      [0, 1, 2].map(l => [
        21 + k * 3 + l,
        () =>
          book(
            l == 2 ? mix(a, k == 2 ? '#FFF3A0' : '#FF9CF0', 0.35) : a,
            l == 2 ? mix(b, k == 2 ? '#0E8F86' : '#7A2FD8', 0.42) : l ? b : mix(b, '#8F8BC0', 0.45),
            l == 1 ? '#FFE9A0' : W,
            sign(k),
          ) + (l ? p(spark(106, 26, l * 6 + 2), l == 1 ? '#FFF3C4' : W) : ''),
      ]),
    ),
  ),
  32: () =>
    ticket(
      ['#FFF3DC', '#F2CFA0', '#C98F5C'],
      line('M-36 6H8M-36-8H-8', '#8A5230', 4, 'opacity=".55"') + p('M-4-14H8V-6H-4Z', '#8A5230', 'opacity=".4"'),
      p(circle(0, 0, 8), 'none', 'stroke="#B8643A" stroke-width="3" opacity=".8"'),
    ),
  33: () =>
    g('translate(64 64) rotate(8)', p(rr(-46, -42, 84, 94, 6), '#C9BFE8')) +
    g(
      'translate(64 64) rotate(-7)',
      p(rr(-42, -48, 84, 94, 6), '#FFFDF6') +
        clip(
          rr(-34, -40, 68, 62, 3),
          p('M-34-40H34V22H-34Z', lin(['#FF9A8A', '#FFC98A', '#FFE9B8'])) +
            p(circle(12, -18, 12), '#FFF6DC') +
            p('M-34 22V0Q-12-14 6 2T34-4V22Z', '#8A4BA8') +
            p(circle(-16, 2, 8), '#5A2A7C') +
            p('M-28 22Q-28 10-16 10T-4 22Z', '#5A2A7C') +
            p(circle(6, 4, 7), '#6F3A98') +
            p('M-4 22Q-4 12 6 12T16 22Z', '#6F3A98'),
        ) +
        line('M-22 34H18', '#C9BFE8', 4) +
        p('M-42-48H0L-42 0Z', W, 'opacity=".35"'),
    ),
  34: () =>
    book('#FFB38A', '#B8503A', '#FFF0D8', 'M0-20C-18-36-14-8 0 2 14-8 18-36 0-20Z') +
    g(
      'translate(98 66) rotate(-8)',
      p(rr(-9, -9, 20, 18, 5), lin(['#FFF0A8', '#E8901F'])) +
        line('M-5-9V-14A6 6 0 0 1 7-14V-9', '#FFD76A', 4) +
        p(circle(1, 0, 3), '#7a3f1c'),
    ) +
    p(spark(24, 24, 11), W),
  35: () =>
    g(
      'translate(64 64) scale(1.2) rotate(14) translate(-64 -64)',
      p('M34 36H92L86 50 96 62 84 78 92 92H34L42 78 32 64 42 50Z', '#7F74D6') +
        [0, 1, 2, 3].map(i => p(rr(41 + i * 13, 40, 6.5, 6, 2), '#F1EEFF') + p(rr(41 + i * 13, 82, 6.5, 6, 2), '#F1EEFF')).join('') +
        p('M42 50H86L92 62 84 78H42L36 64Z', lin(['#E6E0FF', '#AFA4F2'])) +
        p('M42 78L56 62 68 72 78 64 84 78Z', '#6A5CC4') +
        p('M34 36H92L86 50 96 62 84 78 92 92H34L42 78 32 64 42 50Z', 'none', 'stroke="#fff" stroke-opacity=".6" stroke-width="2" stroke-linejoin="round"'),
    ),
  37: () =>
    g(
      'translate(64 64) scale(1.24) rotate(-9) translate(-64 -64)',
      p(rr(18, 34, 92, 60, 8), '#5A2FA8') +
        [0, 1, 2, 3, 4, 5].map(i => p(rr(24 + i * 14.4, 38, 7, 7, 2), '#FFE9FA') + p(rr(24 + i * 14.4, 83, 7, 7, 2), '#FFE9FA')).join('') +
        clip(
          rr(24, 49, 80, 30, 4),
          p('M24 49H104V79H24Z', lin(['#5FD8FF', '#B58BFF', '#FF70D0', '#FFD98A'], 0, 0, 1, 0.3)) +
            p(star(64, 65, 14, 0.48), W) +
            p('M24 49H50L34 79H24Z', W, 'opacity=".3"'),
        ) +
        p(rr(18, 34, 92, 60, 8), 'none', 'stroke="#fff" stroke-opacity=".8" stroke-width="2"'),
    ) +
    p(spark(108, 24, 13), W) +
    p(spark(20, 104, 9), W),
  ...Object.fromEntries(
    [
      ['#FFE0C4', '#FF8A6B', '#E0405C'],
      ['#D5F1FF', '#6FB0FF', '#3B52D8'],
      ['#F4FFC4', '#C0DC5A', '#6FA02E'],
    ].flatMap((c, k) => [0, 1, 2].map(l => [41 + k * 3 + l, () => shard(c, k, l)])),
  ),
  ...Object.fromEntries(
    [
      ['#FF8F8F', '#C22F3F', star(0, -1, 25, 0.46)],
      ['#9FC0FF', '#3F62C8', 'M-24 10L10-24L24-10L-10 24ZM-13 7L-9 11M-5-1L-1 3M3-9L7-5'],
      ['#F4E28A', '#C9A21F', spark(0, 0, 27, 0.2)],
      ['#9FD08A', '#3F7F3A', 'M-4-22A17 17 0 1 1-4 12A17 17 0 1 1-4-22ZM9 8L22 22'],
      ['#FFC49A', '#E0763A', 'M-12-12A17 17 0 1 1 12 12A17 17 0 1 1-12-12ZM-13-13L-27-17L-17-27ZM13 13L27 17L17 27Z'],
      ['#D9A8FF', '#6F3FC8', 'M-22-16Q-8-24 0-17Q8-24 22-16Q25 8 0 24Q-25 8-22-16Z'],
    ].map(([a, b, d], k) => [51 + k, () => badge(a, b, d, k)]),
  ),
  ...Object.fromEntries(
    Object.entries({
      1: 'clock',
      2: 'eye',
      3: 'pin',
      4: 'music',
      5: 'edit',
      6: 'flag',
      7: 'film',
      8: 'globe',
      9: 'microphone',
      10: 'check',
      11: 'headphones',
      12: 'search',
      13: 'crown',
      14: 'clover',
      15: 'heart',
      16: 'gift',
      17: 'moon',
      18: 'sun',
      19: 'repeat',
      20: 'next',
      21: 'magic',
    }).map(([id, i]) => [60 + +id, () => script(THEME[id - 1], i)]),
  ),
  36: () => {
    const d = rr(18, 34, 92, 60, 8);
    return g(
      'translate(64 64) scale(1.24) rotate(-9) translate(-64 -64)',
      p(d, '#3A2C78') +
        [0, 1, 2, 3, 4, 5].map(i => p(rr(24 + i * 14.4, 38, 7, 7, 2), '#C9B8FF') + p(rr(24 + i * 14.4, 83, 7, 7, 2), '#C9B8FF')).join('') +
        clip(
          rr(24, 49, 80, 30, 4),
          p('M24 49H104V79H24Z', lin(['#FFB36B', '#FF6FA8', '#6F59F0'], 1, 0, 0, 1)) +
            p(circle(82, 62, 9), '#FFF3C4') +
            p('M24 79L44 60L58 72L74 58L104 79Z', '#43257F'),
        ) +
        p(d, 'none', 'stroke="#fff" stroke-opacity=".5" stroke-width="2"'),
    );
  },
};
// Sun, moon and star, as on cards
const sign = k =>
  [
    Array.from({ length: 8 }, (_, i) => {
      const t = (i * Math.PI) / 4,
        c = Math.cos(t),
        n = Math.sin(t);
      return `M${f(c * 15 - n * 3.4)} ${f(-8 + n * 15 + c * 3.4)}L${f(c * 21)} ${f(-8 + n * 21)}L${f(c * 15 + n * 3.4)} ${f(-8 + n * 15 - c * 3.4)}Z`;
    }).join('') + circle(0, -8, 11),
    'M4-26A18 18 0 1 0 15 2A15 15 0 0 1 4-26Z',
    star(0, -8, 17, 0.48),
  ][k];
const rays = (n, r, c) =>
  Array.from({ length: n }, (_, i) =>
    p(`M-3 ${-r}L0 ${-r - 13}L3 ${-r}Z`, c, `transform="translate(64 64) rotate(${(i * 360) / n})"`),
  ).join('');
// A rough stone that shows what it will be
const stone = ([a, b, c], l) =>
  p('M20 92L14 66L30 40L56 24L84 30L108 54L114 82L98 106L62 112L34 108Z', lin(['#8F89B8', '#4F4A80'])) +
  p('M14 66L30 40L56 24L50 52L28 74Z', '#A9A3CC') +
  p('M98 106L114 82L108 54L92 74L84 98Z', '#37325F') +
  p('M50 52L70 42L92 54L92 74L84 98L58 100L38 86L28 74Z', lin([a, b, c], 0, 0, 0.5, 1)) +
  p('M50 52L70 42L66 66L38 86L28 74Z', W, 'opacity=".45"') +
  p('M92 54L92 74L84 98L66 66Z', c, 'opacity=".5"') +
  p('M50 52L70 42L92 54L66 66Z', W, 'opacity=".7"') +
  (l > 1 ? p(spark(100, 30, 8 + l * 2), W) : '') +
  (l > 2 ? p(spark(24, 34, 10), W) : '');
// Light that became solid: a splinter, a crystal, a jewel
const shard = ([a, b, c], k, l) => {
  const one = (x, y, s, r) =>
    g(
      `translate(${x} ${y}) rotate(${r}) scale(${s})`,
      p('M0-46L17-26V26L0 46Z', c) +
        p('M0-46L-17-26V26L0 46Z', b) +
        p('M0-46L-17-26L-4-18L0-46ZM-17-26V26L-4 14V-18Z', a) +
        p('M0-46L17-26V26L0 46L-17 26V-26Z', 'none', 'stroke="#fff" stroke-opacity=".8" stroke-width="2.400" stroke-linejoin="round"'),
    );
  if (l == 0) return one(64, 66, 0.98, 24);
  if (l == 1) return one(36, 80, 0.66, -30) + one(92, 82, 0.64, 32) + one(64, 60, 1.08, 0) + p(spark(100, 28, 11), W);
  return (
    p(
      circle(64, 64, 60),
      rad([
        [0, a, 0.75],
        [1, b, 0],
      ]),
    ) +
    p(circle(64, 66, 40), c) +
    p(circle(64, 63, 40), lin([a, b, c], 0, 0, 0.4, 1)) +
    p('M64 23L90 35L104 63L92 92L64 103L36 92L24 63L38 35Z', 'none', 'stroke="#fff" stroke-opacity=".55" stroke-width="2.500"') +
    g('translate(64 75) scale(1.15)', p(sign(k), W)) +
    p('M34 52Q40 34 58 29Q46 40 42 56Z', W, 'opacity=".85"') +
    p(spark(106, 26, 13), W) +
    p(spark(20, 100, 10), W)
  );
};
// The badge of a department
const badge = (a, b, d, k) =>
  p('M64 12L106 26V64Q106 98 64 118Q22 98 22 64V26Z', mix(b, INK, 0.35), 'transform="translate(0 4)"') +
  p('M64 10L106 24V62Q106 96 64 116Q22 96 22 62V24Z', lin(['#FFF3B8', '#F2A93B', '#B8641A'], 0, 0, 1, 1)) +
  p('M64 20L97 31V62Q97 90 64 106Q31 90 31 62V31Z', lin([a, b])) +
  p('M64 20L97 31V62Q97 90 64 106Z', INK, 'opacity=".13"') +
  g('translate(64 62)', k == 1 || k == 3 ? line(d, W, k == 3 ? 7 : 4.5) : p(d, W)) +
  (k == 5 ? g('translate(64 62)', p('M-16-6Q-9-12-3-5Q-10 0-16-6ZM16-6Q9-12 3-5Q10 0 16-6Z', b) + line('M-9 8Q0 14 9 8', b, 3)) : '') +
  p('M36 34L60 26Q42 40 38 66Z', W, 'opacity=".4"');
// Somebody's own script: soft covers, a thread through them, and the sign of whoever reads it
const script = (c, icon) => {
  return (
    g('translate(64 64) rotate(6)', p('M-36-46H38V50H-36Z', '#FFFDF4') + line('M34-40V46M38-38V48', '#D5CFE8', 2)) +
    g(
      'translate(64 64) rotate(-5)',
      p('M-40-50H30Q38-50 38-42V44Q38 52 30 52H-40Z', lin([mix(c, '#ffffff', 0.3), c, mix(c, INK, 0.25)], 0, 0, 0.5, 1)) +
        p('M-40-50H-24V52H-40Z', mix(c, INK, 0.4)) +
        line('M-32-38V-26M-32-8V4M-32 22V34', W, 4) +
        p('M14-50H30Q38-50 38-42V10Z', W, 'opacity=".16"') +
        p(rr(-16, -40, 46, 14, 4), '#FFFDF4') +
        line('M-9-33H22', mix(c, INK, 0.3), 3) +
        appIcon(icon),
    )
  );
};
function book(a, b, c, mark) {
  return g(
    'translate(64 64) rotate(-8)',
    p(rr(-36, -46, 74, 96, 9), mix(b, '#2B1F5C', 0.4)) +
      p(rr(-34, -42, 70, 88, 4), '#FFFDF4') +
      line('M-30 41H34M-30 36H34', '#D5CFE8', 2) +
      p('M-31-50H29Q38-50 38-41V33H-31Q-38 33-38 41V-43Q-38-50-31-50Z', lin([a, mix(a, b, 0.5), b])) +
      p('M-38-43Q-38-50-31-50H-22V33H-31Q-38 33-38 41Z', b) +
      p(mark, c, 'transform="translate(8 0)"') +
      line('M-10 16H26', c, 4, 'opacity=".8"') +
      p('M18-50H29Q38-50 38-41V20Z', W, 'opacity=".14"'),
  );
}
module.exports = Object.assign(Object.fromEntries(Object.entries(all).map(([k, v]) => ['item_icon_' + k, () => svg(128, 128, v())])), {});
Object.defineProperty(module.exports, 'raw', { value: all, enumerable: false });
