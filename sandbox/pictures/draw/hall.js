// node draw/hall.js: where stories begin, with some of the cast seen from behind; it ships with the app (content/pictures/stories).
// A story's title lies on a cinema's screen.
const fs = require('fs');
const path = require('path');
const { page } = require('./outfits.js');
const {
  P, S, box, clip, cut, def, each, fade, figure, fill, glow, lin, line, mix, oval, put, rimmed, scatter, silhouette, spark, uniform, who,
} = require('./kit.js'); // prettier-ignore

const save = (name, paint) =>
  fs.writeFileSync(
    path.join(__dirname, `../../../content/pictures/stories/${name}.svg`),
    page(paint, { shade: '#0c0628', size: [1600, 900] }),
  );

const audience = [
  ['haruto', 250, 5],
  ['kohaku', 525, -5],
  ['midori', 1075, -4],
  ['momoka', 1350, 6],
];

/// Gathered below its middle; light and dark folds follow its edge.
const curtain = (x, flip) => {
  const cloth = [[-40, -20], [190, -20], [176, 260], [150, 520], [206, 900, 1], [-40, 920, 1]]; // prettier-ignore
  const fold = i => {
    const side = [[6 + i * 38, -20], [4 + i * 36, 300], [-4 + i * 34, 560], [4 + i * 42, 920]]; // prettier-ignore
    const shape = S([...side, ...side.map(([u, v]) => [u + 13, v]).reverse()], true);
    return i % 2 ? fill(shape, '#ff8ad0', 0.16) : fill(shape, '#1c0a44', 0.34);
  };
  return put(cut(S(cloth, true), lin(['#3a1464', '#a8327e', '#5c1c70'], 0), { h: 14 }) + each(5, fold), x, 0, 1, 0, flip);
};

const seat = x => {
  const half = [[-118, 960, 1], [-122, 860], [-96, 806]]; // prettier-ignore
  const back = [...half, [0, 796], ...half.map(([u, v, corner]) => [-u, v, corner]).reverse()];
  return cut(S(back.map(([u, v, corner]) => [x + u, v, corner]), true), lin(['#48206e', '#1b0c3c']), { h: 10, rim: ['#c878e8', 0, -4] }); // prettier-ignore
};

/// Between two seats: nobody's clothes are seen there.
const armrest = x => cut(box(x - 38, 808, 76, 130, 16), '#1b0c3c', { h: 4 });

/// Somebody before a bright ground: dark, with a rim and a shine in the colour of the hair. Without a seat before them, people have clothes.
const watcher = (name, x, tilt, { y = 700, k = 0.7, isSeated = true } = {}) => {
  const person = who(name);
  const draw = () => silhouette(() => figure(name, { at: [x, y], k, roll: tilt, wear: uniform(person) }));
  const shape = def('watcher ' + name, id => `<g id="${id}">${draw()}</g>`);
  const inColor = (color, up = 0) => `<use href="#${shape}" color="${color}" transform="translate(0 ${-up})"/>`;
  const strand = (at, reach) => `M${x + at * 0.4} ${y - 74}C${x + at} ${y - 60} ${x + at * 1.5} ${y - 24} ${x + at * 1.5} ${y + reach}`;
  const strands = strand(-44, 40) + strand(-24, 62) + strand(-6, 30) + strand(16, 66) + strand(38, 36);
  return (
    inColor(person.hair, 7) +
    inColor(mix(person.hair, '#140c34', 0.62)) +
    (isSeated ? '' : clip(box(x - 200, y + 122 * k, 400, 300), inColor('#251a4e'))) +
    line(strands, person.hairLight, 5, 0.2)
  );
};

/// Somebody who has turned round to us.
const host = (name, how, { hand, ...arm }) => {
  const person = who(name);
  const sleeve = { c: person.hair, cuff: '#ffffff' };
  return rimmed(['#ffd8f4', 0, -5], () => figure(name, { ...how, wear: uniform(person), right: { hand, sleeve, handLast: 1, ...arm } }));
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
  // It is about to begin.
  host('akane', { at: [800, 636], k: 0.86, roll: 5, head: { yaw: 0.1, pitch: 0.1, mouth: 'smile' } }, { to: [36, 162], elbow: [190, 290], hand: 'uccc in', turn: 46 }) + // prettier-ignore
  each(6, i => armrest(112 + i * 275)) +
  [-25, 800, ...audience.map(([, x]) => x), 1625].map(seat).join('');

save('hall', draw);

// Where a chapter begins: four of the cast look over the city from a roof. The city itself is another picture.
const roof = [
  ['midori', 330, -4],
  ['akane', 560, 5],
  ['aoi', 985, -5],
];
const lookout = () =>
  roof.map(([name, x, tilt]) => watcher(name, x, tilt, { y: 690, k: 0.61, isSeated: false })).join('') +
  host('haruto', { at: [1205, 664], k: 0.74, roll: -6, head: { yaw: -0.2, mouth: 'laugh' } }, { to: [206, 60], elbow: [236, 240], hand: 'uuuu out' }) +
  cut(box(-20, 842, 1640, 80), lin(['#2c1a5c', '#0e0828']), { h: 10, rim: ['#b07af0', 0, -4] }) +
  each(14, i => fill(box(40 + i * 118, 864, 70, 8, 4), '#b07af0', 0.16));
save('roof', lookout);
