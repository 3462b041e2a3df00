// One laughs, one cries, and she decides which of them goes on. The rest have opinions.
const { place, figure, glow, fill, line, cut, put, lin, oval, star, mix, half, f, rimmed, petal, scatter } = require('../kit.js');
exports.title = '楽屋の仮面たち';
exports.shade = '#2a0a34';
exports.draw = () => {
  let s = place('wings-evening', 1050, 600, 1.15, '#5a2a80', 0.5) + glow(905, 430, 520, '#ffd8f4', 0.8);
  // A rack of masks, all looking her way.
  const eye = (x, y, dx, dy) => fill(oval(x, y, 12, 14), '#2a1433') + fill(oval(x + dx * 4, y + dy * 4, 5), '#ffffff');
  const face = (x, y, k, c, kind) => {
    const dx = x < 905 ? 1 : -1,
      dy = y < 420 ? 0.6 : -0.6;
    return (
      line(`M${x} ${y - 60 * k}L${x} ${f(150 + (150 * (x + 20) * (2120 - x)) / 2140 ** 2)}`, '#ffe0a8', 4) +
      put(
        cut(oval(0, 0, 56, 66), lin([mix(c, '#ffffff', 0.4), c]), { h: 6 }) +
          eye(-20, -10, dx, dy) +
          eye(20, -10, dx, dy) +
          (kind === 0
            ? line('M-18 24Q0 40 18 24', '#7a2040', 6)
            : kind === 1
              ? fill(oval(0, 30, 10, 13), '#7a2040')
              : kind === 2
                ? line('M-16 30L16 26', '#7a2040', 6)
                : line('M-18 34Q0 20 18 34', '#7a2040', 6)) +
          (kind === 1 ? line('M-34 -36L-10 -42M34 -36L10 -42', '#2a1433', 5) : ''),
        x,
        y,
        k,
        dx * 5,
      )
    );
  };
  s +=
    line('M-20 150C500 200 1300 200 2120 150', '#ffe0a8', 7) +
    [
      [290, 300, 0.9, '#ff9a8a', 0],
      [420, 330, 0.8, '#8ad0f0', 3],
      [540, 296, 0.74, '#ffe08a', 1],
      [1270, 296, 0.74, '#a8e0a0', 2],
      [1390, 330, 0.8, '#ffb0d8', 1],
      [1520, 300, 0.92, '#c8b0ff', 3],
      [1660, 330, 0.95, '#ffc88a', 0],
      [1800, 290, 0.95, '#8ae0d0', 2],
      [160, 330, 0.9, '#d8b8ff', 2],
    ]
      .map(a => face(...a))
      .join('');
  const mask = (c, cry) =>
    put(
      cut('M-84 -40C-84 -100 -44 -116 0 -116C44 -116 84 -100 84 -40C84 36 48 96 0 110C-48 96 -84 36 -84 -40Z', lin(['#ffffff', c]), {
        h: 8,
      }) +
        (cry
          ? fill('M-56 -26C-44 -46 -20 -34 -14 -14C-30 -20 -46 -18 -56 -26ZM56 -26C44 -46 20 -34 14 -14C30 -20 46 -18 56 -26Z', '#2a1050') +
            fill('M-34 56C-14 30 14 30 34 56C14 46 -14 46 -34 56Z', '#2a1050') +
            fill('M-40 0C-28 20 -30 34 -40 36C-50 34 -52 20 -40 0Z', '#5ab8f0')
          : fill('M-56 -14C-46 -40 -24 -40 -14 -14C-28 -24 -44 -24 -56 -14ZM56 -14C46 -40 24 -40 14 -14C28 -24 44 -24 56 -14Z', '#5a1040') +
            fill('M-44 28C-16 44 16 44 44 28C36 76 -36 76 -44 28Z', '#d83a5a')) +
        fill(cry ? oval(0, -82, 14) : star(0, -82, 19), cry ? '#5a8af0' : '#ffc83c') +
        line('M-84 -30C-110 0 -104 40 -120 80M84 -30C110 0 104 40 120 80', cry ? '#5a8af0' : '#ff6a8a', 7),
      0,
      -176,
    );
  const robe = { c: '#e8a8ff', cuff: '#ffffff', cuffLong: 12, w: [76, 74, 62] };
  s += rimmed(['#ffe8ff', 0, -4], () =>
    figure('fuji', {
      at: [905, 446],
      k: 1.36,
      roll: 0,
      head: { yaw: 0, mouth: 'line', eyes: 'half', brows: 'soft', browR: 'up', gaze: [-0.8, 0.1] },
      wear: ['jacket', { c: '#d884f4', shirt: '#ffffff', lapel: '#8a3ab8', tie: '#ffe08a', buttons: '#ffe08a', below: '#6a2a90' }],
      scarf: () =>
        cut('M-26 -8C-66 6 -60 52 -24 48L0 26L24 48C60 52 66 6 26 -8Z', lin(['#ffffff', '#f0d0ff']), { h: 4 }) +
        fill(oval(0, 22, 12), '#8a3ab8'),
      left: {
        to: [-236, 262],
        elbow: [-206, 396],
        hand: 'hold',
        turn: -4,
        flip: 0,
        sleeve: { ...robe, c: '#d884f4' },
        upright: 1,
        holds: mask('#ffd0dc', 0),
      },
      right: {
        to: [236, 262],
        elbow: [206, 396],
        hand: 'hold',
        turn: 4,
        flip: 1,
        sleeve: { ...robe, c: '#d884f4' },
        upright: 1,
        holds: mask('#c8dcff', 1),
      },
    }),
  );
  return (
    s +
    scatter(28, [280, 420, 1540, 560], [[905, 560, 420, 330]], (x, y, i) =>
      petal(x, y, 10 + (i % 4) * 3, i * 61, ['#ffd0f4', '#ffffff', '#d884f4'][i % 3]),
    )
  );
};
