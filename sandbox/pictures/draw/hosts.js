// node draw/hosts.js [name ...]: who receives the player on screens full of lists; they ship with the app (content/pictures/hosts).
const fs = require('fs');
const path = require('path');
const { page } = require('./outfits.js');
const thing = require('./thing.js');
const {
  arm, box, cat, cut, each, figure, fill, glow, lin, line, mix, oval, put, rays, rimmed, scatter, sleeveOf, spark, star, text, uniform, who,
} = require('./kit.js'); // prettier-ignore

/// Somebody in the clothes of the house. The light on the edge has the hair's colour: it shines between its spikes, too.
const host = (name, { left, right, ...o }) => {
  const sleeve = sleeveOf(who(name));
  return rimmed([who(name).hairLight, 0, -4], () =>
    figure(name, { wear: uniform(who(name)), left: left && { sleeve, ...left }, right: right && { sleeve, ...right }, ...o }),
  );
};

const newspaper = headline =>
  cut(box(-92, -124, 184, 236, 5), lin(['#fffaf0', '#dcd2ec']), { h: 6 }) +
  text(headline, 0, -74, 46, '#c8285a') +
  fill(box(-78, -58, 156, 4), '#4a3a7a') +
  cut(box(-78, -44, 92, 70, 3), lin(['#8a6cf0', '#ff8ac0']), { h: 0 }) +
  fill(star(-32, -9, 26, 0.5), '#ffe08a') +
  each(5, i => fill(box(24, -44 + i * 15, 54, 6, 2), '#8a80b0')) +
  each(4, i => fill(box(-78, 40 + i * 15, 156 - (i % 2) * 30, 6, 2), '#8a80b0'));

const crate = (x, y, size, color) =>
  put(
    cut(box(-size / 2, -size * 0.8, size, size * 0.8, 8), lin([mix(color, '#ffffff', 0.2), mix(color, '#1b1148', 0.25)]), { h: 6 }) +
      fill(box(-size * 0.1, -size * 0.8, size * 0.2, size * 0.8), '#fff2dc', 0.85) +
      fill(star(0, -size * 0.4, size * 0.17, 0.5), '#ffc83c'),
    x,
    y,
  );
/// The game's small models: `tools/cast/Portraits.h` tells how they are named.
const small = (name, pose, x, y = 44) => `<image href="small:${who(name).id}_1 ${pose}" x="${x - 88}" y="${y}" width="176" height="220"/>`;

const checklist = () =>
  cut(box(-84, -112, 168, 214, 14), lin(['#c88a52', '#8a5238']), { h: 6 }) +
  cut(box(-70, -92, 140, 180, 5), '#fffaf0', { h: 2 }) +
  cut(box(-30, -122, 60, 32, 9), '#d8d6ee', { h: 3 }) +
  each(3, i => line(`M-54 ${-50 + i * 46}l10 12l18 -22`, '#2fc8a0', 9) + fill(box(-12, -54 + i * 46, 70 - i * 12, 10, 4), '#8a80b0'));

const book = (color, sign) =>
  cut(box(-70, -150, 140, 176, 9), lin([mix(color, '#ffffff', 0.2), color, mix(color, '#1b1148', 0.3)]), { h: 6 }) +
  fill(box(-58, -140, 6, 156, 2), '#ffffff', 0.35) +
  sign;

// Arms that are in nobody's way: `up` greets beside the head, `down` hangs.
const up = (x, hand = 'uuuu out') => ({ to: [x * 218, 128], elbow: [x * 196, 322], hand });
const down = x => ({ to: [x * 150, 560], elbow: [x * 158, 350], hand: '' });

const cupped = { glove: '#ffffff', hand: 'flat', upright: 1, handLast: 1 };
const ball = () => thing.inlay('../../../content/pictures/gacha/capsule.svg', 200);

const paint = {
  // Hot off the press.
  news: [
    [420, 520],
    () =>
      host('kaede', {
        at: [206, 186],
        k: 0.84,
        roll: -6,
        head: { yaw: 0.12, mouth: 'laugh', brows: 'up' },
        left: down(-1),
        right: { to: [134, 340], elbow: [200, 396], hand: 'hhhh none', turn: -24, flip: 0, upright: 1, handLast: 1, carries: put(newspaper('号外'), -100, -34, 1, -5) },
      }),
  ],
  // Counts along.
  missions: [
    [420, 460],
    () =>
      host('midori', {
        at: [212, 196],
        k: 0.82,
        roll: 4,
        head: { yaw: 0.1, mouth: 'smile', brows: 'up' },
        left: { to: [-120, 316], elbow: [-196, 380], hand: 'hhhh none', turn: 24, flip: 1, upright: 1, handLast: 1, carries: put(checklist(), 84, -50, 1, 5) },
        right: down(1),
      }),
  ],
  // Knows the answer, and where it stands.
  help: [
    [420, 520],
    () =>
      host('yukari', {
        at: [206, 196],
        k: 0.82,
        roll: 5,
        head: { yaw: 0.1, mouth: 'smile', eyes: 'open' },
        left: { to: [-160, 244], elbow: [-212, 390], hand: 'hhhh none', upright: 1, handLast: 1, carries: put(book('#ff7ab0', text('?', 8, -38, 92, '#ffffff')), 10, -62, 0.92, -8) },
        right: { to: [150, 128], elbow: [196, 300], hand: 'uccc in', turn: -6 },
      }),
  ],
  // She has read it twice already.
  favourites: [
    [420, 460],
    () =>
      host('sakura', {
        at: [212, 196],
        k: 0.82,
        roll: -5,
        head: { yaw: 0.1, mouth: 'laugh', eyes: 'happy' },
        left: down(-1),
        right: {
          to: [120, 316],
          elbow: [196, 384],
          hand: 'hhhh none',
          turn: -24,
          flip: 0,
          upright: 1,
          handLast: 1,
          carries: put(book('#8a6cf0', fill('M8 -66C-52 -104 -34 -152 8 -126C50 -152 68 -104 8 -66Z', '#ff8ac0')), -84, -8, 1, -6),
        },
      }),
  ],
  // Somebody is in there!
  draw: [
    [516, 620],
    () =>
      host('minato', {
        at: [258, 228],
        k: 1.02,
        roll: -4,
        head: { yaw: 0.1, mouth: 'laugh', brows: 'up' },
        left: { to: [-104, 336], elbow: [-136, 384], ...cupped, turn: 27, flip: 0, carries: put(ball(), 104, -92, 1, -6) },
        right: { to: [104, 336], elbow: [136, 384], ...cupped, turn: -27, flip: 1 },
      }),
  ],
  // What's in the bag today?
  items: [
    [460, 460],
    () =>
      host('wakaba', {
        at: [230, 166],
        k: 0.72,
        roll: -4,
        head: { mouth: 'laugh', brows: 'up' },
        left: { to: [-182, 236], elbow: [-190, 372], hand: 'flat', turn: -62, flip: 1 },
        right: { to: [182, 236], elbow: [190, 372], hand: 'flat', turn: 62, flip: 0 },
      }) +
      put(thing('item_icon_5', 104), 58, 250, 1, -6) +
      put(thing('item_icon_17', 104), 402, 250, 1, 6),
  ],
  // The needle has come down: a hand at the ear for the first beat.
  music: [
    [520, 460],
    () =>
      host('momoka', {
        at: [260, 180],
        k: 0.84,
        roll: 7,
        head: { yaw: -0.12, mouth: 'laugh', eyes: 'happy', brows: 'up' },
        left: { to: [-150, 92], elbow: [-206, 280], hand: 'hhhh rest', turn: 12 },
        right: { to: [190, 380], elbow: [216, 340], hand: '' },
      }),
  ],
  // Those who are there already keep a place free.
  friends: [
    [1240, 400],
    () =>
      [
        ['sakura', 206, 5, [up(-1), down(1)], { mouth: 'laugh' }],
        ['aoi', 472, -4, [down(-1), down(1)], { mouth: 'smile' }],
        ['hikari', 758, 4, [down(-1), down(1)], { mouth: 'laugh', eyes: 'happy' }],
        ['minato', 1032, -5, [down(-1), up(1, 'uucc in')], { mouth: 'grin', eyes: 'wink' }],
      ]
        .map(([name, x, roll, [left, right], head]) =>
          host(name, { at: [x, 150], k: 0.7, roll, head: { brows: 'up', ...head }, left, right }),
        )
        .join(''),
  ],
  // The rest is still being unpacked.
  stock: [
    [900, 262],
    () =>
      crate(92, 262, 150, '#e0985a') +
      crate(250, 262, 118, '#c87a8a') +
      crate(116, 140, 112, '#8a7ad8') +
      small('sora', 'Head.angle -6, Body.angle -3, ArmL.angle 114, eyes open, mouth open', 410) +
      put(cat(0, 0, 0.62, '#fff6e8', { eyes: 'open' }), 544, 256) +
      small('itsuki', 'Head.angle 6, ArmR.angle -104, eyes smile, mouth open', 664) +
      crate(812, 262, 136, '#58b3a2'),
  ],
  // Small enough to stand below a list.
  fans: [
    [900, 220],
    () =>
      [
        ['sakura', 'Head.angle -6, ArmL.angle 20, ArmR.angle -124, eyes smile, mouth open'],
        ['shion', 'Head.angle 5, ArmL.angle 20, ArmR.angle -20, eyes open, mouth smile'],
        ['kohaku', 'ArmR.angle -127, ArmL.angle 127, eyes open, mouth open'],
        ['kanata', 'Head.angle -4, ArmL.angle 20, ArmR.angle -20, eyes open, mouth smile'],
        ['wakaba', 'Head.angle 6, ArmL.angle 124, ArmR.angle -20, eyes smile, mouth open'],
      ]
        .map(([name, pose], i) => small(name, pose, 90 + i * 180, 0))
        .join(''),
  ],
  // What the exchange's keeper stands behind: a piece that goes on at both sides, as far as the screen does.
  counter: [
    [240, 112],
    () =>
      cut(box(-40, 26, 320, 120), lin(['#c8743f', '#7a3a34']), { h: 6 }) +
      each(3, i => fill(box(18 + i * 80, 46, 3, 80), '#5a2430', 0.45)) +
      cut(box(-40, 8, 320, 26), lin(['#ffcf9a', '#e0935a']), { h: 5 }),
  ],
  // What lies on it, at both sides of her.
  goods: [
    [724, 90],
    () =>
      [
        ['item_icon_301', 66, 74],
        ['item_icon_17', 150, 58],
        ['item_icon_10', 566, 66],
        ['item_icon_9', 642, 70],
      ]
        .map(([name, x, size]) => put(thing(name, size), x, 84 - size / 2))
        .join(''),
  ],
  // The shop's banner: crystals, as many as a chest holds.
  chest: [
    [1060, 690],
    () =>
      fill(box(0, 0, 1060, 690), lin(['#3b2aa0', '#c04fc8'])) +
      rays(530, 330, 900, 16, '#ffffff', 0.12, 6) +
      glow(530, 300, 460, '#ffd0f4', 0.5) +
      put(thing('purchase_product_5', 1040), 530, 345),
  ],
  // The other page of it: whoever comes is greeted.
  stall: [
    [1060, 690],
    () => {
      const anzu = who('anzu');
      const sleeve = sleeveOf(anzu, { c: '#fff6ea', cuff: anzu.theme });
      const goods = [
        ['item_icon_5', 150, 214, 130],
        ['item_icon_17', 806, 220, 112],
        ['item_icon_9', 932, 210, 130],
        ['item_icon_61', 140, 532, 150],
        ['item_icon_18', 926, 540, 140],
      ];
      return (
        fill(box(0, 0, 1060, 690), lin(['#5a2470', '#a04a58'])) +
        glow(530, 320, 540, '#ffd890', 0.95) +
        fill(box(60, 278, 230, 18, 6) + box(730, 278, 270, 18, 6), '#7a3a30') +
        goods.map(([name, x, y, size]) => put(thing(name, size), x, y)).join('') +
        rimmed(['#fff6e0', 0, -4], () =>
          figure('anzu', {
            at: [530, 292],
            k: 1.08,
            roll: -5,
            head: { mouth: 'laugh', brows: 'up' },
            wear: ['vest', { c: anzu.theme, kind: 'apron', shirt: '#fff6ea' }],
            left: { to: [-208, 96], elbow: [-196, 270], hand: 'uuuu out', turn: -4, sleeve },
          }),
        ) +
        cut(box(-40, 600, 1140, 130), lin(['#ffc890', '#e09050']), { h: 8 }) +
        put(arm(anzu, 1, [110, 198], { to: [52, 303], elbow: [206, 295], hand: 'hhhh rest', sleeve })[0], 530, 292, 1.08) +
        each(9, i => {
          const x = -40 + i * 126.7;
          return cut(`M${x} -20H${x + 126.7}V10A63.3 50 0 0 1 ${x} 10Z`, i % 2 ? '#fff3e6' : lin(['#ff7aa0', '#f03a70']), { h: 5 });
        })
      );
    },
  ],
  // A stall's roof, which stands over whatever is sold there.
  awning: [
    [220, 172],
    () =>
      fill(box(20, 30, 8, 142, 3) + box(192, 30, 8, 142, 3), '#7a2a34') +
      each(6, i => {
        const x = 8 + i * 34;
        return cut(`M${x} 12H${x + 34}V44A17 17 0 0 1 ${x} 44Z`, i % 2 ? '#fff3e6' : lin(['#ff5c6c', '#c8203c']), { h: 3 });
      }) +
      cut(box(4, 4, 212, 14, 6), '#8a2030', { h: 2 }),
  ],
  // Whoever calls is not alone.
  support: [
    [393, 724],
    () =>
      fill(box(0, 0, 393, 724), lin(['#2a1f8a', '#7a3fc0', '#d65f9e'])) +
      rays(196, 400, 620, 18, '#ffffff', 0.08, 4) +
      glow(196, 400, 300, '#ffd0f0', 0.6) +
      put(
        cut('M-110 -70Q-110 -96 -84 -96H84Q110 -96 110 -70V10Q110 36 84 36H20L-14 70V36H-84Q-110 36 -110 10Z', '#ffffff', { h: 6 }) +
          [-48, 0, 48].map(x => fill(oval(x, -30, 13), '#8a5cf0')).join(''),
        210,
        150,
        0.92,
        -4,
      ) +
      host('hikari', {
        at: [166, 420],
        k: 0.84,
        roll: -5,
        head: { mouth: 'smile', brows: 'soft' },
        left: down(-1),
        right: { to: [180, 138], elbow: [186, 324], hand: 'uuuu out' },
      }) +
      scatter(10, [20, 20, 350, 600], [[196, 330, 190, 260]], (x, y, i) => fill(spark(x, y, 7 + (i % 3) * 4), '#fff6d8', 0.9)),
  ],
};

const names = process.argv.slice(2);
const folder = path.join(__dirname, '../../../content/pictures/hosts');
fs.mkdirSync(folder, { recursive: true });
for (const [name, [size, draw]] of Object.entries(paint)) {
  if (!names.length || names.includes(name)) fs.writeFileSync(path.join(folder, `${name}.svg`), page(draw, { shade: '#1a1040', size }));
}
