// node draw/hall.js: where stories begin, with some of the cast seen from behind; it ships with the app (content/pictures/stories).
// A story's title lies on a cinema's screen.
const fs = require('fs');
const path = require('path');
const { page } = require('./outfits.js');
const {
  P, S, box, clip, cut, def, each, fade, figure, fill, glow, lin, line, mix, oval, put, rad, rimOf, rimmed, scatter, spark, uniform, warp, who,
} = require('./kit.js'); // prettier-ignore

const save = (name, paint) =>
  fs.writeFileSync(
    path.join(__dirname, `../../../content/pictures/stories/${name}.svg`),
    page(paint, { shade: '#0c0628', size: [1600, 900] }),
  );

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

/// Somebody who has turned round to us.
const host = (name, how, { hand, ...arm }) => {
  const person = who(name);
  const sleeve = { c: person.hair, cuff: '#ffffff' };
  return rimmed(['#ffd8f4', 0, -5], () => figure(name, { ...how, wear: uniform(person), right: { hand, sleeve, handLast: 1, ...arm } }));
};

// People seen from behind, close to us. Their hair ends in locks that lie on one another.
const Bob = [
  [300, 44], [410, 60], [494, 132], [530, 236], [540, 340], [532, 420], [520, 478], [484, 530, 1], [476, 518], [464, 506, 1], [452, 524], [432, 532, 1],
  [426, 512], [418, 494, 1], [404, 540], [352, 578, 1], [352, 530], [340, 486, 1], [326, 508], [304, 518, 1], [300, 500], [290, 480, 1], [270, 520],
  [222, 548, 1], [228, 520], [216, 498, 1], [206, 500], [188, 518, 1], [180, 510], [168, 502, 1], [154, 526], [116, 552, 1], [106, 490],
  [82, 420], [72, 340], [82, 220], [126, 118], [204, 58],
]; // prettier-ignore
const Long = [
  [300, 40], [410, 58], [492, 130], [522, 228], [520, 330], [500, 420], [498, 490], [520, 548, 1], [462, 532], [430, 500], [436, 552], [416, 592, 1],
  [376, 560], [356, 526], [346, 576], [306, 612, 1], [286, 566], [270, 530], [248, 570], [204, 596, 1], [206, 548], [190, 516], [160, 546], [110, 556, 1],
  [128, 500], [100, 420], [90, 320], [90, 216], [130, 112], [206, 54],
]; // prettier-ignore
/// Large tufts sweep outwards from the crown; below, it is short.
const Wild = [
  [286, 62, 1], [312, 14], [376, -18, 1], [362, 30], [378, 68, 1], [420, 42], [480, 44, 1], [456, 80], [466, 116, 1], [536, 104], [612, 146, 1], [560, 174],
  [540, 226, 1], [586, 250], [616, 316, 1], [568, 306], [534, 330, 1], [562, 384], [552, 452, 1], [526, 420], [500, 420, 1], [506, 460], [490, 500, 1],
  [474, 476], [464, 450, 1], [464, 510], [430, 562, 1], [422, 510], [410, 476, 1], [402, 504], [384, 520, 1], [368, 506], [358, 486, 1], [350, 550],
  [306, 596, 1], [304, 540], [288, 488, 1], [276, 510], [258, 522, 1], [248, 504], [240, 482, 1], [236, 530], [194, 566, 1], [192, 510], [170, 452, 1],
  [154, 480], [124, 492, 1], [122, 450], [112, 400, 1], [74, 386], [34, 414, 1], [44, 346], [80, 300, 1], [48, 262], [-14, 252, 1], [36, 200],
  [96, 184, 1], [84, 138], [36, 98, 1], [108, 76], [174, 96, 1], [172, 50], [144, 4, 1], [226, 16],
]; // prettier-ignore
/// What lies on it, from below upwards: locks that stand up, then those that hang from the crown.
const WildLocks = {
  up: [
    [[300, 210, 1], [250, 140], [170, 122], [88, 150, 1], [134, 178], [150, 216], [90, 236], [40, 262, 1], [130, 282], [200, 270]],
    [[310, 210, 1], [370, 140], [450, 130], [540, 160, 1], [490, 184], [478, 220], [530, 240], [566, 286, 1], [480, 280], [400, 270]],
    [[256, 240, 1], [222, 150], [222, 80], [182, 34, 1], [262, 54], [296, 110, 1], [306, 60], [342, 14, 1], [340, 60], [352, 104, 1], [390, 74], [444, 66, 1], [400, 122], [370, 240]],
  ],
  down: [
    [[318, 176, 1], [400, 170], [470, 196], [540, 250, 1], [500, 256], [484, 270], [508, 330], [504, 400, 1], [466, 360], [446, 316, 1], [440, 370], [396, 446, 1], [380, 350], [340, 260]],
    [[304, 170, 1], [220, 180], [150, 220], [70, 310, 1], [120, 304], [150, 290], [128, 340], [122, 390, 1], [166, 350], [190, 306, 1], [186, 370], [206, 456, 1], [240, 360], [280, 250]],
    [[296, 150, 1], [352, 190], [384, 290], [338, 430, 1], [318, 370], [300, 326, 1], [284, 350], [252, 378, 1], [250, 290], [290, 220]],
  ],
}; // prettier-ignore

const bow = (x, y) => {
  const half = flip =>
    put(cut(S([[0, 6, 1], [26, 50], [34, 128, 1], [14, 112], [-8, 124, 1], [-4, 50]], true), lin(['#e86aac', '#8c2c74']), { h: 5 }), 0, 4, 1, flip ? 12 : -12, flip) + // prettier-ignore
    put(cut(S([[0, 0, 1], [30, -42], [86, -50], [102, -8], [80, 30], [30, 22]], true), lin(['#ff9cd0', '#b83c88']), { h: 5, inside: line(S([[0, 0], [34, -8], [62, -6]]), '#8c2c74', 5, 0.5) }), 0, 0, 1, 0, flip); // prettier-ignore
  return put(half(0) + half(1) + cut(oval(0, 2, 20, 23), '#ffb4dc', { h: 4 }), x, y, 0.94, -4);
};

/// `color` is the hair's, `rim` the light's that stands before them.
const back = (outline, color, rim, { coat = '#54348a', gathered = false, locks } = {}) => {
  const dark = '#120828';
  const lines = (...paths) => line(paths.map(points => S(points)).join(''), dark, 5, 0.34);
  const strand = (...points) => line(S(points), rim, 4, 0.2);
  const shine = (points, o) => fill(S(points, true), mix(color, '#ffffff', 0.35), o);
  const tones = [mix(color, '#ffffff', 0.08), mix(color, dark, 0.16), mix(color, dark, 0.62)];
  const tufts = (shapes, from, to) => shapes.map(points => cut(S(points, true), lin([from, to]), { h: 6 })).join('');
  /// A band of light round the crown, broken by the strands, as all of the cast have it.
  const gloss = () =>
    shine([[104, 232], [116, 176], [150, 128], [190, 104, 1], [186, 150, 1], [166, 136, 1], [160, 196, 1], [140, 166, 1], [134, 214, 1], [118, 196, 1], [104, 232, 1]], 0.34) + // prettier-ignore
    shine([[216, 92, 1], [280, 78], [346, 82, 1], [342, 116, 1], [322, 102, 1], [314, 158, 1], [290, 112, 1], [272, 146, 1], [256, 110, 1], [234, 136, 1], [216, 92, 1]], 0.4) + // prettier-ignore
    shine([[378, 90, 1], [440, 118], [478, 168], [494, 230, 1], [474, 200, 1], [464, 236, 1], [446, 172, 1], [430, 196, 1], [416, 142, 1], [398, 158, 1], [378, 90, 1]], 0.5); // prettier-ignore
  const body = S([[-20, 940, 1], [-20, 640], [60, 572], [170, 528], [252, 500], [380, 500], [446, 528], [560, 580], [632, 664], [660, 800], [668, 940, 1]], true); // prettier-ignore
  const hood = S([[112, 566], [170, 500], [300, 480], [426, 496], [484, 560], [446, 622], [300, 650], [160, 626]], true); // prettier-ignore
  const hair = S(outline, true);
  const parting = lines([[512, 240], [420, 252], [296, 244]], [[480, 140], [404, 190], [296, 236]], [[384, 66], [352, 150], [292, 232]], [[96, 246], [176, 256], [276, 244]], [[136, 130], [196, 184], [276, 234]], [[236, 60], [252, 150], [282, 230]]); // prettier-ignore
  return (
    rimmed([rim, 7, -5], () => rimOf([hair, body])) +
    cut(body, lin([coat, mix(coat, dark, 0.6), mix(coat, dark, 0.9)]), {
      h: 0,
      inside: line(S([[528, 604], [560, 700], [572, 940]]), dark, 6, 0.5) + fill(S([[560, 560], [620, 660], [650, 800], [660, 940], [700, 940], [700, 560]], true), rim, 0.16), // prettier-ignore
    }) +
    cut(hood, lin([mix(coat, '#ffffff', 0.14), mix(coat, dark, 0.45)]), { h: 9 }) +
    clip(body + hood, fill(warp(hair, ([x, y]) => [x - 3, y + 16]), dark, 0.5)) +
    cut(hair, lin([color, mix(color, dark, 0.55), mix(color, dark, 0.85)], 70), {
      h: 0,
      inside:
        (locks ? tufts(locks.up, tones[0], tones[1]) + tufts(locks.down, tones[1], tones[2]) : gloss()) +
        lines([[430, 500], [446, 420], [440, 330]], [[356, 526], [376, 430], [366, 320]], [[270, 530], [262, 430], [270, 350]], [[190, 516], [172, 420], [190, 300]]) + // prettier-ignore
        strand([470, 270], [486, 370], [474, 500]) +
        strand([408, 290], [414, 400], [396, 540]) +
        strand([320, 340], [322, 440], [306, 570]) +
        strand([232, 310], [216, 410], [214, 560]) +
        strand([146, 270], [134, 370], [146, 500]) +
        (gathered ? parting : locks ? '' : lines([[300, 70], [330, 150], [334, 250]], [[290, 70], [236, 150], [214, 250]], [[306, 70], [410, 140], [440, 250]])), // prettier-ignore
    }) +
    (gathered ? bow(286, 238) : '')
  );
};

const phones = () =>
  line(S([[84, 280], [104, 130], [200, 40], [300, 20], [410, 38], [506, 130], [530, 280]]), '#ffc4e4', 22) + // prettier-ignore
  [84, 530].map(x => cut(oval(x, 300, 34, 62), lin(['#ff9cd0', '#a8347c']), { h: 5, rim: ['#ffe0f2', 3, -4] })).join('');

/// One of the cast, of whom the hair tells who it is.
const fan = (name, outline, x, top, k, tilt, coat) => {
  const { hair } = who(name);
  const isRight = x > 800; // The light comes from the middle.
  const seen = back(outline, mix(hair, '#241454', 0.3), mix(hair, '#ffd0f0', 0.45), { coat, locks: outline === Wild ? WildLocks : undefined }); // prettier-ignore
  return put(seen + (name === 'momoka' ? phones() : ''), x + (isRight ? 305 : -305) * k, top, k, tilt, isRight);
};

const hairOf = { akane: Bob, kohaku: Bob, momoka: Long, kanata: Long, midori: Wild, haruto: Wild, sora: Wild };
const tops = new Map([[Bob, 580], [Long, 572], [Wild, 554]]); // prettier-ignore
const seats = [[250, 0.42, 5], [525, 0.4, -5], [800, 0.41, 4], [1075, 0.41, -4], [1350, 0.41, 6]]; // prettier-ignore
const behind = (name, i) => {
  const [x, k, tilt] = seats[i];
  return fan(name, hairOf[name], x, tops.get(hairOf[name]), k, tilt, '#3a2468');
};

/// Who sits there, from the left; in the place that is left free somebody has turned round to us.
const hall = (guests, turned) => () =>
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
  guests.map((name, i) => (name ? behind(name, i) : '')).join('') +
  turned() +
  each(6, i => armrest(112 + i * 275)) +
  [-25, ...seats.map(([x]) => x), 1625].map(seat).join('');

const popcorn = () =>
  each(9, i => cut(oval(-34 + (i % 5) * 17, -96 - (i % 3) * 15, 15, 13), i % 2 ? '#fff6d8' : '#ffe08a', { h: 2 })) +
  cut('M-50 -90L50 -90L36 40L-36 40Z', '#ffffff', { h: 5, inside: each(3, i => fill(`M${-40 + i * 32} -90h16l-4 130h-14Z`, '#f0485c')) }); // prettier-ignore

const handkerchief = () =>
  cut(S([[-40, -64, 1], [10, -78], [52, -50, 1], [44, 0], [56, 62, 1], [14, 44], [-18, 70, 1], [-30, 10]], true), lin(['#ffffff', '#c8d8ff']), { h: 4 }) +
  line(S([[-22, -50], [0, 0], [8, 40]]), '#a8b4e8', 4, 0.7); // prettier-ignore

const stripes = y =>
  cut(box(-78, y, 156, 30, 5), '#ffffff', { h: 3, inside: each(5, i => fill(P([[-96 + i * 40, y + 30], [-74 + i * 40, y + 30], [-54 + i * 40, y], [-76 + i * 40, y]]), '#2a1a54')) }); // prettier-ignore
const clapper = () =>
  put(stripes(-70), 0, -8, 1, -15) +
  cut(box(-78, -40, 156, 122, 8), lin(['#8a5ae8', '#5a34b4']), { h: 5, inside: line('M-58 20H58M-58 50H58M4 20V70', '#e8d8ff', 5) }) +
  stripes(-40);

// It is about to begin.
save('hall', hall(['haruto', 'kohaku', '', 'midori', 'momoka'],
  () => host('akane', { at: [800, 636], k: 0.86, roll: 5, head: { yaw: 0.1, pitch: 0.1, mouth: 'smile' } }, { to: [36, 162], elbow: [190, 290], hand: 'uccc in', turn: 46 }))); // prettier-ignore
// There is enough for everybody.
save('hall-popcorn', hall(['sora', '', 'kanata', 'haruto', 'akane'],
  () => host('kohaku', { at: [525, 640], k: 0.84, roll: -7, head: { yaw: 0.2, mouth: 'laugh', eyes: 'happy', brows: 'up' } }, { to: [150, 186], elbow: [196, 330], hand: 'grip', flip: 0, upright: 1, holds: put(popcorn(), -10, -38, 0.9) }))); // prettier-ignore
// He was in this one!
save('hall-thumb', hall(['kanata', 'akane', 'midori', '', 'kohaku'],
  () => host('haruto', { at: [1075, 640], k: 0.84, roll: 8, head: { yaw: -0.2, mouth: 'grin', eyes: 'wink', brows: 'up' } }, { to: [176, 130], elbow: [206, 306], hand: 'cccc up', turn: -8 }))); // prettier-ignore
// The best place of all.
save('hall-peace', hall(['', 'haruto', 'sora', 'kohaku', 'kanata'],
  () => host('midori', { at: [250, 640], k: 0.84, roll: 7, head: { yaw: 0.3, mouth: 'laugh', brows: 'up' } }, { to: [184, 120], elbow: [208, 300], hand: 'uucc in', turn: 6 }))); // prettier-ignore
// Somebody is late: here!
save('hall-wave', hall(['momoka', 'midori', 'akane', 'sora', ''],
  () => host('rinne', { at: [1350, 640], k: 0.84, roll: -7, head: { yaw: -0.3, mouth: 'open', brows: 'up' } }, { to: [196, 60], elbow: [212, 250], hand: 'uuuu out', turn: 4 }))); // prettier-ignore
// She has wept at the last one already.
save('hall-tears', hall(['midori', 'sora', 'akane', '', 'haruto'],
  () => host('sakura', { at: [1075, 640], k: 0.84, roll: -8, head: { yaw: -0.15, pitch: 0.1, mouth: 'smile', eyes: 'happy', brows: 'worry' } }, { to: [96, 112], elbow: [204, 292], hand: 'grip', flip: 0, upright: 1, holds: handkerchief() }))); // prettier-ignore
// Take one!
save('hall-clapper', hall(['akane', '', 'kohaku', 'sora', 'kanata'],
  () => host('hikari', { at: [525, 640], k: 0.84, roll: 7, head: { yaw: 0.25, mouth: 'open', brows: 'up' } }, { to: [206, 76], elbow: [222, 262], hand: 'grip', flip: 0, upright: 1, holds: put(clapper(), 10, -74, 1.05, 7) }))); // prettier-ignore

/// The main character, whose face is the player's own: she is seen over her shoulder, turned to whom she talks with.
const heroine = () => back(Long, '#54347c', '#ff9cd0', { gathered: true });
fs.writeFileSync(path.join(__dirname, '../../../content/pictures/stories/heroine.svg'), page(heroine, { shade: '#0c0628', size: [700, 900] }));

/// One of the cast as stories show them, with a hand in the air; `x` is that of the face, `top` the picture's. The evening's light
/// lies on him, and that of the title round him.
const greeter = (id, x, top, width, tilt) => {
  const colors = (key, values) =>
    def(key, i => `<filter id="${i}" color-interpolation-filters="sRGB"><feColorMatrix values="${values}"/></filter>`);
  const seen = (filter, dx, dy) =>
    `<g filter="url(#${filter})"><image href="cast:${id}-cheer" x="${dx - width * 0.46}" y="${dy}" width="${width}" height="${(width * 600) / 380}"/></g>`;
  const edge = colors('edge', '0 0 0 0 1  0 0 0 0 0.82  0 0 0 0 0.96  0 0 0 1 0');
  const evening = colors('evening', '0.92 0 0 0 0  0 0.86 0 0 0  0 0 0.97 0 0  0 0 0 1 0');
  return put(seen(edge, -3, -4) + seen(evening, 0, 0), x, top, 1, tilt);
};

// Where a chapter begins: some of the cast look over the city from a roof, and she is among them. The city itself is another picture.
const lookout = () =>
  fan('midori', Wild, 218, 536, 0.45, -3, '#3a4a78') +
  fan('akane', Bob, 440, 588, 0.42, 6, '#6a2c5c') +
  put(heroine(), 650, 574, 0.41, -3) +
  greeter(13, 1290, 396, 450, 4) +
  cut(box(-20, 842, 1640, 80), lin(['#2c1a5c', '#0e0828']), { h: 10, rim: ['#b07af0', 0, -4] }) +
  each(14, i => fill(box(40 + i * 118, 864, 70, 8, 4), '#b07af0', 0.16));
save('roof', lookout);
