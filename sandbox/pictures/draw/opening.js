// node draw/opening.js: who appears in the opening, two by two, and then all before the puzzle, 1280 x 720; it ships with the app
// (content/movies).
const fs = require('fs');
const path = require('path');
const { dressed, page } = require('./outfits.js');
const thing = require('./thing.js');
const {
  P,
  box,
  clip,
  cut,
  each,
  fade,
  fill,
  glow,
  lin,
  line,
  mix,
  rays,
  oval,
  put,
  rimmed,
  scatter,
  spark,
  star,
  who,
} = require('./kit.js');

/// A raised hand beside the face: on the left for the first of two, on the right for the second.
const raise = (side, hand, turn = 8) => ({ to: [side * 190, 110], elbow: [side * 226, 306], hand, turn: side * turn });

// Name, card, and what they do; the second stands on the right.
const shots = [
  [
    ['akane', 1, { left: raise(-1, 'uuuu out'), roll: -5, head: { yaw: 0.3, mouth: 'laugh', brows: 'up', over: '' } }],
    ['midori', 2, { right: raise(1, 'uccc in', -10), roll: 4, head: { yaw: -0.3, mouth: 'smirk', brows: 'firm' } }],
  ],
  [
    ['kohaku', 3, { left: raise(-1, 'uucc in', -8), roll: 6, head: { yaw: 0.25, mouth: 'grin' } }],
    ['momoka', 4, { right: raise(1, 'uuuu out'), roll: -6, head: { yaw: -0.3, eyes: 'wink', mouth: 'laugh', brows: 'up' } }],
  ],
  [
    ['haruto', 13, { left: raise(-1, 'cccc in', -6), roll: -6, head: { yaw: 0.3, mouth: 'laugh', brows: 'firm' } }],
    ['kanata', 20, { right: raise(1, 'uucc in', -8), roll: 4, head: { yaw: -0.25, mouth: 'smile' } }],
  ],
  [
    ['rinne', 19, { left: raise(-1, 'uuuu out'), roll: -4, head: { yaw: 0.25, mouth: 'smile', brows: 'up' } }],
    ['anzu', 16, { right: raise(1, 'cccc in', 6), roll: 6, head: { yaw: -0.3, mouth: 'laugh', brows: 'up' } }],
  ],
];
const word = (name, x, y, anchor, color) =>
  [
    ['stroke="#14102e" stroke-width="18" stroke-linejoin="round"', '#14102e'],
    ['', color],
  ]
    .map(
      ([edge, fill]) =>
        `<text x="${x}" y="${y}" font-family="Inter" font-weight="900" font-style="italic" font-size="104" text-anchor="${anchor}" fill="${fill}" ${edge}>${name.toUpperCase()}</text>`,
    )
    .join('');

shots.forEach((pair, i) => {
  const paint = () =>
    pair
      .map(([name, card, pose], j) => {
        const { theme } = who(name);
        const half = P(j ? [[720, -10], [1290, -10], [1290, 730], [560, 730]] : [[-10, -10], [720, -10], [560, 730], [-10, 730]]); // prettier-ignore
        const x = j ? 960 : 320;
        return clip(
          half,
          fill(half, lin([mix(theme, '#ffffff', 0.15), mix(theme, '#5a1ac0', 0.5)], j ? 110 : 70)) +
            rays(x, 320, 900, 18, '#ffffff', 0.13, i * 7 + j * 9, 0.45) +
            glow(x, 320, 420, '#fff6e0', 0.75) +
            each(3, k => line(`M${x - 420} ${120 + k * 250}L${x + 420} ${20 + k * 250}`, '#ffffff', 3, 0.25)) +
            scatter(16, [x - 320, 20, 640, 420], [[x, 316, 190, 240]], (u, v, k) =>
              fill(k % 3 ? spark(u, v, 16) : star(u, v, 13), '#ffffff', 0.85),
            ) +
            rimmed(['#ffffff', 3, -4], () => dressed(card, { at: [x, 336], k: 1.22, ...pose })) +
            fill(half, lin([...fade('#14102e', 0, 0), ['#14102e', 0, 0.62], ['#14102e', 0.75]])),
        );
      })
      .join('') +
    line('M720 -10L560 730', '#ffffff', 12) +
    word(pair[0][0], 84, 664, 'start', '#ffffff') +
    word(pair[1][0], 1196, 664, 'end', '#ffffff');
  fs.writeFileSync(
    path.join(__dirname, `../../../content/movies/opening-cast-${i + 1}.svg`),
    page(paint, { shade: '#14102e', size: [1280, 720] }),
  );
});

// All of them again, for the game's name.
const group = [
  [8, 256, 300, 0.74, { left: raise(-1, 'uuuu out'), roll: -6, head: { yaw: 0.25, mouth: 'laugh', brows: 'up' } }],
  [2, 1024, 300, 0.74, { right: raise(1, 'uccc in', -10), roll: 5, head: { yaw: -0.25, mouth: 'smirk' } }],
  [3, 424, 286, 0.86, { roll: 5, head: { yaw: 0.15, mouth: 'smile', eyes: 'happy' } }],
  [4, 856, 286, 0.86, { roll: -5, head: { yaw: -0.2, mouth: 'laugh', eyes: 'wink', brows: 'up' } }],
  [1, 640, 262, 1.02, { roll: -4, head: { yaw: 0.1, mouth: 'laugh', brows: 'up', over: '' } }],
];
const all = () =>
  rays(640, 260, 1000, 20, '#fff0d8', 0.16, 4, 0.45) +
  glow(640, 280, 560, '#fff0d8', 0.7) +
  rimmed(['#ffffff', 2, -4], () => group.map(([card, x, y, k, pose]) => dressed(card, { at: [x, y], k, ...pose })).join('')) +
  fill(box(0, 300, 1280, 420), lin([...fade('#14102e', 0, 0), ['#14102e', 0.8, 0.7], ['#14102e', 0.94]]));
fs.writeFileSync(path.join(__dirname, '../../../content/movies/opening-all.svg'), page(all, { shade: '#14102e', size: [1280, 720] }));

// A slice of the puzzle, and the small ones dancing before it.
const actors = [
  [13, 'Result_Loop 0.75'],
  [4, 'Dance_Loop 0.5'],
  [1, 'Wave 0.5'],
  [19, 'Dance_Loop 1'],
  [3, 'Laugh 0.3'],
  [20, 'Wave 0.9'],
  [18, 'Result_Loop 0.75'],
];
const play = () => {
  const cell = (i, j) => {
    const [x, y] = [i * 112 - 30, j * 112 - 40];
    return (
      fill(box(x - 50, y - 50, 100, 100, 18), '#ffffff', 0.07) +
      put(thing(`piece_icon_${j === 2 && i > 3 && i < 9 ? 2 : ((i * 5 + j * 3) % 6) + 1}`, 96), x, y)
    );
  };
  return (
    fill(box(0, 0, 1280, 720), lin(['#1b1250', '#4a2a9a', '#b04ac0'], 70)) +
    `<g transform="rotate(-7 640 300)">${each(14, i => each(6, j => cell(i, j)))}` +
    glow(640, 184, 420, '#fff6c8', 0.7, 90) +
    '</g>' +
    fill(box(0, 430, 1280, 290), lin([...fade('#14102e', 0, 0), ['#14102e', 0.85, 0.5], ['#14102e', 0.95]])) +
    cut('M-20 668C400 640 880 640 1300 668L1300 740L-20 740Z', lin(['#7d5cf0', '#3a2488']), { h: 8 }) +
    actors
      .map(([id, pose], i) => {
        const [x, y, k] = [112 + i * 176, 690 - Math.abs(i - 3) * 5, 0.84];
        return (
          fill(oval(x, y - 2, 74, 12), '#0c0730', 0.45) +
          put(`<image href="small:${id}_1 ${pose}" x="-176" y="-182" width="352" height="440"/>`, x, y - 258 * k, k)
        );
      })
      .join('')
  );
};
thing.start();
fs.writeFileSync(path.join(__dirname, '../../../content/movies/opening-play.svg'), page(play, { shade: '#14102e', size: [1280, 720] }));
