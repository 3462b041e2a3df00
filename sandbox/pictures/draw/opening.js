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
  place,
  put,
  rimmed,
  scatter,
  spark,
  star,
  who,
} = require('./kit.js');

/// A raised hand beside the face: on the left for the first of two, on the right for the second.
const raise = (side, hand, turn = 8) => ({ to: [side * 190, 110], elbow: [side * 226, 306], hand, turn: side * turn });
/// The same with a thing that tells who this is. It is drawn with its page.
const show = (side, thing, turn = 6) => ({
  ...raise(side, 'grip', turn),
  to: [side * 204, 116],
  upright: 1,
  get holds() {
    return thing();
  },
});

const ink = '#2a1458';
const stick = (to, c = '#c88a52') => line(`M0 26L0 ${to}`, ink, 17) + line(`M0 26L0 ${to}`, c, 10);
/// She rings it by its handle, with the mouth upwards.
const bell = () =>
  stick(-110) +
  put(
    cut('M-20 -84C-40 -104 -34 -160 -60 -190L60 -190C34 -160 40 -104 20 -84Q0 -76 -20 -84Z', lin(['#fff0a8', '#f2a93b'], 20), { h: 6 }) +
      cut(oval(0, -190, 64, 17), '#ffc83c', { h: 4 }) +
      fill(oval(0, -189, 52, 11), '#7a3a18') +
      cut(oval(24, -193, 14), '#ffe08a', { h: 3 }) +
      line('M-44 -226L-62 -254M44 -226L62 -254M0 -232L0 -266', '#ffffff', 9),
    0,
    -24,
  );
const pencil = () =>
  `<g transform="rotate(14)">${
    cut(box(-15, -150, 30, 190, 4), lin(['#ffe08a', '#f2a93b'], 0), { h: 5 }) +
    fill('M-15 -150L0 -194L15 -150Z', '#ffe6c8') +
    fill('M-5 -180L0 -194L5 -180Z', ink) +
    fill(box(-15, 30, 30, 20, 6), '#ff8ab8')
  }</g>`;
const apple = () =>
  stick(-60, '#fff0d8') +
  cut(oval(0, -112, 58), lin(['#ff6a5a', '#c2204c'], 40), { h: 6 }) +
  line('M-30 -132Q-18 -152 4 -154', '#ffffff', 11, 0.9) +
  fill(star(22, -92, 13), '#ffe08a');
const mic = () =>
  stick(-56, '#4a3a8a') +
  cut(oval(0, -92, 42, 48), lin(['#ffffff', '#b8a8f0'], 40), { h: 6 }) +
  each(3, i => line(`M-38 ${-112 + i * 20}L38 ${-112 + i * 20}`, '#7a68c8', 5, 0.6)) +
  cut(box(-34, -62, 68, 16, 8), '#33ffcc', { h: 3 });
const clapper = () =>
  cut(box(-86, -116, 172, 112, 12), '#2a2450', { h: 8 }) +
  fill(star(48, -84, 22), '#ffc83c') +
  `<g transform="rotate(-16 -86 -116)">${
    cut(box(-86, -152, 172, 34, 8), '#ffffff', { h: 5 }) + each(4, i => fill(`M${-74 + i * 42} -152h20l-14 34h-20Z`, ink))
  }</g>`;
const lamp = () =>
  stick(-44, '#3a4fd8') +
  glow(0, -100, 170, '#fff0a8', 0.9) +
  cut(box(-42, -64, 84, 20, 8), '#3a4fd8', { h: 4 }) +
  cut(box(-34, -144, 68, 84, 14), lin(['#fffbe0', '#ffc83c']), { h: 5 }) +
  cut('M-46 -140L0 -178L46 -140Z', '#3a4fd8', { h: 4 });
const pinwheel = () =>
  stick(-104) +
  each(
    4,
    i =>
      `<g transform="translate(0 -110) rotate(${i * 90 + 12})">${cut('M0 0L0 -88C44 -88 64 -52 42 -30Z', ['#ff8ab8', '#ffe08a', '#8affea', '#ffffff'][i], { h: 4 })}</g>`,
  ) +
  fill(oval(0, -110, 12), ink);
const fan = () =>
  `<g transform="translate(0 6)">${
    cut('M0 0L-118 -92A150 150 0 0 1 118 -92Z', lin(['#ff7a5a', '#ffe08a']), { h: 7 }) +
    each(7, i => line(`M0 0L${-112 + i * 37.4} ${-96 - Math.sin((Math.PI * i) / 6) * 52}`, '#ffffff', 4, 0.8)) +
    fill(oval(0, -96, 27), '#ffffff')
  }</g>`;

// Name, card, where they are at home, and what they do; the second stands on the right.
const shots = [
  [
    ['akane', 1, 'premiere-evening', { left: show(-1, bell), roll: -5, head: { yaw: 0.3, mouth: 'laugh', brows: 'up', over: '' } }],
    ['midori', 2, 'projection-night', { right: show(1, pencil), roll: 4, head: { yaw: 0.35, mouth: 'smirk', brows: 'firm', gaze: [0.6, -0.3] } }],
  ],
  [
    ['kohaku', 3, 'street-night', { left: show(-1, apple), roll: 8, head: { yaw: -0.35, mouth: 'open', brows: 'up', gaze: [-0.6, -0.2] } }],
    ['momoka', 4, 'rooftop-night', { right: show(1, mic, -14), roll: -8, head: { yaw: 0.3, eyes: 'wink', mouth: 'sing', brows: 'up' } }],
  ],
  [
    ['haruto', 13, 'wings-night', { left: show(-1, clapper), roll: -6, head: { yaw: 0.3, mouth: 'laugh', brows: 'firm' } }],
    ['kanata', 20, 'platform-night', { right: show(1, lamp), roll: 4, head: { yaw: 0.3, mouth: 'smile', gaze: [0.5, 0] } }],
  ],
  [
    ['rinne', 19, 'amusement-night', { left: show(-1, pinwheel), roll: -4, head: { yaw: -0.3, mouth: 'o', brows: 'up', gaze: [-0.6, -0.3] } }],
    ['anzu', 16, 'street-evening', { right: show(1, fan, 10), roll: 6, head: { yaw: -0.3, mouth: 'grin', eyes: 'wink', brows: 'firm' } }],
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
      .map(([name, card, home, pose], j) => {
        const { theme } = who(name);
        const half = P(j ? [[720, -10], [1290, -10], [1290, 730], [560, 730]] : [[-10, -10], [720, -10], [560, 730], [-10, 730]]); // prettier-ignore
        const x = j ? 960 : 320;
        return clip(
          half,
          put(place(home), x - 1050 * 0.62, -20, 0.62) +
            fill(half, lin([mix(theme, '#ffffff', 0.15), mix(theme, '#5a1ac0', 0.5)], j ? 110 : 70), 0.56) +
            glow(x, 320, 420, '#fff6e0', 0.75) +
            scatter(10, [x - 320, 20, 640, 420], [[x, 316, 290, 240]], (u, v, k) =>
              fill(k % 3 ? spark(u, v, 16) : star(u, v, 13), '#ffffff', 0.85),
            ) +
            rimmed(['#ffffff', 3, -4], () => dressed(card, { at: [x + (j ? -34 : 34), 336], k: 1.14, ...pose })) +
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
