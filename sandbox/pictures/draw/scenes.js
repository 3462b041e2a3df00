// node draw/scenes.js [name ...]: what lies behind gachas, events, campaigns and login bonuses, and the characters in front of an event.
// Faces stand where the screens leave room for them; the lower third is dark enough for white letters.
const fs = require('fs');
const path = require('path');
const { dressed, outfitOf, page } = require('./outfits.js');
const {
  box,
  bulbs,
  clip,
  cut,
  dashed,
  each,
  fade,
  fill,
  flags,
  glow,
  lin,
  line,
  logo,
  mix,
  names,
  oval,
  place,
  put,
  radial,
  rays,
  rests,
  ribbon,
  rimmed,
  scatter,
  spark,
  star,
  text,
  type,
  who,
} = require('./kit.js');

const poses = [
  { roll: -6, head: { yaw: 0.25, mouth: 'laugh', brows: 'up' }, right: { to: [194, 118], elbow: [226, 306], hand: 'uuuu out', turn: 8 } },
  { roll: 7, head: { yaw: -0.25, mouth: 'grin', eyes: 'open' }, left: { to: [-194, 120], elbow: [-226, 308], hand: 'uucc in', turn: -8 } },
  { roll: 4, head: { yaw: -0.15, mouth: 'smile', eyes: 'happy' }, left: { to: [-192, 126], elbow: [-222, 312], hand: 'cccc in', turn: 6 } },
  { roll: -5, head: { yaw: 0.2, mouth: 'open', brows: 'up' }, right: { to: [194, 122], elbow: [224, 310], hand: 'uccc in', turn: -10 } },
];
const mirrored = ({ to: [x, y], elbow: [u, v], turn, ...pose }) => ({ to: [-x, y], elbow: [-u, v], turn: -turn, ...pose });
/// For those whose clothes are too thin for the season.
const muffler = () =>
  cut('M-72 -30C-96 24 -44 62 0 62C44 62 96 24 72 -30C34 0 -34 0 -72 -30Z', lin(['#fff2f8', '#ffb8d8']), { h: 7 }) +
  line('M-62 2C-30 26 30 26 62 2M-48 30C-24 44 24 44 48 30', '#e880b0', 4, 0.6);
/// Its end hangs on the side where nobody stands before it.
const whiteScarf = () => {
  const wool = lin(['#fff8ec', '#d8ccea']);
  const stripes = [150, 180].map(y => line(`M10 ${y + 4}L120 ${y}`, '#e0485a', 13)).join('');
  return (
    cut('M84 30L26 36L34 214L96 208Z', wool, { h: 5, inside: stripes }) +
    cut('M-66 -30C-86 20 -40 52 0 52C40 52 86 20 66 -30C30 0 -30 0 -66 -30Z', wool, { h: 7 })
  );
};
/// The invitation has a star on its seal.
const letter = () =>
  cut(box(-110, -74, 220, 148, 8), lin(['#fffbe8', '#ffe0a0']), { h: 6, inside: line('M-110 74L0 -6L110 74', '#e8b870', 4) }) +
  cut('M-110 -74L0 26L110 -74Z', lin(['#fffdf2', '#ffe8b0']), { h: 4 }) +
  cut(oval(0, 18, 30), '#e04d21', { h: 3 }) +
  fill(star(0, 18, 18), '#ffe08a');
const inviting = {
  cape: whiteScarf,
  get right() {
    return { to: [192, 190], elbow: [228, 322], hand: 'grip', flip: 0, upright: 1, handLast: 1, holds: put(letter(), 38, -112, 0.74, 8) };
  },
};
/// What the one in front does with the hands.
const stands = [
  { left: rests.waist(-1), right: rests.waist(1) },
  { left: rests.waist(-1), right: rests.heart(1) },
  { right: rests.waist(1) },
];
/// Cards' characters at [x, y, size, more for `figure`], the last one in front. `raised` tells whose hands are up, away from the others' faces: those of the
/// two at the edges ('both'), of the one on the right ('right'), of the one in front, before his shoulder ('front'), or 'none'.
const people = (list, raised = 'both') =>
  rimmed(['#ffffff', 2, -4], () => {
    const xs = list.map(([, x]) => x);
    return list
      .map(([card, x, y, k, more], i) => {
        const { left, right, ...pose } = poses[(list.length - 1 - i) % poses.length];
        const isFirst = i === list.length - 1;
        const arms = isFirst ? { ...stands[card % stands.length] } : {};
        if (raised === 'front') {
          if (isFirst) arms.right = { to: [136, 214], elbow: [206, 356], hand: 'uucc in', turn: 10 };
        } else if (raised === 'both' && x === Math.min(...xs)) arms.left = left || mirrored(right);
        else if (raised !== 'none' && x === Math.max(...xs)) arms.right = right || mirrored(left);
        return dressed(card, { at: [x, y], k, ...pose, ...arms, ...more });
      })
      .join('');
  });

const snow = () => scatter(120, [0, 0, 2100, 900], [], (x, y, i) => fill(oval(x, y, 1.5 + (i % 4)), '#ffffff', 0.4 + (i % 3) * 0.15));
const paper = (off = []) =>
  scatter(70, [0, 0, 2100, 900], off, (x, y, i) =>
    fill(i % 3 ? oval(x, y, 8, 5) : spark(x, y, 20), ['#ffd65c', '#ff8ab8', '#8ae0ff', '#ffffff'][i % 4], 0.9),
  );
const lamps = () => bulbs([-20, 110], [2120, 110], 90, 30, ['#ffe08a', '#ff9ac8', '#9ae0ff'], 9);
const dark = (color, strength = 1) =>
  `<rect y="640" width="2100" height="560" fill="${lin([
    [color, 0],
    [color, 0.85 * strength, 0.7],
    [color, 0.95 * strength],
  ])}"/>`;

/// Light in the colours of those who stand in it.
const spotlight = (x, y, list) => {
  const themes = list.map(([card]) => mix(who(outfitOf(card).name).theme, '#ffffff', 0.4));
  return (
    rays(x, y, 1500, 18, '#fff0d8', 0.1, 4, 0.45) +
    list.map(([, at, , k], i) => glow(at, y + 60, 330 * k, themes[i], 0.5)).join('') +
    glow(x, y, 760, '#fff0d8', 0.6)
  );
};

/// Two who stand below a campaign's name, at the left, each with the outer hand up.
const hosts = cards =>
  cards
    .map((card, i) => {
      const [hangs, greets] = i ? [-1, 1] : [1, -1];
      const arms = {
        [hangs]: { to: [hangs * 150, 560], elbow: [hangs * 158, 350], hand: '' },
        [greets]: { to: [greets * 212, 140], elbow: [greets * 192, 326], hand: i ? 'uucc in' : 'uuuu out' },
      };
      const { roll, head } = poses[i];
      return rimmed([who(outfitOf(card).name).hairLight, 0, -4], () =>
        dressed(card, { at: [500 + i * 306, 716 - i * 12], k: 1.06, roll, head, left: arms[-1], right: arms[1] }),
      );
    })
    .join('');

/// ground: a place and its point in the middle; air: what is in it, far behind the people: pictures stand still, and what falls before faces
/// is left to the screens.
const scenes = {
  gacha1_bg: {
    ground: ['foyer-day'],
    people: [
      [44, 726, 468, 1.29],
      [45, 1416, 468, 1.27],
      [43, 1046, 418, 1.53],
    ],
    air: paper,
  },
  gacha2_bg: {
    ground: ['illumination-night'],
    people: [
      [71, 1236, 428, 1.51, inviting],
      [70, 850, 428, 1.64],
    ],
    air: snow,
  },
  gacha3_bg: { ground: ['illumination-evening'], people: [[70, 1040, 438, 1.6]], air: snow },
  gacha4_bg: {
    ground: ['amusement-night'],
    people: [
      [68, 1414, 478, 1.25],
      [64, 728, 468, 1.29],
      [67, 1046, 418, 1.53],
    ],
    air: lamps,
  },
  gacha5_bg: {
    ground: ['premiere-evening'],
    people: [
      [25, 1264, 438, 1.47],
      [6, 850, 428, 1.6],
    ],
    air: paper,
  },
  gacha6_bg: { ground: ['park-day'], people: [[18, 1040, 438, 1.6]], air: paper },
  gacha7_bg: {
    ground: ['rooftop-night'],
    people: [
      [20, 726, 468, 1.25],
      [13, 1410, 478, 1.21],
      [19, 1046, 418, 1.53],
    ],
    air: lamps,
  },
  gacha8_bg: {
    ground: ['street-night'],
    people: [
      [73, 1232, 438, 1.47],
      [72, 846, 428, 1.6],
    ],
    air: lamps,
  },
  event1_bg: { ground: ['illumination-night'], air: snow },
  event2_bg: { ground: ['street-night'], air: lamps },
  event3_bg: { ground: ['projection-night'] },
  event4_bg: { ground: ['premiere-evening'], air: paper },
  event5_bg: { ground: ['rooftop-night'] },
  event6_bg: { ground: ['amusement-evening'], air: lamps },
  camp1_bg: {
    ground: ['street-evening'],
    hosts: [55, 46],
    air: () => flags([-20, 90], [2120, 90], 120, 22, ['#ffd65c', '#ff8ab8', '#8ae0ff', '#ffffff']),
  },
  camp2_bg: { ground: ['rooftop-night'], hosts: [49, 54], air: snow },
  camp3_bg: { ground: ['cafe-day'], hosts: [52, 58] },
  camp4_bg: { ground: ['premiere-evening'], hosts: [43, 44], air: paper },
  login_bonus_bg_1: { ground: ['illumination-night'], air: snow },
  login_bonus_bg_2: { ground: ['premiere-night'], air: snow },
  login_bonus_bg_3: { ground: ['cafe-evening'] },
  login_bonus_bg_4: { ground: ['river-day'], air: paper },
  user_birthday_bg: { ground: ['room-evening'], air: () => paper([[1285, 690, 50]]) },
};
Object.assign(scenes, {
  title_bg_1: {
    ground: ['rooftop-night'],
    people: [
      [8, 420, 620, 1.15],
      [17, 1680, 620, 1.15],
      [3, 680, 590, 1.35],
      [20, 1420, 590, 1.35],
      [19, 1050, 560, 1.6],
    ],
    air: lamps,
  },
  title_bg_2: {
    ground: ['river-evening'],
    people: [
      [12, 420, 620, 1.15],
      [18, 1680, 620, 1.15],
      [6, 680, 590, 1.35],
      [7, 1420, 590, 1.35],
      [1, 1050, 560, 1.6],
    ],
  },
  title_bg_winter: {
    ground: ['illumination-night'],
    people: [
      [76, 420, 620, 1.15],
      [74, 1680, 620, 1.15],
      [71, 680, 590, 1.35],
      [46, 1420, 590, 1.35, { cape: muffler }],
      [70, 1050, 560, 1.6],
    ],
    air: snow,
  },
  title_bg_anniversary: {
    ground: ['premiere-evening'],
    people: [
      [2, 420, 620, 1.15],
      [4, 1680, 620, 1.15],
      [13, 680, 590, 1.35],
      [15, 1420, 590, 1.35],
      [1, 1050, 560, 1.6],
    ],
    air: paper,
  },
});
// In front of their events: a transparent picture. Whole people, faces between x 200 and 880, hands too; below y 600 lies the title.
const cast = { 1: [76, 71, 70], 2: [73, 72], 3: [5, 17], 4: [2, 3, 1], 5: [66, 64], 6: [65, 67] };
const places = {
  2: [
    [740, 400, 1.3],
    [400, 390, 1.45],
  ],
  3: [
    [792, 420, 1.02],
    [282, 410, 1.06],
    [536, 390, 1.3],
  ],
};

/// The gacha's screen has a shade of its own for its buttons. At the title, the game's name lights everybody from below.
const inFront = (kind, list) =>
  people(list, kind === 'gacha' ? 'right' : 'both') +
  dark('#14102e', kind === 'event' ? 1 : 0.45) +
  (kind === 'title' ? glow(1050, 930, 900, '#ffb8e8', 0.16, 420) : '');
const draw = {};
for (const [name, { ground, people: list = [], hosts: greeting, air }] of Object.entries(scenes)) {
  draw[name] = () =>
    place(...ground) +
    (air ? air() : '') +
    (list.length ? spotlight(1050, 440, list) + inFront(name.match(/^[a-z]+/)[0], list) : '') +
    (greeting ? glow(680, 700, 640, '#fff0d8', 0.5) + hosts(greeting) : '');
}
for (const [event, cards] of Object.entries(cast)) {
  draw[`event${event}_chara`] = () =>
    people(
      cards.map((card, i) => [card, ...places[cards.length][i]]),
      'front',
    );
}
// A tall picture for the way to the event's stories, and a wide one that announces it.
for (const [event, cards] of Object.entries(cast)) {
  const scene = scenes[`event${event}_bg`];
  const logo = () => require(`./logos/event-${event}.js`).draw();
  const front = cards.slice(-2);
  draw[`event_story_button_${event}`] = () =>
    put(place(...scene.ground), -470, 0, 0.62) +
    people(
      front.map((card, i) => [card, [392, 206][i], [440, 430][i], [0.94, 1.06][i]]),
      'front',
    ) +
    `<rect y="430" width="560" height="310" fill="${lin([
      ['#14102e', 0],
      ['#14102e', 0.9],
    ])}"/>` +
    put(logo(), 90, 58, 0.46);
  draw[`event${event}_popup`] = () =>
    put(place(...scene.ground), -280, -120, 0.82) +
    people(
      front.map((card, i) => [card, [1000, 770][i], [390, 380][i], [1.05, 1.2][i]]),
      'front',
    ) +
    put(logo(), 10, 130, 0.82);
}
// Who is new: a theatre with a poster for each card, below the gacha's name.
const arrivals = {
  1: ['はじめまして', [1, 2, 3]],
  2: ['冬の招待状', [70, 71], 'winter'],
  3: ['夜空の遊園地', [67, 68, 69]],
  4: ['夏の縁日', [72, 73], 'summer'],
};
const cardNames = fs.readFileSync(path.join(__dirname, '../../master/characters/MstCharacter.txt'), 'utf8');
const nameOf = card => cardNames.match(new RegExp(`^${who(outfitOf(card).name).id} "([^"]+)"`, 'm'))[1];
const gold = ['#fff0a8', '#f2a93b', '#b8641a'];

const night = () =>
  `<rect width="1600" height="900" fill="${lin(['#120c44', '#3a2190', '#8a4bc0'])}"/>` +
  scatter(50, [0, 0, 1600, 300], [], (x, y, i) => fill(oval(x, y, 1 + (i % 3)), '#ffffff', 0.7)) +
  each(24, i => {
    const h = 130 + ((i * 83) % 190);
    const windows = each(7, j =>
      fill(box(-10 + i * 70 + ((j * 31) % 40), 640 - h + ((j * 67) % h), 8, 10), '#ffd98a', 0.3 + (j % 3) * 0.25),
    );
    return fill(box(-20 + i * 70, 620 - h, 60, h + 300), i % 2 ? '#3b2390' : '#2f1c7c') + windows;
  }) +
  fill(oval(96, 120, 96), '#ffe9f6', 0.18) +
  fill(oval(96, 120, 62), '#fff3dc');
const wall = () =>
  fill('M150 900V212H1450V900Z', lin(['#5a2a8c', '#3b1a6c'])) +
  each(224, i =>
    fill(
      box(158 + (i % 14) * 92 + ((i / 14) & 1 ? 46 : 0), 232 + Math.floor(i / 14) * 36, 84, 28, 5),
      '#ffffff',
      0.02 + ((i * 7) % 5) * 0.012,
    ),
  ) +
  [150, 1406]
    .map(x => fill(box(x, 212, 44, 688), lin(['#8a4bc0', '#b27ae8', '#5a2a8c'], 0)) + fill(box(x - 8, 212, 60, 22, 5), lin(gold)))
    .join('');
const door = () =>
  glow(800, 560, 420, '#ffc8a0', 0.6) +
  fill('M580 900V470A220 150 0 0 1 1020 470V900Z', lin(gold)) +
  fill('M596 900V474A204 136 0 0 1 1004 474V900Z', lin(['#fff3c4', '#ffc060'])) +
  each(7, i =>
    line(`M800 484L${800 + Math.cos(Math.PI * (1 + i / 6)) * 204} ${476 + Math.sin(Math.PI * (1 + i / 6)) * 138}`, '#c9772a', 6),
  ) +
  fill('M596 478H1004V492H596Z', '#c9772a') +
  fill('M740 480A60 60 0 0 1 860 480Z', '#e8457a') +
  fill(star(800, 456, 20), '#fff3c4') +
  fill('M596 492H676Q668 700 640 900H596ZM1004 492H924Q932 700 960 900H1004Z', '#c2305c');
const sign = words =>
  cut('M250 64H1350L1396 220H204Z', '#e8457a', { h: 12 }) +
  fill('M274 84H1326L1362 202H238Z', lin(['#fffdf4', '#ffe6c4'])) +
  bulbs([262, 74], [1338, 74], 0, 26, ['#fff6d8', '#ffc86a'], 8, 'none') +
  bulbs([222, 211], [1378, 211], 0, 28, ['#fff6d8', '#ffc86a'], 8, 'none') +
  logo(type('dela', words, 800, 184, 108, { space: 8 }), ['#6a9bff', '#3a4fd8'], { dark: '#ffffff', w: 6, edge: '' });
const rarity = (color, more = '') =>
  `<text y="152" font-family="Inter" font-weight="700" font-style="italic" font-size="46" text-anchor="middle" fill="${color}"${more}>SSR</text>`;
const poster = (card, [x, k], i) => {
  const frame = box(-152, -210, 304, 420, 6);
  const { theme } = who(outfitOf(card).name);
  return put(
    cut(box(-176, -234, 352, 468, 16), lin(gold), { h: 12 }) +
      fill(box(-160, -218, 320, 436, 8), '#1a0c4c') +
      clip(
        frame,
        fill(frame, lin([mix(theme, '#ffffff', 0.8), mix(theme, '#ffffff', 0.2)])) +
          rimmed(['#ffffff', 2, -4], () => dressed(card, { at: [0, 6], k: 0.98, roll: poses[i].roll, head: poses[i].head })) +
          fill(box(-152, 60, 304, 150), lin(fade('#1a0c4c', 0, 0.95))),
      ) +
      rarity('#ffffff', ' stroke="#ffffff" stroke-width="9" stroke-linejoin="round"') +
      rarity(lin(['#ff6ad8', '#6a7bff'])) +
      text(nameOf(card), 0, 192, 30, '#ffffff'),
    x,
    500,
    k,
  );
};
/// Where they hang, and how large: one of three is the star.
const postersAt = {
  2: [
    [355, 1],
    [1245, 1],
  ],
  3: [
    [332, 0.92],
    [800, 1.2],
    [1268, 0.92],
  ],
};
/// The game's small models, in winter coats: `tools/cast/Portraits.h` tells how they are named.
const gestures = {
  anzu: 'Head.angle -6, Body.angle -3, ArmL.angle 124, eyes smile, mouth open',
  hikari: 'Head.angle -6, ArmR.angle -20, ArmL.angle 126, eyes smile, mouth open',
  itsuki: 'Head.angle 7, eyes open, mouth smile',
  momoka: 'Head.angle 8, ArmR.angle -126, ArmL.angle 22, eyes smile, mouth open',
};
const visitor = ([name, x, y, k]) =>
  fill(oval(x, y - 3, 86 * k, 13 * k), '#2a1a6c', 0.4) +
  put(`<image href="small:${who(name).id}_3 ${gestures[name]}" x="-176" y="-182" width="352" height="440"/>`, x, y - 258 * k, k);
const visitors = {
  2: [
    ['itsuki', 80, 818, 0.58],
    ['anzu', 210, 866, 0.62],
    ['momoka', 1392, 868, 0.62],
    ['hikari', 1520, 812, 0.58],
  ],
  3: [
    ['itsuki', 80, 818, 0.58],
    ['anzu', 577, 880, 0.62],
    ['momoka', 1023, 880, 0.62],
    ['hikari', 1520, 812, 0.58],
  ],
};
for (const [group, [words, cards, season]] of Object.entries(arrivals)) {
  const floor = season === 'winter' ? ['#ffffff', '#b8a8ee'] : ['#7a4ab0', '#3a1c70'];
  draw[`gacha_arrival_${group}`] = () =>
    night() +
    wall() +
    (cards.length < 3 ? door() : '') +
    cards.map((card, i) => poster(card, postersAt[cards.length][i], i)).join('') +
    sign(words) +
    (cards.length < 3 ? ribbon(800, 262, 250, '新しいカードが登場', '#ffc83c', '#5a2a14', { k: 1.25 }) : '') +
    fill('M0 900V806Q200 770 420 800T800 796 1200 800 1600 786V900Z', lin(floor)) +
    fill('M560 900L660 798H940L1040 900Z', '#e0406c') +
    fill('M584 900L676 798H688L606 900ZM1016 900L924 798H912L994 900Z', '#ffd76a') +
    (cards.length < 3
      ? people(cards.map((card, i) => [card, [694, 902][i], [596, 612][i], 0.6])) +
        `<rect y="740" width="1600" height="160" fill="${lin(fade('#120c44', 0, 0.75))}"/>`
      : '') +
    (season === 'summer' ? '' : visitors[cards.length].map(visitor).join('')) +
    (season === 'winter'
      ? scatter(
          80,
          [0, 0, 1600, 880],
          [
            [355, 480, 170, 240],
            [1245, 480, 170, 240],
          ],
          (x, y, i) => fill(oval(x, y, 2 + (i % 4)), '#ffffff', 0.8),
        )
      : '');
}
// The season's pass.
const passes = {
  1: ['冬の夜ふかし', 'rooftop-night', [9, 20]],
  2: ['春のあしおと', 'park-day', [15, 18]],
  3: ['夏の星まつり', 'river-evening', [3, 8]],
};
for (const [season, [words, ground, cards]] of Object.entries(passes)) {
  const colors = { colors: ['#ffffff', '#a8d8ff'], dark: '#2a2478', w: 11, edge: '' };
  draw[`prepass${season}_info_banner`] = () =>
    put(place(ground), -170, -130, 0.73) +
    people(
      cards.map((card, i) => [card, i ? 1020 : 170, 262, 0.92]),
      'none',
    ) +
    logo(type('dela', words, 600, 210, 92), colors.colors, colors) +
    ribbon(600, 276, 300, 'シーズンパス', '#ffc83c', '#5a2a14', { size: 32 });
  draw[`prepass${season}_jump_banner`] = () =>
    put(place(ground), -180, -120, 0.6) +
    people([[cards[0], 716, 212, 0.82]], 'right') +
    logo(type('dela', words, 310, 170, 74), colors.colors, colors) +
    ribbon(310, 236, 280, 'シーズンパス', '#ffc83c', '#5a2a14', { size: 30 });
}
// What sticks to a birthday's card.
names.forEach((name, i) => {
  draw[`birthday_sticker_${i + 1}`] = () =>
    rimmed(['#ffffff', 0, -4], () =>
      dressed(43 + i, { at: [200, 210], k: 0.84, roll: i % 2 ? 6 : -6, head: { mouth: 'laugh', eyes: 'happy', brows: 'up' } }),
    );
});

// A party in the evening, as seen on the left of a screen: the disc stands behind whoever celebrates. Disc, flags and half of the
// balloons have the character's colour.
const balloon = (x, y, k, color, lean) => {
  const body = 'M0 68C-44 44 -62 8 -60 -22C-58 -56 -32 -78 0 -78C32 -78 58 -56 60 -22C62 8 44 44 0 68Z';
  return put(
    line('M0 74C-16 150 18 220 -6 330', '#fff3dc', 3, 0.7) +
      fill('M0 64L-11 79L11 79Z', mix(color, '#3a1250', 0.25)) +
      cut(body, color, { h: 6 }) +
      fill('M20 58C48 32 62 4 60 -22C59 -44 48 -62 32 -70C44 -40 44 16 20 58Z', mix(color, '#3a1250', 0.3), 0.55) +
      line('M-40 -28C-38 -46 -28 -58 -14 -62', '#ffffff', 8, 0.85),
    x,
    y,
    k,
    lean,
  );
};
const party = theme => {
  const [x, y] = [476, 396];
  const lite = mix(theme, '#ffffff', 0.45);
  const colors = [theme, '#fffaf0', '#ff7fae', '#b98bff', mix(theme, '#e0501f', 0.5)];
  return (
    scatter(40, [-620, -150, 2250, 1200], [], (u, v, i) =>
      glow(u, v, 30 + (i % 5) * 14, [theme, '#ff8fc0', '#ffd9a0', '#c58bff'][i % 4], 0.35),
    ) +
    glow(x, y, 760, lite, 0.6) +
    rays(x, y, 1700, 14, lite, 0.16, 0, 0.3) +
    cut(oval(x, y, 352), radial([['#fffdf2'], [mix(theme, '#ffffff', 0.78), 1, 0.55], [lite]]), { h: 12 }) +
    dashed(oval(x, y, 330), '#ffffff', 4, '1 16') +
    each(12, i => {
      const a = (i * Math.PI) / 6 + 0.26;
      return fill(star(x + Math.cos(a) * 292, y + Math.sin(a) * 292, i % 3 ? 9 : 15), lite);
    }) +
    flags([-700, 60], [-20, 44], 60, 13, colors, 46) +
    flags([-30, 40], [820, 8], 62, 15, colors, 46) +
    flags([780, 6], [1640, 44], 62, 15, colors, 46) +
    bulbs([-20, 196], [500, -30], 40, 14, ['#ffe6a8'], 7) +
    bulbs([1120, -30], [1640, 210], 40, 14, ['#ffe6a8'], 7) +
    balloon(70, 300, 1.05, '#ff7fae', -7) +
    balloon(128, 440, 0.9, theme, 5) +
    balloon(42, 520, 0.8, '#b98bff', -4) +
    balloon(866, 300, 0.92, lite, 8) +
    balloon(908, 440, 1.02, '#ff8f6b', 4) +
    balloon(830, 560, 0.72, '#b98bff', -6)
  );
};
names.forEach((name, i) => {
  draw[`camp${101 + i}_bg`] = () =>
    `<rect width="2100" height="1200" fill="${lin([['#251356'], ['#5c2587', 1, 0.4], ['#b2437f', 1, 0.72], ['#f0825c']])}"/>` +
    put(party(who(name).theme), 613, 182, 0.93);
});

const sizes = [
  ['_chara', [1100, 900]],
  ['story_button', [560, 740]],
  ['_popup', [1160, 720]],
  ['arrival', [1600, 900]],
  ['info_banner', [1190, 472]],
  ['jump_banner', [900, 360]],
  ['sticker', [400, 400]],
];
const wanted = process.argv.slice(2);
for (const name of Object.keys(draw)) {
  if (wanted.length && !wanted.includes(name)) continue;
  const size = sizes.find(([part]) => name.includes(part))?.[1] || [2100, 1200];
  fs.writeFileSync(path.join(__dirname, '../scenes', name + '.svg'), page(draw[name], { shade: '#1a1040', size }));
}
