// node draw/hall.js: the cinema in which stories begin, seen over the heads of five of the cast; it ships with the app
// (content/pictures/stories). A story's title lies on its screen.
const fs = require('fs');
const path = require('path');
const { page } = require('./outfits.js');
const { P, S, box, cut, each, fade, figure, fill, glow, lin, line, mix, oval, put, scatter, silhouette, spark, uniform, who } = require('./kit.js');

const audience = [
  ['haruto', 250, 5],
  ['kohaku', 525, -5],
  ['akane', 800, 3],
  ['midori', 1075, -4],
  ['momoka', 1350, 6],
];

const curtain = (x, flip) =>
  put(
    cut(S([[-40, -20], [190, -20], [176, 260], [150, 520], [206, 900, 1], [-40, 920, 1]], true), lin(['#3a1464', '#a8327e', '#5c1c70'], 0), { h: 14 }) + // prettier-ignore
      each(5, i => fill(S([[6 + i * 38, -20], [4 + i * 36, 300], [-4 + i * 34, 560], [4 + i * 42, 920], [16 + i * 42, 920], [12 + i * 34, 560], [18 + i * 36, 300]], true), i % 2 ? '#ff8ad0' : '#1c0a44', i % 2 ? 0.16 : 0.34)), // prettier-ignore
    x,
    0,
    1,
    0,
    flip,
  );

const seat = x => {
  const back = S([[x - 118, 960, 1], [x - 122, 860], [x - 96, 806], [x, 796], [x + 96, 806], [x + 122, 860], [x + 118, 960, 1]], true); // prettier-ignore
  return cut(back, lin(['#48206e', '#1b0c3c']), { h: 10, rim: ['#c878e8', 0, -4] });
};

/// Somebody before the bright screen: a dark shape with a rim and a shine in the colour of the hair.
const watcher = (name, x, tilt) => {
  const { hair, hairLight } = who(name);
  const shape = silhouette(() => figure(name, { at: [x, 700], k: 0.7, roll: tilt, wear: uniform(who(name)) }));
  const strand = (at, reach) => line(`M${x + at * 0.4} 626C${x + at} 640 ${x + at * 1.5} 676 ${x + at * 1.5} ${700 + reach}`, hairLight, 5, 0.2);
  return (
    `<g color="${hair}" transform="translate(0 -7)">${shape}</g>` +
    `<g color="${mix(hair, '#140c34', 0.62)}">${shape}</g>` +
    [[-44, 40], [-24, 62], [-6, 30], [16, 66], [38, 36]].map(([at, reach]) => strand(at, reach)).join('') // prettier-ignore
  );
};

const draw = () =>
  fill(box(0, 0, 1600, 900), lin(['#170c3a', '#341a6a', '#1a0c3c'])) +
  glow(800, 360, 900, '#9a6cff', 0.7, 560) +
  cut(box(214, 74, 1172, 560, 18), '#120a30', { h: 16 }) +
  fill(box(230, 90, 1140, 528, 8), lin(['#261c80', '#5a3ab4', '#b85ab8'], 70)) +
  glow(800, 354, 620, '#fff0ff', 0.14, 330) +
  // What a film shows before it begins: a circle, and lines through its middle.
  line(oval(800, 354, 232), '#ffffff', 5, 0.2) +
  line(oval(800, 354, 204), '#ffffff', 3, 0.16) +
  line('M230 354H1370M800 90V618', '#ffffff', 3, 0.12) +
  fill('M800 354L800 122A232 232 0 0 1 1032 354Z', '#ffffff', 0.07) +
  scatter(26, [260, 110, 1080, 480], [[800, 354, 560, 110]], (x, y, i) => fill(spark(x, y, 6 + (i % 4) * 4), '#ffffff', 0.6)) +
  curtain(0, 0) +
  curtain(1600, 1) +
  // The light goes from behind over all heads to the screen.
  fill(P([[690, 900], [910, 900], [1370, 90], [230, 90]]), lin([...fade('#e8d0ff', 0.1, 0.1), ['#e8d0ff', 0]])) + // prettier-ignore
  fill(box(0, 640, 1600, 260), lin([['#140a34', 0], ['#140a34', 0.7]])) +
  audience.map(([name, x, tilt]) => watcher(name, x, tilt)).join('') +
  [-25, ...audience.map(([, x]) => x), 1625].map(seat).join('');

fs.writeFileSync(path.join(__dirname, '../../../content/pictures/stories/hall.svg'), page(draw, { shade: '#0c0628', size: [1600, 900] }));
