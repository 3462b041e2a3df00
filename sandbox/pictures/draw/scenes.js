// node draw/scenes.js [name ...]: what lies behind gachas, events, campaigns and login bonuses, and the characters in front of an event.
// Faces stand where the screens leave room for them; the lower third is dark enough for white letters.
const fs = require('fs');
const path = require('path');
const { dressed, outfitOf, page } = require('./outfits.js');
const {
  beams,
  bulbs,
  clip,
  cut,
  each,
  fill,
  flags,
  glow,
  lin,
  logo,
  mix,
  names,
  oval,
  place,
  put,
  ribbon,
  rimmed,
  scatter,
  snowflake,
  spark,
  star,
  type,
  who,
} = require('./kit.js');

const poses = [
  { roll: -6, head: { yaw: 0.25, mouth: 'laugh', brows: 'up' }, right: { to: [206, 100], elbow: [222, 300], hand: 'uuuu out', turn: 8 } },
  { roll: 7, head: { yaw: -0.25, mouth: 'grin', eyes: 'open' }, left: { to: [-206, 110], elbow: [-222, 304], hand: 'uucc in', turn: -8 } },
  { roll: 4, head: { yaw: -0.15, mouth: 'smile', eyes: 'happy' }, left: { to: [-200, 120], elbow: [-218, 310], hand: 'cccc in', turn: 6 } },
  { roll: -5, head: { yaw: 0.2, mouth: 'open', brows: 'up' }, right: { to: [204, 110], elbow: [218, 306], hand: 'uccc in', turn: -10 } },
];
const mirrored = ({ to: [x, y], elbow: [u, v], turn, ...pose }) => ({ to: [-x, y], elbow: [-u, v], turn: -turn, ...pose });
/// Cards' characters at [x, y, size], the last one in front. Only the outermost raise a hand, away from the others' faces.
const people = list =>
  rimmed(['#ffffff', 2, -4], () => {
    const xs = list.map(([, x]) => x);
    return list
      .map(([card, x, y, k], i) => {
        const { left, right, ...pose } = poses[i % poses.length];
        const arms = {};
        if (x === Math.min(...xs)) arms.left = left || mirrored(right);
        else if (x === Math.max(...xs)) arms.right = right || mirrored(left);
        return dressed(card, { at: [x, y], k, ...pose, ...arms });
      })
      .join('');
  });

const snow = () =>
  scatter(60, [0, 0, 2100, 1100], [], (x, y, i) =>
    i % 5 ? fill(oval(x, y, 3 + (i % 4) * 2), '#ffffff', 0.8) : snowflake(x, y, 22, '#ffffff', i * 20),
  );
const paper = () =>
  scatter(70, [0, 0, 2100, 900], [], (x, y, i) =>
    fill(i % 3 ? oval(x, y, 8, 5) : spark(x, y, 20), ['#ffd65c', '#ff8ab8', '#8ae0ff', '#ffffff'][i % 4], 0.9),
  );
const lamps = () => bulbs([-20, 110], [2120, 110], 90, 30, ['#ffe08a', '#ff9ac8', '#9ae0ff'], 9);
const dark = color =>
  `<rect y="640" width="2100" height="560" fill="${lin([
    [color, 0],
    [color, 0.85, 0.7],
    [color, 0.95],
  ])}"/>`;

/// ground: a place and its point in the middle; between: what lies behind the people; front: what lies before them.
const scenes = {
  gacha1_bg: {
    ground: ['foyer-evening'],
    people: [
      [44, 800, 470, 1.5],
      [45, 1300, 480, 1.5],
      [43, 1050, 440, 1.75],
    ],
    front: paper,
  },
  gacha2_bg: {
    ground: ['illumination-night'],
    people: [
      [71, 1270, 430, 1.8],
      [70, 860, 440, 1.9],
    ],
    front: snow,
  },
  gacha3_bg: { ground: ['illumination-evening'], people: [[70, 1050, 430, 2]], front: snow },
  gacha4_bg: {
    ground: ['amusement-night'],
    people: [
      [68, 1330, 470, 1.5],
      [64, 790, 470, 1.5],
      [67, 1060, 430, 1.8],
    ],
    front: lamps,
  },
  gacha5_bg: {
    ground: ['premiere-evening'],
    people: [
      [25, 1250, 450, 1.7],
      [6, 860, 440, 1.8],
    ],
    front: paper,
  },
  gacha6_bg: { ground: ['park-day'], people: [[18, 1050, 430, 2]], front: paper },
  gacha7_bg: {
    ground: ['rooftop-night'],
    people: [
      [20, 740, 490, 1.4],
      [13, 1360, 490, 1.4],
      [19, 1050, 430, 1.8],
    ],
    front: lamps,
  },
  gacha8_bg: {
    ground: ['street-night'],
    people: [
      [73, 1280, 450, 1.7],
      [72, 850, 440, 1.8],
    ],
    front: lamps,
  },
  event1_bg: { ground: ['illumination-night'], front: snow },
  event2_bg: { ground: ['street-night'], front: lamps },
  event3_bg: { ground: ['projection-night'] },
  event4_bg: { ground: ['premiere-evening'], front: paper },
  event5_bg: { ground: ['rooftop-night'] },
  event6_bg: { ground: ['amusement-evening'], front: lamps },
  camp1_bg: {
    ground: ['street-evening'],
    front: () => flags([-20, 90], [2120, 90], 120, 22, ['#ffd65c', '#ff8ab8', '#8ae0ff', '#ffffff']),
  },
  camp2_bg: { ground: ['rooftop-night'], front: snow },
  camp3_bg: { ground: ['cafe-day'] },
  camp4_bg: { ground: ['premiere-evening'], front: paper },
  login_bonus_bg_1: { ground: ['illumination-night'], front: snow },
  login_bonus_bg_2: { ground: ['premiere-night'], front: snow },
  login_bonus_bg_3: { ground: ['cafe-evening'] },
  login_bonus_bg_4: { ground: ['river-day'], front: paper },
  user_birthday_bg: { ground: ['room-evening'], front: paper },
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
    front: lamps,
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
      [75, 1420, 590, 1.35],
      [70, 1050, 560, 1.6],
    ],
    front: snow,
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
    front: paper,
  },
});
// In front of their events: a transparent picture, faces between x 200 and 930, above y 590.
const cast = { 1: [75, 74, 71, 70], 2: [73, 72], 3: [5, 17], 4: [4, 2, 3, 1], 5: [66, 64], 6: [65, 67] };
const places = {
  2: [
    [800, 420, 1.5],
    [430, 400, 1.75],
  ],
  4: [
    [860, 440, 1.15],
    [290, 430, 1.2],
    [700, 400, 1.4],
    [470, 390, 1.6],
  ],
};

const draw = {};
for (const [name, { ground, people: list = [], front }] of Object.entries(scenes)) {
  draw[name] = () =>
    place(...ground) +
    (list.length ? glow(1050, 460, 760, '#fff0d8', 0.55) + people(list) : '') +
    (front ? front() : '') +
    (list.length ? dark('#14102e') : '');
}
for (const [event, cards] of Object.entries(cast)) {
  draw[`event${event}_chara`] = () => people(cards.map((card, i) => [card, ...places[cards.length][i]]));
}
// A tall picture for the way to the event's stories, and a wide one that announces it.
for (const [event, cards] of Object.entries(cast)) {
  const scene = scenes[`event${event}_bg`];
  const logo = () => require(`./logos/event-${event}.js`).draw();
  const front = cards.slice(-2);
  draw[`event_story_button_${event}`] = () =>
    put(place(...scene.ground), -470, 0, 0.62) +
    people(front.map((card, i) => [card, front.length > 1 ? [370, 210][i] : 280, [470, 440][i], [0.95, 1.1][i]])) +
    `<rect y="430" width="560" height="310" fill="${lin([
      ['#14102e', 0],
      ['#14102e', 0.9],
    ])}"/>` +
    put(logo(), 96, 26, 0.52);
  draw[`event${event}_popup`] = () =>
    put(place(...scene.ground), -280, -120, 0.82) +
    people(front.map((card, i) => [card, [1010, 830][i], [380, 360][i], [1.05, 1.25][i]])) +
    put(logo(), 10, 130, 0.82);
}
// Who is new: a poster for each card, below the gacha's name.
const arrivals = {
  1: [['はじめまして'], [1, 2, 3]],
  2: [['冬の招待状'], [70, 71]],
  3: [['夜空の遊園地'], [67, 68, 69]],
  4: [['夏の縁日'], [72, 73]],
};
for (const [group, [[words], cards]] of Object.entries(arrivals)) {
  const poster = (card, x) => {
    const frame = 'M-170 -230H170V230H-170Z';
    return put(
      cut('M-190 -250H190V250H-190Z', lin(['#ffe9a8', '#e09a3a']), { h: 12 }) +
        clip(
          frame,
          fill(frame, lin([mix(who(outfitOf(card).name).theme, '#ffffff', 0.75), who(outfitOf(card).name).theme])) +
            people([[card, 0, -20, 1.15]]),
        ),
      x,
      560,
    );
  };
  draw[`gacha_arrival_${group}`] = () =>
    put(place('foyer-night'), -250, -150) +
    `<rect width="1600" height="900" fill="#14102e" opacity=".35"/>` +
    cut('M330 40H1270L1320 220H280Z', lin(['#fffbe8', '#ffe3a8']), { h: 14 }) +
    bulbs([300, 222], [1300, 222], 0, 26, ['#ffe08a', '#ff9ac8'], 9) +
    logo(type('dela', words, 800, 172, 112), ['#ff8ab8', '#d0386a'], { dark: '#ffffff', w: 7, edge: '' }) +
    cards.map((card, i) => poster(card, 800 + (i - (cards.length - 1) / 2) * 470)).join('') +
    ribbon(800, 836, 420, '新しいカードが登場', '#ffc83c', '#5a2a14', { size: 34 });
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
    people(cards.map((card, i) => [card, i ? 1020 : 180, 250, 0.95])) +
    logo(type('dela', words, 600, 210, 92), colors.colors, colors) +
    ribbon(600, 276, 300, 'シーズンパス', '#ffc83c', '#5a2a14', { size: 32 });
  draw[`prepass${season}_jump_banner`] = () =>
    put(place(ground), -180, -120, 0.6) +
    people([[cards[0], 740, 190, 0.85]]) +
    logo(type('dela', words, 310, 170, 74), colors.colors, colors) +
    ribbon(310, 236, 280, 'シーズンパス', '#ffc83c', '#5a2a14', { size: 30 });
}
// What sticks to a birthday's card.
names.forEach((name, i) => {
  draw[`birthday_sticker_${i + 1}`] = () =>
    rimmed(['#ffffff', 0, -4], () =>
      dressed(43 + i, { at: [200, 190], k: 1, roll: i % 2 ? 6 : -6, head: { mouth: 'laugh', eyes: 'happy', brows: 'up' } }),
    );
});

// A party in the character's colour.
names.forEach((name, i) => {
  const { theme } = who(name);
  draw[`camp${101 + i}_bg`] = () =>
    `<rect width="2100" height="1200" fill="${lin([mix(theme, '#ffffff', 0.75), mix(theme, '#ffffff', 0.25)])}"/>` +
    beams(1050, 560, 330, '#ffffff', { n: 30, l: 900, w: 40 }) +
    cut(oval(1050, 560, 420), lin(['#ffffff', mix(theme, '#ffffff', 0.7)]), { h: 10 }) +
    each(3, j => flags([-20, 60 + j * 90], [2120, 60 + j * 90], 130, 20, [theme, '#ffffff', mix(theme, '#ffd65c', 0.6)])) +
    scatter(60, [0, 0, 2100, 1200], [[1050, 560, 430, 430]], (x, y, k) =>
      fill(k % 3 ? oval(x, y, 9) : star(x, y, 20), ['#ffffff', theme, '#ffd65c'][k % 3], 0.8),
    );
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
