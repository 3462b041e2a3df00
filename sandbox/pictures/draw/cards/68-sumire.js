// The picture comes up in the bath, and with it the culprit. Who took the cake? Look at the paw.
const { figure, glow, cut, fill, line, lin, box, oval, each, put, rimmed, inLight, cat, spark, scatter, clip } = require('../kit.js');
exports.title = '暗室の名探偵';
exports.shade = '#1a0210';
exports.draw = () => {
  let s =
    `<rect width="2100" height="1200" fill="${lin(['#4a0a24', ['#8a1430', 1, 0.5], '#3a0620'])}"/>` + glow(905, 120, 1150, '#ff4a3c', 0.85);
  // The lamp.
  s +=
    line('M905 -20L905 66', '#2a0614', 12) +
    cut('M800 130C800 50 1010 50 1010 130Z', '#3a0a1c', { h: 6 }) +
    cut(oval(905, 132, 66, 40), '#ff8a6a', { h: 0 }) +
    fill(oval(905, 130, 40, 22), '#ffe0c8');
  s += glow(905, 440, 420, '#ff9a8a', 0.7);
  // Prints on the line: the same evening, again and again, and always closer.
  const cake = (x, y, k, gone) =>
    put(
      fill(box(-60, 34, 120, 12, 5), '#8a2a3c') +
        fill('M-46 34L-46 -10Q0 -26 46 -10L46 34Z', '#ffd8c8') +
        fill(gone ? 'M-46 -4L46 -4L46 8L-46 8Z' : '', '#ff8a7a') +
        (gone
          ? fill('M0 -24L50 -14L50 36L10 36Z', '#c04a4a')
          : fill(oval(0, -24, 11), '#e03a3a') + fill('M-46 0L46 0L46 12L-46 12Z', '#ff8a7a')),
      x,
      y,
      k,
    );
  const print = (x, y, a, inside) =>
    put(
      line('M0 -150L0 -128', '#f4c0a0', 12) +
        cut(box(-118, -140, 236, 280, 4), '#ffd8c8', { h: 9 }) +
        clip(box(-102, -124, 204, 210), fill(box(-102, -124, 204, 210), lin(['#c8485a', '#7a1c34'])) + inside),
      x,
      y,
      1,
      a,
    );
  s +=
    line('M-20 190Q500 250 905 214Q1400 180 2120 230', '#f4a08a', 6) +
    print(180, 380, -3, cake(0, 20, 1.2)) +
    print(
      470,
      396,
      2,
      cake(0, 20, 1.2) + fill('M-110 90L-110 20C-80 -6 -50 6 -46 40L-40 90Z', '#2a0818') + fill(oval(-56, 30, 9), '#ffe08a'),
    ) +
    print(
      1340,
      372,
      -2,
      cake(0, 20, 1.2, 1) + fill(oval(-70, 66, 12) + oval(-84, 46, 5) + oval(-72, 42, 5) + oval(-60, 46, 5), '#2a0818'),
    ) +
    print(
      1630,
      374,
      3,
      put(cat(0, 0, 1.15, '#3a1024', { eyes: 'shut', over: fill(oval(-16, -70, 9, 6) + oval(20, -66, 6, 5), '#ffe8d8') }), 0, 92),
    );
  const coat = { c: '#c437bc', cuff: '#ffffff', w: [74, 70, 56] };
  s += inLight('#ffb0a0', 0.42, () =>
    rimmed(['#ffd0b8', 0, -5], () =>
      figure('sumire', {
        at: [905, 452],
        roll: 6,
        head: { yaw: 0.15, pitch: -0.1, mouth: 'smirk', brows: 'firm', gaze: [0.5, -0.1], light: ['#ff9a7a', 0, -60, 0.35] },
        wear: ['jacket', { c: '#c437bc', shirt: '#ffffff', lapel: '#8a1a8a', tie: '#ffd98a' }],
        cape: () =>
          cut(
            'M-176 150C-172 40 -80 -26 -34 -26L0 30L34 -26C80 -26 172 40 176 150C130 196 70 206 0 190C-70 206 -130 196 -176 150Z',
            lin(['#a87ad8', '#5a2a9a']),
            {
              h: 7,
              inside: each(8, i =>
                line(
                  `M${-170 + i * 48} -30L${-170 + i * 48} 200M-170 ${-10 + i * 28}L170 ${-10 + i * 28}`,
                  i % 2 ? '#ffd98a' : '#3a1a6a',
                  4,
                  0.4,
                ),
              ),
            },
          ),
        left: {
          to: [-204, 126],
          hand: 'grip',
          turn: -6,
          flip: 1,
          sleeve: coat,
          upright: 1,
          holds: put(
            line('M0 40L0 -60', '#e8a05a', 20) +
              cut(oval(0, -128, 78), '#ffe0a8', { h: 6 }) +
              clip(
                oval(0, -128, 64),
                fill(box(-70, -200, 140, 140), '#b83a50') +
                  fill('M-80 -50L-80 -130C-50 -200 30 -200 50 -130C60 -100 40 -60 30 -50Z', '#2a0818') +
                  fill('M-46 -128C-30 -160 16 -160 30 -128C14 -104 -30 -104 -46 -128Z', '#ffe08a') +
                  fill(oval(-8, -130, 8, 21), '#2a0818'),
              ) +
              line('M-40 -160Q-20 -182 6 -184', '#ffffff', 9, 0.8),
            0,
            -30,
            1,
            -10,
          ),
        },
        right: {
          to: [230, 110],
          hand: 'hold',
          turn: -6,
          flip: 0,
          sleeve: coat,
          upright: 1,
          holds: put(
            cut(box(-92, -120, 184, 220, 4), '#ffe8dc', { h: 8 }) +
              fill(box(-78, -106, 156, 160), lin(['#d85a6a', '#7a1c34'])) +
              fill(
                oval(0, -6, 38, 34) + oval(-44, -50, 15, 19) + oval(-15, -68, 15, 19) + oval(15, -68, 15, 19) + oval(44, -50, 15, 19),
                '#2a0818',
              ) +
              line('M-60 108L-62 124M10 108L10 132M54 106L55 118', '#ffb0a0', 7),
            76,
            -146,
            0.95,
            7,
          ),
        },
      }),
    ),
  );
  // The baths.
  s +=
    cut(box(-20, 1000, 2140, 220), lin(['#5a1028', '#2a0412']), { h: 12 }) +
    [
      [330, '#e8506a'],
      [905, '#ffb07a'],
      [1480, '#c86ad8'],
    ]
      .map(([x, c]) =>
        put(
          cut('M-250 -20L250 -20L220 90L-220 90Z', '#2a0614', { h: 8 }) +
            fill('M-232 -8L232 -8L226 14L-226 14Z', c, 0.85) +
            line('M-200 2Q-160 -6 -120 2M40 6Q90 -2 140 6', '#ffffff', 4, 0.6),
          x,
          1010,
        ),
      )
      .join('');
  return s + scatter(12, [640, 240, 560, 500], [[905, 440, 330, 300]], (x, y, i) => fill(spark(x, y, 9 + (i % 3) * 5), '#ffe0d0', 0.8));
};
