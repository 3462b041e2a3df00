// The view from the first row: he reaches down to you. The seat is kept, and so is half of his bread.
// prettier-ignore
const { lin, glow, beam, each, scatter, figure, curtain, fill, line, cut, put, oval, box, star, half, side, rimmed, text } = require('../kit.js');
exports.title = 'いちばん前の景色';
exports.shade = '#4a1404';
exports.draw = () => {
  let s = `<rect width="2100" height="1200" fill="${lin(['#ff9a2c', ['#ffc64a', 1, 0.4], '#fff0b8'])}"/>`;
  // A golden curtain, seen from below, lights over it.
  s += curtain([560, 500, 330], [1250, 1310, 1480], -20, 960, 12, '#ffd05a', '#f0962a', { light: '#fff6cc', h: 0 });
  s +=
    curtain([-40, -40, -40], [600, 470, 250], -20, 960, 7, '#f47a2a', '#c8481c', { light: '#ffb46a' }) +
    curtain([1210, 1340, 1560], [2140, 2140, 2140], -20, 960, 9, '#f47a2a', '#c8481c', { light: '#ffb46a' });
  s +=
    glow(905, 420, 640, '#fffbe0', 0.95) +
    cut(star(905, 440, 430, 0.62), '#ffe9a0', { h: 9 }) +
    cut(star(905, 440, 372, 0.62), '#fffbe6', { h: 7 });
  const rig = [
    [250, 92],
    [600, 60],
    [1210, 60],
    [1560, 92],
    [1850, 120],
  ];
  s +=
    cut('M-20 0L2120 0L2120 76L905 34L-20 76Z', '#7a2c1c', { h: 8 }) +
    each(24, i => line(`M${i * 92 - 20} 4L${i * 92 + 30} ${62 - Math.sin((i / 23) * Math.PI) * 30}L${i * 92 + 72} 4`, '#c86a3a', 5)) +
    rig
      .map(
        ([x, y], i) =>
          beam(x, y + 40, 50, [x + (905 - x) * 0.5 - 170, 980], [x + (905 - x) * 0.5 + 170, 980], '#fffbe0', 0.62) +
          put(
            cut('M-34 -40L34 -40L46 30L-46 30Z', '#5a2018', { h: 5 }) + fill(oval(0, 32, 46, 13), '#fffbe0'),
            x,
            y,
            1,
            (905 - x) * -0.018,
          ),
      )
      .join('');
  // The edge of the stage.
  const edge =
    cut('M-20 948C500 924 1310 924 2120 948L2120 1210L-20 1210Z', lin(['#c8643a', '#6a2420']), { h: 12 }) +
    fill('M-20 948C500 924 1310 924 2120 948L2120 968C1310 944 500 944 -20 968Z', '#ffd98a') +
    each(15, i => fill(box(40 + i * 145, 1000, 120, 190, 6), '#8a3428', 0.6) + fill(star(100 + i * 145, 1084, 20), '#ffb46a', 0.5));
  s +=
    edge +
    put(
      cut('M-110 0C-120 -46 -70 -64 0 -64C70 -64 120 -46 110 0C80 16 -80 16 -110 0Z', lin(['#f0b060', '#b8682c']), { h: 6 }) +
        fill('M-86 -34C-40 -56 40 -56 86 -34C40 -22 -40 -22 -86 -34Z', '#7a3a1c') +
        each(9, i => line(`M${-76 + i * 17} -34C${-70 + i * 17} -48 ${-62 + i * 17} -22 ${-54 + i * 17} -38`, '#e8a048', 6)) +
        fill(oval(-20, -44, 7, 4) + oval(30, -42, 7, 4), '#e03a4a') +
        cut('M20 14L28 -66C60 -62 96 -52 110 -30C116 -10 112 4 104 8C80 16 50 16 20 14Z', '#ffffff', { h: 3 }) +
        text('半分', 66, -14, 26, '#e04d21'),
      1560,
      950,
      1.15,
      -3,
    );
  const coat = { c: '#fff8ee', cuff: '#ffc64a', cuffLong: 20, w: [70, 66, 58] },
    gold = '#f0a82a';
  s += rimmed(['#ffffff', 0, -4], () =>
    figure('haruto', {
      at: [905, 432],
      k: 1.32,
      roll: 9,
      lean: 8,
      neck: [-6, -4],
      head: { yaw: 0.45, pitch: -0.15, mouth: 'laugh', eyes: 'open', brows: 'up', gaze: [0.1, 0.2] },
      under:
        cut(
          'M-60 150C-190 180 -330 260 -420 400C-460 470 -430 520 -380 500C-330 560 -260 520 -230 560L-60 560Z',
          lin(['#ff7a3c', '#c8301c'], 120),
          {
            h: 9,
            inside:
              fill('M-80 190C-210 260 -300 360 -340 520L-270 540C-230 400 -160 300 -60 230Z', '#8a1c14', 0.35) +
              each(9, i => fill(star(-380 + i * 38, 470 - i * 24 + (i % 2) * 50, 11), '#ffe08a')),
          },
        ) + line('M-420 400C-460 470 -430 520 -380 500C-330 560 -260 520 -230 560', gold, 7),
      wear: ['jacket', { c: '#fff8ee', shirt: '#ffe9c8', lapel: '#ff8a3c', trim: gold, buttons: gold, collar: 'stand' }],
      scarf: () =>
        side(
          g =>
            line(half('M-100 70C-60 90 -30 96 -6 92M-104 110C-60 132 -30 136 -6 132M-94 152C-60 172 -30 174 -6 170', g), gold, 8) +
            fill(oval(g * 102, 70, 9) + oval(g * 104, 112, 9) + oval(g * 94, 152, 9), '#ffe08a'),
        ) +
        cut('M-22 -14C-50 6 -44 44 -20 40L0 24L20 40C44 44 50 6 22 -14Z', '#ff7a3c', { h: 3 }) +
        fill(star(0, 14, 16), '#ffe08a'),
      left: { to: [-172, 396], elbow: [-236, 300], hand: 'hhhh rest', turn: 16, sleeve: coat, last: 1 },
      right: {
        to: [276, 300],
        elbow: [226, 236],
        hand: 'uuuu out',
        turn: 12,
        flip: 0,
        size: 2.05,
        sleeve: { ...coat, w: [72, 84, 112], plain: 1, cuffLong: 34 },
      },
      cape: () =>
        side(
          g =>
            cut(half('M-142 24C-138 6 -112 2 -92 14L-88 36C-108 28 -128 34 -144 52Z', g), lin(['#fff0b0', gold]), { h: 4 }) +
            each(6, i => line(half(`M${-142 + i * 9.5} ${48 - i * 3.4}L${-148 + i * 9.5} ${72 - i * 3}`, g), gold, 5)),
        ),
    }),
  );
  // The best seat of the house.
  s += put(
    cut('M-136 330L-120 40C-118 0 -90 -16 0 -16C90 -16 118 0 120 40L136 330L-136 330Z', lin(['#d8344a', '#7a1430']), { h: 12 }) +
      line('M-92 210L-86 46C-84 26 -60 18 0 18C60 18 84 26 86 46L92 210', '#ff8a8a', 4, 0.5) +
      cut(box(-74, 50, 148, 78, 6), '#fffaf0', { h: 5 }) +
      text('ご予約席', 0, 82, 27, '#c8301c') +
      text('1列 1番', 0, 114, 23, '#7a3428'),
    905,
    962,
    0.78,
  );
  return (
    s +
    scatter(
      60,
      [250, 150, 1600, 800],
      [
        [905, 430, 230, 260],
        [1290, 900, 190, 190],
      ],
      (x, y, i) =>
        put(
          fill(i % 3 ? box(-12, -7, 24, 14, 2) : star(0, 0, 13), ['#ffffff', '#ff7a3c', '#ffd65c', '#ff9ab0', '#7ad8e8'][i % 5]),
          x,
          y,
          0.7 + (i % 4) * 0.25,
          i * 47,
        ),
      61,
    )
  );
};
