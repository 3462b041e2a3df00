// node draw/lessons.js [name ...]: the pictures of what the game explains (960 x 540). Each shows the thing itself, as large as it can be, and
// somebody who uses it; what they are made of is in stage-set.js.
const fs = require('fs');
const path = require('path');
const { page } = require('./outfits.js');
const {
  actor, app, arms, arrow, beat, board, button, card, finger, flip, gauge, glass, hint, icon, item, largeCard, number, person, picture, place,
  say, shout, snapshot, sparks, swap, tag, tile,
} = require('./stage-set.js'); // prettier-ignore
const { box, cut, each, fill, glow, lin, line, oval, put, rays, rimmed, sparrow, star } = require('./kit.js');

const happy = { mouth: 'laugh', eyes: 'happy', brows: 'up' };
const eager = { mouth: 'laugh', brows: 'up' };
const wink = { mouth: 'smile', eyes: 'wink', brows: 'up' };
const talking = { mouth: 'talk', brows: 'up' };
const leftwards = head => ({ yaw: -0.3, ...head });
const rightwards = head => ({ yaw: 0.3, ...head });
/// Who stands on the right and turns to what is on the left; and the other way round.
const atRight = (number, x, y, k, arm, head = eager, o = {}) =>
  person(number, x, y, k, { roll: 4, head: leftwards(head), left: arm && flip(arm), ...o });
const atLeft = (number, x, y, k, arm, head = eager, o = {}) =>
  person(number, x, y, k, { roll: -4, head: rightwards(head), right: arm, ...o });

/// A sparrow on its nest, to be worn on one's head.
const nest = () =>
  rimmed(['#ffffff', 0, -3], () => put(sparrow(0, 0, 0.92), -10, -196, 1, 4)) +
  line('M-60 -148L40 -150M-44 -156L30 -142M-30 -146L56 -156', '#c8985a', 6);

/// The film of the reel, with one frame for each of the small actors.
const film = (y, h, actors, shift = 0) => {
  const size = h * 0.72;
  return (
    fill(box(-20, y - h / 2, 1000, h), '#120d2e') +
    each(30, i =>
      fill(box(shift + i * 42 - 20, y - h / 2 + 10, 24, 18, 6) + box(shift + i * 42 - 20, y + h / 2 - 28, 24, 18, 6), '#d9c4ff'),
    ) +
    actors
      .map(([id, pose, kind = 'n'], i) => {
        const x = shift + 110 + i * (size + 24);
        return app(`spin/frame-${kind}`, x, y, size) + actor(id, pose, x, y + size * 0.46, size / 480);
      })
      .join('')
  );
};
/// The stage on which new cards are shown.
const hall = () => app('gacha/stage', 480, 270, 990);
const stat = (name, value, x, y, part, color) =>
  say(name, x, y, 28, '#d5d5ff', 'start') + number(value, x + 290, y, 34, '#ffffff', 'end') + gauge(x + 145, y + 32, 290, 20, part, color);
const jacket = (name, x, y, size, turn = 0) =>
  put(
    cut(box(-size / 2, -size / 2, size, size, 14), '#14142b', { h: 9 }) + picture(name, -size / 2, -size / 2, size, size, 14),
    x,
    y,
    1,
    turn,
  );
/// The button for an actor's great moment in a puzzle.
const special = (x, y, size) =>
  glow(x, y, size * 0.95, '#6adcff', 0.9) +
  cut(oval(x, y, size / 2), lin(['#f4fbff', '#58c8ff']), { h: 8 }) +
  fill(oval(x, y, size * 0.43), lin(['#5a3cf0', '#ff58d8'])) +
  fill(oval(x, y - size * 0.18, size * 0.33, size * 0.2), '#ffffff', 0.28) +
  shout('SP', x, y, size * 0.34, '#ffffff', '#2a1080');
const check = (x, y, size, on = true) =>
  cut(box(x - size / 2, y - size / 2, size, size, size * 0.24), on ? '#33ffcc' : '#2c2963', { h: 3 }) +
  (on ? icon('check', x, y, size * 0.8, '#14142b') : '');
const toggle = (x, y, on) =>
  fill(box(x - 48, y - 26, 96, 52, 26), on ? '#33ffcc' : '#37337a') + cut(oval(x + (on ? 22 : -22), y, 21), '#ffffff', { h: 3 });
const goal = (name, words, x, y, done = true) =>
  glass(x, y, 400, 92, 24) + item(name, x - 150, y, 70) + number(words, x + 10, y, 38) + check(x + 150, y, 54, done);
const hearts = places => places.map(([x, y, size, turn = 0]) => put(icon('heart', 0, 0, size, '#ff6aa8'), x, y, 1, turn)).join('');
const words = (lines, x, y, w, name, color = '#b22222') =>
  glass(x, y, w, 130, 24) +
  (name ? tag(name, x - w / 2 + 110, y - 66, 24, color) : '') +
  lines.map((text, i) => say(text, x - w / 2 + 44, y - 20 + i * 44, 29, '#ffffff', 'start')).join('');

const poster = (id, title, x, y, w, isOn, isShut) => {
  const h = w * 2;
  return (
    cut(box(x - w / 2, y - h / 2, w, h, 18), '#14142b', { h: 9 }) +
    picture(`card_result_icon_${id}`, x - w / 2 + 4, y - h / 2 + 4, w - 8, h - 8, 15) +
    fill(
      box(x - w / 2 + 4, y + h * 0.22, w - 8, h * 0.28 - 4, 15),
      lin([
        ['#14142b', 0],
        ['#14142b', 0.92],
      ]),
    ) +
    line(box(x - w / 2 + 2, y - h / 2 + 2, w - 4, h - 4, 17), isOn ? '#33ffcc' : '#9a8cff', 5) +
    (isShut
      ? fill(box(x - w / 2 + 4, y - h / 2 + 4, w - 8, h - 8, 15), '#14142b', 0.62) + icon('lock', x, y - 10, w * 0.5, '#d5d5ff')
      : '') +
    say(title, x, y + h * 0.4, w * 0.19)
  );
};
/// What the camera sees, and its button.
const finder = () => line('M110 150V70H200M640 70H730V150M730 420V500H640M200 500H110V420', '#ffffff', 12);
const shutter = () =>
  cut(oval(840, 364, 92), lin(['#229fff', '#8a7bff', '#ff58fd'], 0), { h: 9 }) +
  line(oval(840, 364, 92), '#ffffff', 10) +
  icon('camera', 840, 340, 90) +
  say('SNAP', 840, 400, 32) +
  finger(886, 426, 104);

/// Two looks at one part of the board.
const change = (before, after, o) => board(before, 226, 182, 96, o.before) + arrow(480, 182, 64) + board(after, 734, 182, 96, o.after);
const ring3 = (x, y) => Array.from({ length: 9 }, (_, i) => [x - 1 + (i % 3), y - 1 + Math.floor(i / 3)]);
const each5 = cell => Array.from({ length: 5 }, (_, i) => cell(i));
const shards = (x, y) =>
  [
    [-90, -30, 10],
    [-40, 40, 60],
    [10, -46, 30],
    [60, 30, 80],
    [100, -10, 50],
    [-10, 10, 0],
  ]
    .map(([dx, dy, turn]) => put(cut('M-16 12L0 -20L18 8Z', '#d8f4ff', { h: 2 }), x + dx, y + dy, 1, turn))
    .join('');

const draw = {
  // ---- Cards that came twice
  '1_tutorial_1': () =>
    place('bg_foyer_n', '#3a2a90', 0.25) +
    [
      [206, 196, -11],
      [290, 226, -2],
      [374, 268, 7],
    ]
      .map(([x, y, turn]) => card(45, x, y, 250, { turn }))
      .join('') +
    arrow(548, 420, 84) +
    atRight(
      45,
      800,
      310,
      0.98,
      { to: [166, 190], hand: 'hold', turn: 8, elbow: [214, 340], holds: item('item_icon_10', 20, -160, 240, -10), upright: true },
      happy,
    ),
  '1_tutorial_2': () =>
    place('bg_foyer_n', '#3a2a90', 0.3) +
    [
      [3, 0],
      [45, 0],
      [24, 0.62],
      [72, 0.62],
    ]
      .map(([id, dim], i) => card(id, 160 + i * 214, 158, 196, { dim, rarity: i < 2 ? 'SSR' : 'R' }))
      .join('') +
    [160, 374].map(x => cut(oval(x + 78, 76, 34), '#33ffcc', { h: 4 }) + icon('lock', x + 78, 76, 40, '#14142b')).join('') +
    glass(420, 400, 640, 130) +
    check(160, 400, 70) +
    say('限界突破に使う分を残す', 220, 400, 38, '#ffffff', 'start') +
    finger(170, 420, 110) +
    actor('3_1', 'Cheer_Loop 0.6', 850, 520, 0.62),
  // ---- New people
  '2_tutorial_1': () =>
    place('film_hall', '#5a2aa8', 0) +
    rays(640, 250, 760, 18, '#ffe8a8', 0.22, 6) +
    glow(640, 240, 360, '#fff0c0', 0.9) +
    [
      [13, 460, 190, -12],
      [7, 640, 140, 0],
      [19, 820, 190, 12],
    ]
      .map(([id, x, y, turn], i) => card(id, x, y, 190, { turn, rarity: i === 1 ? 'SSR' : 'SR' }))
      .join('') +
    app('gacha/capsule', 640, 400, 240, -8) +
    item('item_icon_1', 448, 440, 130, -10) +
    item('item_icon_4', 850, 430, 150, 10) +
    atLeft(43, 150, 300, 0.95, arms.cheer, happy),
  '2_tutorial_2': () =>
    hall() +
    glass(610, 96, 620, 110) +
    item('item_icon_301', 364, 96, 96) +
    gauge(590, 96, 330, 30, 1, '#33ffcc') +
    number('200', 846, 96, 44, '#33ffcc') +
    card(9, 476, 330, 190, { rarity: 'SSR', dim: 0.35 }) +
    card(20, 846, 330, 190, { rarity: 'SSR', dim: 0.35 }) +
    glow(661, 330, 230, '#fff0c0', 0.8) +
    card(12, 661, 330, 250, { rarity: 'SSR' }) +
    hint(661, 330, 274, 274, 40) +
    finger(736, 410, 110) +
    atLeft(22, 160, 320, 1, { ...arms.point, to: [198, 124], elbow: [190, 226] }, wink),
  // ---- A page of one's own
  '3_tutorial_1': () =>
    place('bg_cafe_e', '#a84a78', 0.2) +
    largeCard(57, 330, 216, 560, { turn: -3, rarity: 'SSR' }) +
    put(picture('honor_3', -190, -38, 380, 76), 350, 418, 1, -2) +
    [1, 4, 7].map((pin, i) => item(`pin_icon_${pin}`, 96 + i * 92, 494, 80)).join('') +
    button('ネオンの約束', 480, 494, 270, 60, { quiet: true, icon: 'music', size: 27 }) +
    atRight(15, 790, 270, 1.02, null, happy),
  '3_tutorial_2': () =>
    place('bg_cafe_e', '#a84a78', 0.35) +
    [
      ['star', '好きなカード', true],
      ['music', '好きな曲', true],
      ['calendar', '誕生日', false],
    ]
      .map(
        ([sign, text, on], i) =>
          glass(330, 110 + i * 150, 540, 122, 26) +
          icon(sign, 112, 110 + i * 150, 56, on ? '#33ffcc' : '#8f90c8') +
          say(text, 166, 110 + i * 150, 38, on ? '#ffffff' : '#8f90c8', 'start') +
          toggle(530, 110 + i * 150, on),
      )
      .join('') +
    finger(526, 424, 110) +
    person(57, 770, 290, 1.06, {
      roll: 5,
      head: { yaw: -0.2, eyes: 'wink', mouth: 'o', brows: 'up' },
      left: { to: [-46, 170], elbow: [-190, 330], hand: 'uccc in', turn: 8, last: true },
    }),
  // ---- Shop
  '4_tutorial_1': () =>
    place('bg_cafe_n', '#7a3a28', 0.25) +
    fill(box(0, 226, 590, 18, 5) + box(0, 446, 590, 18, 5), '#a8603c') +
    fill(box(0, 240, 590, 8) + box(0, 460, 590, 8), '#5a2a20') +
    [
      ['item_icon_17', 110],
      ['item_icon_61', 290],
      ['item_icon_4', 470],
    ]
      .map(([name, x]) => item(name, x, 146, 150))
      .join('') +
    [
      ['item_icon_37', 110],
      ['item_icon_20', 290],
      ['item_icon_7', 470],
    ]
      .map(([name, x]) => item(name, x, 366, 150))
      .join('') +
    hint(290, 146, 176, 172, 34) +
    atRight(
      16,
      770,
      290,
      1.04,
      { to: [190, 150], elbow: [204, 232], hand: 'hold', turn: 10, holds: item('item_icon_3', 30, -130, 170), upright: true },
      eager,
    ),
  '5_tutorial_1': () =>
    place('bg_premiere_n', '#5a2a90', 0.2) +
    rays(610, 240, 800, 18, '#ffe08a', 0.24, 4) +
    glow(610, 240, 330, '#ffe9a8', 0.9) +
    item('item_icon_9', 610, 250, 380) +
    item('item_icon_9', 470, 420, 120, -14) +
    item('item_icon_9', 820, 390, 130, 14) +
    tag('ランクアップ！', 610, 482, 38, '#6f59f0') +
    atLeft(10, 170, 300, 1, arms.cheer, happy),
  // ---- Friends
  '6_tutorial_1': () =>
    place('bg_park_m', '#2a7a90', 0.15) +
    glass(480, 150, 860, 190, 34) +
    card(8, 150, 150, 150, { rarity: 'SSR' }) +
    say('そらまめ', 252, 124, 44, '#ffffff', 'start') +
    say('ランク 58', 254, 180, 28, '#abaef7', 'start') +
    button('フォロー', 750, 150, 270, 92, { size: 38 }) +
    hint(750, 150, 300, 120, 60) +
    finger(800, 176, 110) +
    actor('16_1', 'Wave 0.5', 250, 526, 0.62) +
    actor('8_1', 'Wave 0.9', 690, 526, 0.62, 1) +
    hearts([
      [470, 330, 64, -10],
      [420, 400, 40, 8],
      [528, 410, 48, 10],
    ]),
  '6_tutorial_2': () =>
    place('bg_park_m', '#2a7a90', 0.25) +
    glass(600, 138, 640, 210, 32) +
    [13, 3, 20, 15].map((id, i) => card(id, 364 + i * 122, 138, 112, { rarity: 'R', dim: 0.35 })).join('') +
    glow(850, 138, 130, '#8af0ff', 0.9) +
    card(58, 850, 138, 150, { rarity: 'SSR' }) +
    tag('サポート', 850, 58, 23, '#229fff') +
    arrow(690, 312, 80, 130) +
    item('item_icon_8', 570, 412, 150) +
    number('+50', 710, 412, 72, '#33ffcc') +
    atLeft(58, 166, 310, 1.02, { ...arms.show, turn: 26 }, happy),
  // ---- The home screen
  '7_tutorial_1': () =>
    picture('bg_room_e', -12, -12, 984, 564) +
    glow(480, 260, 420, '#fff0d0', 0.5) +
    person(13, 320, 260, 1, { roll: 4, head: { yaw: 0.2, ...eager } }) +
    person(61, 620, 280, 0.96, { roll: -4, head: { yaw: -0.2, ...happy }, right: arms.wave }) +
    button('モデル', 140, 60, 200, 68, { size: 32 }) +
    button('カード', 350, 60, 200, 68, { quiet: true, size: 32 }) +
    finger(168, 74, 100),
  '7_tutorial_2': () =>
    picture('bg_room_e', -12, -12, 984, 564) +
    fill(box(0, 0, 960, 540), '#4a2a50', 0.2) +
    [
      [61, 220, 140, -2],
      [30, 740, 130, 2],
      [70, 210, 368, 2],
      [12, 750, 360, -2],
    ]
      .map(([id, x, y, turn]) => largeCard(id, x, y, 350, { turn, rarity: id === 61 ? 'SSR' : 'SR' }))
      .join('') +
    cut(oval(220, 140, 44), '#ffffff', { h: 5 }) +
    icon('play', 224, 140, 50, '#6f59f0') +
    actor('13_1', 'Cheer_Loop 0.6', 480, 530, 0.6),
  // ---- Missions
  '8_tutorial_1': () =>
    place('bg_office_e', '#2a6a90', 0.3) +
    [
      ['パズルを3回クリア', 1, 'item_icon_1'],
      ['スピンを1回遊ぶ', 1, 'item_icon_4'],
      ['カードを強化する', 0.5, 'item_icon_3'],
    ]
      .map(
        ([text, part, name], i) =>
          glass(326, 104 + i * 166, 600, 142, 28) +
          item(name, 96, 104 + i * 166, 100) +
          say(text, 158, 84 + i * 166, 30, '#ffffff', 'start') +
          gauge(296, 132 + i * 166, 280, 22, part, part === 1 ? '#33ffcc' : '') +
          (part === 1
            ? button('受け取る', 530, 104 + i * 166, 166, 66, { fill: '#33ffcc', ink: '#14142b', size: 28 })
            : number('1 / 2', 530, 104 + i * 166, 34, '#abaef7')),
      )
      .join('') +
    finger(550, 126, 104) +
    atRight(54, 806, 300, 0.98, null, happy),
  // ---- The film reel
  '9_tutorial_1': () =>
    app('spin/hall', 480, 270, 962) +
    film(
      196,
      330,
      [
        ['6_1', 'Idle_Loop 0.5'],
        ['19_1', 'Laugh 0.3'],
        ['13_1', 'Dance_Loop 0.5', 'r'],
        ['20_1', 'Wave 0.5'],
        ['4_1', 'Talk 0.4'],
      ],
      -190,
    ) +
    app('spin/gate', 444, 196, 440) +
    button('TAP!', 444, 448, 330, 104, { size: 52 }) +
    finger(566, 430, 116) +
    sparks([
      [250, 440, 22],
      [700, 400, 16],
      [170, 486, 12],
    ]),
  '9_tutorial_2': () =>
    app('spin/stage-casino', 480, 270, 1280) +
    rays(480, 300, 800, 20, '#ffe08a', 0.2, 4) +
    glow(480, 330, 400, '#fff0a8', 0.6) +
    shout('FEVER!', 480, 104, 116, '#ffe14d', '#c01878', -4) +
    [
      [6, 'Dance_Loop 0.5', 150],
      [7, 'Dance_Loop 1', 310],
      [18, 'Cheer_Loop 0.6', 480],
      [19, 'Dance_Loop 0.5', 650],
      [4, 'Cheer_Loop 0.9', 810],
    ]
      .map(([id, pose, x], i) => actor(`${id}_1`, pose, x, i % 2 ? 418 : 440, 0.6))
      .join('') +
    gauge(480, 492, 760, 44, 1, lin(['#ff76ed', '#fea687', '#ffe14d'], 0)) +
    number('100', 480, 492, 30, '#5a1a60'),
  '9_tutorial_3': () =>
    app('spin/stage-park', 480, 270, 1280) +
    picture('bg003_ferriswheel', -60, -64, 460, 460) +
    glow(420, 300, 300, '#fff0d8', 0.6) +
    actor('13_1', 'Wave 0.5', 330, 470, 0.86) +
    actor('20_1', 'Laugh 0.3', 520, 470, 0.86, 1) +
    finder() +
    shutter(),
  '10_tutorial_1': () =>
    place('bg_room_n', '#4a2a90', 0.35) +
    cut('M60 70Q270 30 470 76V500Q270 456 60 494Z', lin(['#fff8ee', '#e8dcf4'], 0), { h: 12 }) +
    cut('M470 76Q670 30 870 70V494Q670 456 470 500Z', lin(['#d8cce8', '#fff8ee'], 0), { h: 12 }) +
    snapshot('coaster', 180, 180, 176, -5) +
    snapshot('ice', 356, 220, 176, 4) +
    snapshot('toast', 170, 374, 170, 4) +
    snapshot('panda', 352, 396, 160, -4) +
    snapshot('fly', 590, 196, 186, 3) +
    app('album/gap', 590, 390, 150) +
    atRight(
      51,
      812,
      300,
      0.98,
      { to: [190, 280], elbow: [216, 400], hand: 'hold', turn: -10, holds: snapshot('gift', -10, -130, 170, -6), upright: true },
      happy,
    ),
  // ---- The first puzzle
  '11_tutorial_1': () =>
    place('puzzle_bg_1', '#143a52', 0.1) +
    board(['25413', '44314', '51463', '62145'], 616, 270, 118, {
      lit: [
        [0, 1],
        [1, 1],
        [2, 2],
      ],
    }) +
    swap(616, 270, 76, 90) +
    atLeft(61, 160, 290, 1.02, { ...arms.point, to: [160, 150] }),
  '12_tutorial_1': () =>
    place('puzzle_bg_2', '#3a1450', 0.1) +
    board(['351426', '2.4.15', '155546', '421365'], 348, 270, 108, {
      lit: [
        [1, 2],
        [2, 2],
        [3, 2],
      ],
    }) +
    beat(348, 302, 690) +
    shout('+900', 320, 226, 66, '#ffe14d', '#7a1a70', -4) +
    sparks([
      [190, 330, 30],
      [360, 380, 20],
      [470, 320, 26],
    ]) +
    atRight(46, 850, 300, 0.92, arms.cheer, happy),
  '13_tutorial_1': () =>
    place('puzzle_bg_3', '#1a2a70', 0.1) +
    board(['351426', '222415', '315346', '463635'], 560, 270, 118, {
      lit: [
        [0, 1],
        [1, 1],
        [2, 1],
        [2, 3],
        [3, 2],
        [4, 3],
      ],
    }) +
    beat(560, 70, 750) +
    swap(619, 388, 76, 90) +
    finger(680, 410, 116) +
    shout('2 COMBO', 350, 300, 62, '#ffe14d', '#7a1a70', -4) +
    actor('13_1', 'Cheer_Loop 0.6', 96, 516, 0.72),
  '14_tutorial_1': () =>
    place('puzzle_bg_4', '#3a1470', 0.1) +
    rays(640, 270, 900, 22, '#8ae8ff', 0.24, 5) +
    picture('card_skill_cutin_13', 330, -20, 700, 560) +
    special(220, 310, 300) +
    hint(220, 310, 336, 336, 168) +
    finger(280, 370, 130),
  '15_tutorial_1': () =>
    hall() +
    tag('目標', 300, 66, 32, '#6f59f0') +
    goal('piece_icon_1', '30 / 30', 300, 160) +
    goal('piece_icon_4', '30 / 30', 300, 274) +
    goal('piece_icon_3', '18 / 30', 300, 388, false) +
    atRight(13, 736, 300, 1.06, arms.cheer, eager),
  // ---- Stories
  '16_tutorial_1': () =>
    place('bg_hall_n', '#2a1a70', 0.3) +
    [2, 17, 5].map((id, i) => poster(id, `第${i + 1}話`, 132 + i * 206, 240, 190, i === 1, i === 2)).join('') +
    tag('NEW', 390, 54, 26) +
    hearts([
      [278, 492, 50],
      [338, 492, 50],
      [398, 492, 50],
    ]) +
    atRight(47, 840, 300, 0.94, { ...arms.point, to: [170, 200] }, eager),
  '16_tutorial_2': () =>
    picture('bg_projection_n', -12, -12, 984, 564) +
    person(17, 430, 240, 1.06, { roll: -3, head: { yaw: 0.15, ...talking }, right: arms.show }) +
    words(['ようこそ。', 'ここは、眠れない人の映画館です。'], 480, 446, 840, 'ユカリ', '#6a48c8') +
    cut('M770 0H870V210L820 170L770 210Z', lin(['#ff8fc0', '#f0407c']), { h: 8 }) +
    fill(star(820, 84, 28), '#fff3c4') +
    cut(oval(110, 110, 62), '#ffffff', { h: 7 }) +
    icon('heart', 110, 114, 76, '#ff4e84') +
    hint(110, 110, 146, 146, 73) +
    finger(140, 134, 104),
  '17_tutorial_1': () =>
    place('bg_street_n', '#2a3a90', 0.25) +
    each(5, i => button(`${i + 1}日目`, 116 + i * 146, 64, 134, 62, i ? { quiet: true, size: 27 } : { size: 27 })) +
    check(164, 36, 34) +
    [
      ['item_icon_1', '×50'],
      ['item_icon_4', '×1'],
      ['item_icon_19', '×3'],
    ]
      .map(([name, count], i) => {
        const x = 130 + i * 218;
        return glass(x, 256, 196, 240, 28) + item(name, x, 232, 150) + number(count, x, 336, 36);
      })
      .join('') +
    hint(348, 256, 214, 258, 40) +
    finger(424, 348, 110) +
    say('ひとつ選べます', 270, 444, 38) +
    atRight(60, 812, 310, 0.98, null, happy),
  '18_tutorial_1': () =>
    place('bg_studio_n', '#5a1a80', 0.2) +
    app('music/turntable', 300, 300, 520) +
    fill(oval(235, 288, 154), '#120e22') +
    each(5, i => line(oval(235, 288, 144 - i * 16), '#ffffff', 2, 0.16)) +
    picture('jacket_2', 177, 230, 116, 116, 58) +
    app('music/toneArm', 426, 255, 302, 30) +
    jacket('jacket_3', 396, 66, 116, 8) +
    jacket('jacket_5', 96, 72, 112, -8) +
    [
      [560, 210],
      [520, 330],
      [610, 90],
    ]
      .map(([x, y], i) => icon('music', x, y, 50 + i * 12, ['#33ffcc', '#ffe14d', '#ff8bf4'][i]))
      .join('') +
    person(19, 746, 290, 1.04, {
      roll: -8,
      head: { yaw: -0.15, eyes: 'happy', mouth: 'soft' },
      right: { to: [164, 96], elbow: [176, 228], hand: 'uuuu rest', turn: -24 },
    }),
  // ---- How cards grow
  '19_tutorial_1': () =>
    place('bg_studio_e', '#3a1a70', 0.35) +
    largeCard(20, 310, 200, 520, { rarity: 'SSR' }) +
    say('総合力', 120, 420, 34, '#abaef7') +
    number('12,480', 350, 416, 92) +
    glass(760, 198, 350, 330, 32) +
    stat('オーラ', '4,120', 614, 88, 0.8, '#ffc02d') +
    stat('ビジュアル', '4,480', 614, 184, 0.9, '#ff8bf4') +
    stat('カリスマ', '3,880', 614, 280, 0.7, '#4ab8ff') +
    actor('20_1', 'Cheer_Loop 0.6', 760, 534, 0.42),
  '20_tutorial_1': () =>
    place('bg_studio_e', '#3a1a70', 0.3) +
    largeCard(13, 300, 196, 500) +
    say('Lv.', 96, 414, 36, '#abaef7') +
    number('10', 176, 406, 66) +
    arrow(270, 408, 54) +
    number('21', 390, 398, 108, '#33ffcc') +
    gauge(300, 490, 500, 32, 0.7) +
    item('item_icon_18', 640, 100, 130, -8) +
    item('item_icon_22', 880, 90, 120, 8) +
    person(53, 770, 290, 1, {
      roll: 4,
      head: leftwards(happy),
      left: { to: [-130, 210], elbow: [-206, 340], hand: 'flat', holds: item('item_icon_25', -6, -90, 170), upright: true },
    }),
  '21_tutorial_1': () =>
    place('bg_platform_e', '#8a4a50', 0.2) +
    item('item_icon_32', 140, 130, 170, -8) +
    item('item_icon_33', 150, 320, 190, 6) +
    arrow(300, 230, 84) +
    cut(box(370, 40, 540, 350, 26), '#120d2e', { h: 10 }) +
    each(9, i => fill(box(392 + i * 57, 50, 34, 24, 6) + box(392 + i * 57, 356, 34, 24, 6), '#d9c4ff')) +
    picture('card_illust_thumbnail_15', 390, 86, 500, 258, 10) +
    tag('カードストーリー 第2話', 640, 440, 34, '#6f59f0') +
    actor('15_1', 'Wave 0.5', 316, 532, 0.5),
  '22_tutorial_1': () =>
    hall() +
    [
      [230, '#ffe08a'],
      [520, '#8ae0ff'],
      [770, '#ffa8e0'],
    ]
      .map(([x, color]) => fill(`M${x - 40} 0H${x + 40}L${x + 130} 470H${x - 130}Z`, color, 0.16))
      .join('') +
    card(48, 220, 240, 310, { rarity: 'SSR', sign: 'moon' }) +
    tag('SPスキル', 220, 420, 38, '#c23ae0') +
    card(10, 510, 260, 210, { sign: 'sun' }) +
    tag('オート', 510, 400, 30, '#229fff') +
    card(7, 734, 250, 190, { sign: 'star', turn: -4 }) +
    card(6, 850, 286, 190, { sign: 'star', turn: 5 }) +
    tag('コンビネーション', 780, 424, 28, '#f08a1a') +
    special(350, 110, 120) +
    cut(oval(592, 176, 40), '#229fff', { h: 4 }) +
    icon('repeat', 592, 176, 48) +
    icon('heart', 792, 148, 70, '#ff6aa8'),
  '22_tutorial_2': () =>
    place('puzzle_bg_5', '#5a1a70', 0.1) +
    rays(480, 230, 900, 22, '#ffe08a', 0.26, 4) +
    glow(480, 170, 260, '#fff6c0', 1) +
    person(49, 230, 300, 1.08, {
      roll: -5,
      head: rightwards(happy),
      right: { to: [206, -60], elbow: [224, 150], hand: 'pray', turn: 10 },
    }) +
    person(48, 730, 300, 1.08, {
      roll: 5,
      head: leftwards(happy),
      left: { to: [-206, -60], elbow: [-224, 150], hand: 'pray', turn: -10 },
    }) +
    each(7, i => `<g transform="translate(480 124) rotate(${i * 32 - 96})">${line('M0 -84V-118', '#ffffff', 10)}</g>`) +
    shout('COMBINATION', 480, 484, 66, '#ffe14d', '#a01878', -2),
  '23_tutorial_1': () =>
    place('bg_wings_n', '#7a2a40', 0.2) +
    item('item_icon_73', 130, 130, 180, -6) +
    item('item_icon_3', 130, 330, 160) +
    arrow(270, 230, 84) +
    glow(590, 220, 380, '#ffe9a8', 0.7) +
    largeCard(55, 614, 214, 580, { rarity: 'SSR' }) +
    [-1, 0, 1].map(i => cut(star(640 + i * 110, 450 + Math.abs(i) * -10, 54), lin(['#fff3a8', '#ffb02e']), { h: 6 })).join('') +
    actor('13_1', 'Cheer_Loop 0.6', 380, 534, 0.44),
  '24_tutorial_1': () =>
    place('bg_rooftop_n', '#2a2a90', 0.2) +
    rays(360, 200, 800, 20, '#c8a8ff', 0.22, 5) +
    card(55, 150, 180, 220, { turn: -12 }) +
    card(55, 570, 180, 220, { turn: 12 }) +
    glow(360, 200, 270, '#ffffff', 0.9) +
    card(55, 360, 196, 280, { rarity: 'SSR' }) +
    each(4, i => icon('diamond', 240 + i * 80, 384, 74, i < 3 ? '#33ffcc' : '#5a5a90')) +
    number('40', 250, 474, 56) +
    arrow(350, 474, 50) +
    number('45', 460, 470, 82, '#33ffcc') +
    atRight(70, 838, 310, 0.92, arms.cheer, happy),
  '25_tutorial_1': () =>
    hall() +
    fill('M560 -20H640L900 560H420Z', '#fff0c8', 0.2) +
    jacket('jacket_102', 210, 200, 300, -5) +
    hearts([
      [80, 420, 66, -8],
      [160, 440, 84],
      [250, 426, 66, 8],
    ]) +
    arrow(344, 428, 70, -30) +
    person(2, 660, 260, 1.12, {
      roll: 6,
      head: { yaw: -0.1, eyes: 'happy', mouth: 'sing' },
      left: {
        to: [-84, 236],
        elbow: [-204, 356],
        hand: 'grip',
        turn: -22,
        handLast: 1,
        holds: cut(box(-11, -84, 22, 190, 9), '#33306b', { h: 3 }) + cut(oval(0, -96, 27), lin(['#ffffff', '#9a98c8']), { h: 3 }),
      },
      right: { to: [186, 84], elbow: [204, 276], hand: 'uuuu out', turn: 4 },
    }) +
    [
      [430, 100],
      [880, 130],
      [840, 330],
    ]
      .map(([x, y], i) => icon('music', x, y, 60 + i * 8, ['#ffe14d', '#33ffcc', '#ff8bf4'][i]))
      .join(''),
  '26_tutorial_1': () =>
    place('bg_studio_n', '#2a1668', 0.62) +
    jacket('jacket_2', 176, 180, 260, -4) +
    button('歌詞', 176, 400, 230, 84, { icon: 'microphone', size: 38 }) +
    finger(226, 420, 110) +
    [
      ['ガラスに映った', 110, 32, '#8f90c8'],
      ['灯りがまたたく', 190, 46, '#ffffff'],
      ['雨のにおいがした', 262, 46, '#33ffcc'],
      ['ふいにきみを思う', 346, 32, '#8f90c8'],
    ]
      .map(([text, y, size, color]) => say(text, 344, y, size, color, 'start'))
      .join('') +
    actor('4_1', 'Dance_Loop 0.5', 850, 524, 0.6),
  // ---- What lies on the puzzle's board: before and after
  piece_tutorial_1_1: () =>
    place('puzzle_bg_1', '#143a52', 0.1) +
    change(['3126', '5555', '4213'], ['3126', '46c1', '4213'], {
      before: {
        lit: [
          [0, 1],
          [1, 1],
          [2, 1],
          [3, 1],
        ],
      },
      after: {
        lit: [
          [2, 0],
          [1, 1],
          [2, 1],
          [3, 1],
          [2, 2],
        ],
        others: { c: 'piece_icon_7' },
      },
    }) +
    actor('18_1', 'Cheer_Loop 0.6', 480, 536, 0.5),
  piece_tutorial_7_1: () =>
    place('puzzle_bg_2', '#3a1450', 0.1) +
    change(['2463', '1333', '5214'], ['2463', '1...', '5214'], { before: { under: [1, 2, 3].map(c => [c, 1, 'piece_icon_10']) } }) +
    shards(760, 190) +
    actor('12_1', 'Cheer_Loop 0.9', 480, 536, 0.5),
  piece_tutorial_7_2: () =>
    place('puzzle_bg_2', '#3a1450', 0.2) +
    ['piece_icon_12', 'piece_icon_11', 'piece_icon_10']
      .map(
        (name, i) =>
          board(['3'], 180 + i * 300, 236, 190, { under: [[0, 0, name]] }) +
          tag(`あと${3 - i}回`, 180 + i * 300, 396, 34, ['#6f59f0', '#a04ae0', '#ff4e84'][i]),
      )
      .join('') +
    arrow(330, 236, 76) +
    arrow(630, 236, 76) +
    shards(780, 236),
  piece_tutorial_10_1: () =>
    place('puzzle_bg_3', '#1a2a70', 0.1) +
    board(['24613', '13524', '52b41', '34215', '61342'], 610, 270, 98, { lit: ring3(2, 2), others: { b: 'piece_icon_13' } }) +
    rays(610, 270, 190, 16, '#ffe14d', 0.22, 5) +
    item('piece_icon_13', 610, 270, 130) +
    finger(640, 300, 120) +
    atLeft(45, 170, 300, 1, arms.point, eager),
  piece_tutorial_11_1: () =>
    place('puzzle_bg_4', '#3a1470', 0.1) +
    board(['24613', '13524', '52a41', '34215', '61342'], 350, 270, 98, { lit: each5(i => [2, i]), others: { a: 'piece_icon_14' } }) +
    finger(380, 300, 120) +
    arrow(350, 66, 70, -90, '#ffe14d') +
    arrow(350, 476, 70, 90, '#ffe14d') +
    atRight(48, 800, 300, 1, arms.point, eager),
  piece_tutorial_14_1: () =>
    place('puzzle_bg_5', '#2a1450', 0.3) +
    change(['l46l', '1333', 'l25l'], ['l46l', '1...', 'l2bb'], {
      before: {
        lit: [
          [1, 1],
          [2, 1],
          [3, 1],
        ],
        others: { l: 'piece_icon_17' },
      },
      after: {
        lit: [
          [2, 2],
          [3, 2],
        ],
        others: { l: 'piece_icon_17', b: 'piece_icon_16' },
      },
    }) +
    actor('10_1', 'Wave 0.5', 480, 536, 0.5),
  piece_tutorial_17_1: () =>
    place('puzzle_bg_6', '#1a4a50', 0.1) +
    change(['2463', '1b33', '5234'], ['2463', '1d..', '52.4'], {
      before: {
        lit: [
          [2, 1],
          [3, 1],
          [2, 2],
        ],
        others: { b: 'piece_icon_19' },
      },
      after: { lit: [[1, 1]], others: { d: 'piece_icon_20' } },
    }) +
    item('piece_icon_20', 480, 430, 190),
  piece_tutorial_18_1: () =>
    place('puzzle_bg_7', '#4a1430', 0.15) +
    board(['13524', 'c1114', '24356'], 600, 180, 104, {
      lit: [
        [1, 1],
        [2, 1],
        [3, 1],
      ],
      others: { c: 'piece_icon_28_red_on' },
    }) +
    [
      ['12', 0],
      ['24', 1],
      ['50', 2],
    ]
      .map(([count, i]) => number(count, 480 + i * 160, 434, 60 + i * 22, ['#abaef7', '#ffe14d', '#33ffcc'][i]))
      .join('') +
    arrow(556, 436, 40) +
    arrow(714, 436, 40) +
    atLeft(52, 170, 310, 0.98, arms.point, eager),
  piece_tutorial_24_1: () =>
    place('puzzle_bg_1', '#5a1a50', 0.3) +
    item('piece_icon_29_open', 180, 230, 250) +
    item('piece_icon_30', 180, 236, 118) +
    arrow(340, 236, 70) +
    board(['2h41', 'hhh3', '51h4'], 610, 236, 112, {
      lit: [
        [1, 0],
        [0, 1],
        [1, 1],
        [2, 1],
        [2, 2],
      ],
      others: { h: 'piece_icon_30' },
    }) +
    shout('BONUS', 610, 458, 72, '#ffe14d', '#a01878', -3) +
    actor('15_1', 'Cheer_Loop 0.6', 880, 524, 0.5),
  piece_tutorial_28_1: () =>
    place('puzzle_bg_2', '#5a1a40', 0.15) +
    board(['2463', '1o33', '5234'], 616, 200, 116, {
      lit: [
        [2, 1],
        [3, 1],
        [2, 2],
      ],
      others: { o: 'piece_icon_33' },
    }) +
    each(5, i => icon('heart', 470 + i * 92, 454, i === 3 ? 104 : 80, i < 4 ? '#ff5a8a' : '#4a3a70')) +
    number('+1', 746, 390, 40, '#33ffcc') +
    atLeft(16, 180, 300, 1, arms.cheer, happy),
  piece_tutorial_29_1: () =>
    place('puzzle_bg_3', '#2a1450', 0.25) +
    board(['14..36', '52..41', '333111', '624513'], 350, 270, 104, { lit: each5(i => [i, 2]).concat([[5, 2]]) }) +
    item('piece_icon_34', 350, 166, 230) +
    arrow(722, 200, 74) +
    item('piece_icon_34_clear', 846, 190, 200) +
    actor('21_1', 'Cheer_Loop 0.6', 800, 528, 0.5),
  piece_tutorial_201_1: () =>
    place('puzzle_bg_4', '#4a2a10', 0.15) +
    board(['2z63', '1z45', '5z24'], 336, 236, 130, {
      lit: [
        [1, 0],
        [1, 1],
        [1, 2],
      ],
      others: { z: 'piece_icon_201' },
    }) +
    icon('bolt', 650, 170, 110, '#ffe14d') +
    each(3, i => icon('heart', 740 + i * 76, 180, 74, i < 2 ? '#ff5a8a' : '#4a3a70')) +
    actor('7_1', 'Run 0.2', 760, 500, 0.54),
  piece_tutorial_301_1: () =>
    place('puzzle_bg_5', '#14204a', 0.35) +
    change(['2413', '1113', '5z24'], ['2463', '....', '5124'], {
      before: {
        lit: [
          [0, 1],
          [1, 1],
          [2, 1],
        ],
        others: { z: 'piece_icon_301' },
      },
      after: { lit: [[1, 2]] },
    }) +
    actor('20_1', 'Wave 0.5', 480, 536, 0.5),
  piece_tutorial_401_1: () =>
    place('puzzle_bg_6', '#2a1a50', 0.25) +
    change(['2463', 'mmm5', '5124'], ['2463', '1115', '5124'], {
      before: { others: { m: 'piece_icon_401' } },
      after: {
        lit: [
          [0, 1],
          [1, 1],
          [2, 1],
        ],
      },
    }) +
    shout('BONUS', 745, 454, 56, '#ffe14d', '#a01878', -3) +
    actor('21_1', 'Cheer_Loop 0.6', 480, 536, 0.5),

  // ---- How a beginner's tasks are done
  beginner_mission_511_1: () =>
    place('bg_room_n', '#3a2a80', 0.3) +
    [
      ['jacket_1', '夜明けのフィルム', true],
      ['jacket_4', 'ひかりのリール'],
      ['jacket_7', 'さかさまの観覧車'],
    ]
      .map(
        ([name, title, isOn], i) =>
          glass(650, 100 + i * 128, 560, 108, 26) +
          jacket(name, 440, 100 + i * 128, 84) +
          say(title, 510, 100 + i * 128, 34, isOn ? '#ffffff' : '#8f90c8', 'start'),
      )
      .join('') +
    hint(650, 100, 576, 122, 30) +
    finger(880, 120, 108) +
    button('パズル', 720, 474, 380, 98, { icon: 'puzzle', size: 46, r: 28 }) +
    atLeft(13, 176, 290, 1.06, null, eager),
  beginner_mission_512_1: () =>
    hall() +
    card(13, 330, 200, 220, { turn: -7, rarity: 'SSR' }) +
    card(1, 620, 200, 220, { turn: 7 }) +
    app('gacha/capsule', 476, 260, 180, 8) +
    button('1回引く', 476, 440, 380, 110, { size: 50 }) +
    tag('毎日無料', 476, 372, 30) +
    finger(610, 464, 116) +
    actor('1_1', 'Cheer_Loop 0.6', 110, 524, 0.56) +
    actor('13_1', 'Cheer_Loop 0.9', 846, 524, 0.56),
  beginner_mission_513_1: () =>
    picture('title_bg_1', -12, -12, 984, 564) +
    fill(box(0, 0, 960, 540), '#2a1a60', 0.5) +
    [
      [1, '第1章', true],
      [3, '第2章'],
      [13, '第3章'],
    ]
      .map(([id, title, isOn], i) => poster(id, title, 440 + i * 196, 226, 178, isOn))
      .join('') +
    button('読む', 440, 474, 190, 78, { size: 36 }) +
    finger(490, 488, 112) +
    atLeft(47, 160, 300, 1.04, null, eager),
  beginner_mission_514_1: () =>
    place('puzzle_bg_5', '#4a1a70', 0.25) +
    [
      [13, 'Lv.4'],
      [1, 'Lv.4'],
      [3, 'Lv.3'],
      [9, 'Lv.3'],
    ]
      .map(([id, level], i) => {
        const [x, y] = [190 + (i % 2) * 360, 130 + Math.floor(i / 2) * 230];
        return (
          glass(x, y, 330, 200, 28) +
          card(id, x - 84, y, 144, { words: level, rarity: 'SR' }) +
          tag('LEVEL UP', x + 76, y - 48, 23, '#33ffcc', '#14142b') +
          number('+500', x + 76, y + 10, 40) +
          gauge(x + 76, y + 56, 150, 20, 0.7)
        );
      })
      .join('') +
    atRight(53, 840, 310, 0.92, null, happy),
  beginner_mission_521_1: () =>
    place('bg_rooftop_e', '#7a3a60', 0.2) +
    card(54, 250, 200, 290, { rarity: 'SSR', words: 'Lv.21' }) +
    ['item_icon_18', 'item_icon_19', 'item_icon_20']
      .map((name, i) => tile(name, 520 + i * 148, 136, 128, `${3 + i}`, ['#abaef7', '#ffc02d', '#ff58fd'][i]))
      .join('') +
    arrow(460, 270, 70, 180) +
    button('強化する', 690, 330, 380, 104, { icon: 'up', size: 46 }) +
    finger(810, 350, 116) +
    actor('12_1', 'Cheer_Loop 0.6', 250, 532, 0.4),
  beginner_mission_522_1: () =>
    app('spin/hall', 480, 270, 990) +
    film(
      180,
      300,
      [
        ['1_1', 'Wave 0.5'],
        ['3_1', 'Laugh 0.3', 'sr'],
        ['13_1', 'Idle_Loop 0.5'],
        ['7_1', 'Talk 0.4'],
      ],
      60,
    ) +
    hint(410, 180, 236, 236, 34) +
    finger(450, 220, 130) +
    tag('ランク3から遊べます', 270, 440, 34, '#6f59f0') +
    atRight(49, 790, 330, 0.96, arms.point, eager),
  beginner_mission_523_1: () =>
    place('bg_hall_e', '#5a2a70', 0.3) +
    [2, 17, 5, 15, 16, 9].map((id, i) => card(id, 120 + (i % 3) * 186, 130 + Math.floor(i / 3) * 186, 164, { rarity: 'R' })).join('') +
    hint(306, 130, 184, 184, 32) +
    finger(340, 170, 112) +
    arrow(628, 130, 66) +
    largeCard(17, 790, 140, 280, { rarity: 'R', turn: 3 }) +
    tag('R', 690, 74, 32, '#abaef7', '#14142b') +
    actor('17_1', 'Wave 0.5', 790, 522, 0.6),
  beginner_mission_524_1: () =>
    place('puzzle_bg_6', '#1a4a50', 0.1) +
    board(['341263', '255551', '461324'], 390, 180, 112, {
      lit: [
        [1, 1],
        [2, 1],
        [3, 1],
        [4, 1],
      ],
    }) +
    arrow(390, 402, 56, 90) +
    item('piece_icon_7', 390, 470, 120) +
    atRight(60, 840, 300, 0.94, arms.cheer, happy),
  beginner_mission_531_1: () =>
    place('puzzle_bg_2', '#3a1470', 0.1) +
    rays(300, 250, 900, 22, '#ffb8f0', 0.24, 5) +
    picture('card_skill_cutin_48', -90, -20, 700, 560) +
    special(740, 270, 280) +
    hint(740, 270, 316, 316, 158) +
    finger(800, 330, 130),
  beginner_mission_532_1: () =>
    place('bg_projection_e', '#3a2a80', 0.3) +
    item('item_icon_36', 150, 130, 190, -8) +
    item('item_icon_45', 150, 340, 170) +
    arrow(310, 236, 80) +
    special(530, 200, 250) +
    number('Lv.1', 400, 430, 52, '#abaef7') +
    arrow(500, 432, 46) +
    number('Lv.2', 620, 426, 72, '#33ffcc') +
    atRight(48, 840, 300, 0.92, null, happy),
  beginner_mission_533_1: () =>
    place('bg_park_e', '#7a4a80', 0.2) +
    [
      [17, 'ユイ'],
      [8, 'そらまめ'],
      [2, 'リク'],
    ]
      .map(
        ([id, name], i) =>
          glass(330, 100 + i * 164, 600, 140, 30) +
          card(id, 112, 100 + i * 164, 112, { rarity: 'R' }) +
          say(name, 190, 100 + i * 164, 38, '#ffffff', 'start') +
          button('フォロー', 520, 100 + i * 164, 184, 70, { quiet: i !== 1, size: 30 }),
      )
      .join('') +
    finger(560, 284, 112) +
    atRight(58, 800, 300, 1, null, happy),
  beginner_mission_534_1: () =>
    place('bg_room_e', '#5a2a70', 0.35) +
    snapshot('cabin', 170, 180, 250, -6) +
    snapshot('roulette', 330, 330, 250, 5) +
    arrow(528, 250, 84) +
    cut(box(600, 60, 300, 390, 24), lin(['#ff8fc0', '#a04ae0']), { h: 12 }) +
    fill(box(600, 60, 40, 390, 18), '#6a2aa0', 0.5) +
    snapshot('belt', 768, 220, 220, 0) +
    say('アルバム1', 768, 386, 40) +
    actor('9_1', 'Wave 0.5', 520, 530, 0.42),
  beginner_mission_541_1: () =>
    place('bg_wings_e', '#7a2a50', 0.3) +
    item('item_icon_64', 450, 110, 170, -6) +
    item('item_icon_3', 640, 110, 160) +
    arrow(545, 246, 66, 90) +
    [-1, 0, 1]
      .map(i => cut(star(545 + i * 130, 390 + Math.abs(i) * -14, 70), i < 1 ? lin(['#fff3a8', '#ffb02e']) : '#4a3a80', { h: 7 }))
      .join('') +
    atLeft(46, 180, 300, 1.04, null, happy) +
    item('item_icon_20', 846, 110, 130, 8),
  beginner_mission_542_1: () =>
    place('puzzle_bg_7', '#1a4a40', 0.3) +
    [1, 2, 3]
      .map((count, i) => {
        const x = 160 + i * 230;
        return (
          glass(x, 250, 206, 400, 30) +
          number(`×${count}`, x, 100, 56, i === 2 ? '#33ffcc' : '#ffffff') +
          each(count, j => icon('bolt', x + (j - (count - 1) / 2) * 54, 184, 62, '#33ffcc')) +
          each(count, j => item('item_icon_1', x + (j - (count - 1) / 2) * 50, 340 - (j % 2) * 20, 100))
        );
      })
      .join('') +
    hint(620, 250, 222, 416, 36) +
    finger(680, 400, 110) +
    actor('8_1', 'Cheer_Loop 0.6', 860, 520, 0.58),
  beginner_mission_543_1: () =>
    app('spin/stage-factory', 480, 270, 1280) +
    glow(400, 300, 300, '#fff0d8', 0.5) +
    actor('1_1', 'Laugh 0.3', 290, 470, 0.84) +
    actor('18_1', 'Dance_Loop 0.5', 500, 470, 0.84, 1) +
    finder() +
    shutter(),
  beginner_mission_544_1: () =>
    place('bg_garden_e', '#8a3a60', 0.25) +
    hearts([[110, 110, 100, -8]]) +
    number('120', 240, 110, 76) +
    gauge(330, 186, 500, 34, 0.8, '#ff6aa8') +
    [2, 3, 4].map((n, i) => poster(56, `第${n}話`, 150 + i * 180, 374, 150, i < 1, i > 1)).join('') +
    atRight(56, 810, 300, 1, null, { ...happy, over: nest() }),
  beginner_mission_551_1: () =>
    place('bg_bay_n', '#2a2a90', 0.2) +
    card(55, 140, 190, 220, { turn: -8 }) +
    say('または', 300, 190, 30) +
    item('item_icon_17', 420, 190, 190) +
    arrow(556, 190, 72) +
    glow(760, 200, 260, '#e8d8ff', 0.9) +
    card(55, 760, 190, 290, { rarity: 'SSR' }) +
    each(4, i => icon('diamond', 640 + i * 80, 386, 74, i < 2 ? '#33ffcc' : '#5a5a90')) +
    say('レベルの上限', 170, 446, 32, '#abaef7') +
    number('40', 330, 446, 54) +
    arrow(412, 446, 48) +
    number('45', 510, 440, 80, '#33ffcc') +
    actor('13_1', 'Cheer_Loop 0.6', 890, 534, 0.36),
  beginner_mission_552_1: () =>
    place('bg_cafe_e', '#8a4a30', 0.25) +
    item('item_icon_3', 450, 150, 230) +
    arrow(606, 160, 80) +
    tile('item_icon_17', 770, 150, 210, '1', '#ff58fd') +
    button('交換する', 640, 380, 400, 108, { size: 48 }) +
    finger(770, 400, 116) +
    atLeft(52, 176, 300, 1.04, null, happy),
  beginner_mission_553_1: () =>
    place('bg_premiere_e', '#5a2a90', 0.25) +
    board(['143', '333', '251'], 160, 170, 84, {
      lit: [
        [0, 1],
        [1, 1],
        [2, 1],
      ],
    }) +
    app('spin/frame-r', 460, 170, 250) +
    actor('18_1', 'Dance_Loop 0.5', 460, 286, 0.5) +
    shout('＋', 304, 170, 70) +
    say('プレイヤーランク', 250, 366, 34, '#d5d5ff') +
    number('24', 480, 366, 84) +
    gauge(310, 446, 540, 40, 0.86) +
    number('+180', 500, 500, 34, '#33ffcc') +
    atRight(60, 820, 300, 0.98, null, happy),
  beginner_mission_554_1: () =>
    place('puzzle_bg_4', '#3a1470', 0.1) +
    board(['333146', '215552', '444163', '126324'], 640, 316, 92, {
      lit: [
        [0, 0],
        [1, 0],
        [2, 0],
        [2, 1],
        [3, 1],
        [4, 1],
        [0, 2],
        [1, 2],
        [2, 2],
      ],
    }) +
    shout('5 COMBO', 470, 74, 76, '#ffe14d', '#a01878', -3) +
    number('27,667', 800, 74, 60, '#ffffff') +
    atLeft(61, 150, 320, 0.96, null, happy),
};

// How events work: what one plays for, who helps, what points are for; then news. What one plays with and gets has its own drawings.
const events = {
  1: [70, 20, 11],
  2: [72, 8, 3],
  3: [17, 5, 17],
  4: [1, 3, 2],
  5: [64, 9, 4],
  6: [67, 7, 19],
};
for (const [event, [first, second, small]] of Object.entries(events)) {
  const [points, stamina] = [`item_icon_${199 + event * 2}`, `item_icon_${200 + event * 2}`];
  const ground = dim => picture(`event${event}_bg`, -12, -12, 984, 564) + fill(box(0, 0, 960, 540), '#2a1a60', dim);
  Object.assign(draw, {
    [`event${event}_rule_1`]: () =>
      ground(0.1) +
      picture(`event${event}_chara`, -110, 0, 660, 540) +
      item(stamina, 560, 120, 150) +
      arrow(690, 120, 70) +
      item(points, 826, 120, 170) +
      button('イベントパズル', 710, 330, 440, 120, { icon: 'puzzle', size: 42, r: 30 }) +
      finger(860, 356, 120),
    [`event${event}_rule_2`]: () =>
      ground(0.35) +
      [
        [first, '+50%'],
        [second, '+30%'],
        [13, ''],
        [1, ''],
      ]
        .map(([id, bonus], i) => {
          const [x, y, size] = [150 + i * 222, i < 2 ? 190 : 216, i < 2 ? 206 : 164];
          return (
            (bonus ? glow(x, y, 180, '#fff0c0', 0.8) : '') +
            card(id, x, y, size, { rarity: bonus ? 'SSR' : 'R', dim: bonus ? 0 : 0.35 }) +
            (bonus ? tag(bonus, x + 20, y - 108, 34) + item(points, x - 84, y - 108, 66) : '')
          );
        })
        .join('') +
      item(points, 250, 424, 130) +
      number('100', 376, 424, 56, '#abaef7') +
      arrow(484, 424, 60) +
      number('180', 640, 418, 96, '#33ffcc') +
      actor(`${small}_1`, 'Cheer_Loop 0.6', 846, 524, 0.5),
    [`event${event}_rule_3`]: () =>
      ground(0.35) +
      item(points, 140, 270, 200) +
      arrow(286, 180, 66, -30) +
      arrow(286, 366, 66, 30) +
      picture(`event${event}_home_banner`, 330, 48, 440, 176, 18) +
      line(box(330, 48, 440, 176, 18), '#9a8cff', 5) +
      tag('物語の続き', 550, 240, 32, '#6f59f0') +
      ['item_icon_1', 'item_icon_17', 'item_icon_4']
        .map((name, i) => tile(name, 416 + i * 140, 390, 122, '', ['#ff58fd', '#ffc02d', '#abaef7'][i]))
        .join('') +
      tag('交換所', 550, 484, 32, '#6f59f0') +
      actor(`${small}_1`, 'Wave 0.5', 860, 520, 0.66),
    [`event${event}_rule_4`]: () =>
      ground(0.2) +
      [3, 5, 8]
        .map((jacketNumber, i) => jacket(`jacket_${jacketNumber}`, 200 + i * 280, i === 1 ? 220 : 250, i === 1 ? 300 : 210, [-5, 0, 5][i]))
        .join('') +
      hint(480, 220, 318, 318, 30) +
      tag('NEW', 480, 60, 44) +
      actor(`${small}_1`, 'Dance_Loop 0.5', 200, 528, 0.42) +
      button('イベントパズル', 590, 462, 420, 96, { icon: 'puzzle', size: 40, r: 28 }),
    [`event${event}_rule_5`]: () =>
      ground(0.35) +
      ['item_icon_37', 'item_icon_1', 'item_icon_20', 'item_icon_7', 'item_icon_17', 'item_icon_4']
        .map(
          (name, i) =>
            tile(name, 120 + (i % 3) * 194, 140 + Math.floor(i / 3) * 206, 172, '', i === 1 ? '#33ffcc' : '#9a8cff') +
            (i < 3 ? tag('NEW', 160 + i * 194, 62, 25) : ''),
        )
        .join('') +
      tag('イベント交換所', 314, 484, 34, '#6f59f0') +
      picture(`card_skill_cutin_${first}`, 482, 76, 580, 464),
  });
}

const wanted = process.argv.slice(2);
for (const name of Object.keys(draw)) {
  if (wanted.length && !wanted.includes(name)) continue;
  // Drawn somewhat larger than its units, as large as it is shown.
  const svg = page(draw[name], { shade: '#160b40', size: [960, 540] }).replace('width="960" height="540"', 'width="1200" height="675"');
  fs.writeFileSync(path.join(__dirname, '../slides', name + '.svg'), svg);
}
