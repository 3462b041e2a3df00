// node draw/slides.js [name ...]: the pictures of what the game explains (960 x 540), and plain banners (900 x 360, shelves 480 x 192). What a
// slide speaks of is shown by somebody of the cast: the screen in small (screens.js), and below it the things. Things are named by their drawings: "item_icon_4", "piece_icon_1";
// "+" and ">" stand between them, app/NAME is one of the app's own icons, and NAME=WORD calls it otherwise than `called` does.
const fs = require('fs');
const path = require('path');
const { dressed, page } = require('./outfits.js');
const { beams, box, cut, fill, glow, lin, logo, mix, put, rimmed, scatter, spark, type, who } = require('./kit.js');

const thing = require('./thing.js');
const screens = require('./screens.js')(thing);
const say = (words, x, y, size, color, font = 'Noto Sans CJK JP') =>
  `<text x="${x}" y="${y}" font-family="${font}" font-weight="900" font-size="${size}" fill="${color}" text-anchor="middle">${words}</text>`;
const marks = {
  '+': fill('M-5 -18H5V-5H18V5H5V18H-5V5H-18V-5H-5Z', '#8a6cff'),
  '>': fill('M-14 -20L18 0L-14 20L-6 0Z', '#ff6ab8'),
};
/// Things in a row, as large as the place allows.
const row = (words, x, y, width, largest) => {
  const parts = words.split(' ');
  const size = Math.min(largest, width / parts.reduce((sum, part) => sum + (marks[part] ? 0.42 : 1.08), 0));
  const whole = parts.reduce((sum, part) => sum + size * (marks[part] ? 0.42 : 1.08), 0);
  let at = x - whole / 2;
  return parts
    .map(part => {
      const room = size * (marks[part] ? 0.42 : 1.08);
      at += room;
      return put(marks[part] || thing(part, size), at - room / 2, y);
    })
    .join('');
};

/// What players call a thing.
const called = {
  'app/bolt': 'スタミナ',
  'app/book': '経験値',
  'app/calendar': 'ログイン',
  'app/camera': 'スナップ',
  'app/card': 'カード',
  'app/chart': 'スコア',
  'app/check': '達成',
  'app/crown': 'ランク',
  'app/diamond': '限界突破',
  'app/eye': '公開設定',
  'app/film': 'スピン',
  'app/flag': '目標',
  'app/friends': 'フレンド',
  'app/gacha': 'ガチャ',
  'app/gift': '報酬',
  'app/hand': 'タップ',
  'app/headphones': '聴く',
  'app/heart': 'ナイス',
  'app/lock': 'ロック',
  'app/microphone': '歌詞',
  'app/music': '楽曲',
  'app/person': 'メンバー',
  'app/picture': 'アルバム',
  'app/puzzle': 'パズル',
  'app/reel': 'フィルム',
  'app/repeat': 'くり返し',
  'app/shop': '交換所',
  'app/sparkle': 'NEW',
  'app/star': 'スキル',
  'app/story': '物語',
  'app/up': 'レベル',
  item_icon_1: 'クリスタル',
  item_icon_3: 'コイン',
  item_icon_4: 'チケット',
  item_icon_8: 'ポイント',
  item_icon_9: 'メダル',
  item_icon_10: '羽根',
  item_icon_17: '原石',
  item_icon_18: 'ノート',
  item_icon_19: '記録',
  item_icon_32: '切符',
  item_icon_33: '写真',
  item_icon_36: 'フィルム',
  item_icon_61: '台本',
  item_icon_64: '台本',
  item_icon_205: 'しおり',
  item_icon_301: 'ポイント',
  pin_icon_1: 'ピンズ',
  skill_icon_1_1: 'コンビ',
  skill_icon_2_2: 'オート',
  skill_icon_3_1: 'SPスキル',
};
/// Like `row`, but each thing has a tile with its name beside it. Pieces lie on the dark board without one.
const tiles = (words, x, y, width, color) => {
  const parts = words.split(' ').map(part => part.split('='));
  const between = 44;
  const count = parts.filter(([name]) => !marks[name]).length;
  const wide = Math.min(250, (width - (parts.length - count) * between) / count);
  let at = x - (count * wide + (parts.length - count) * between) / 2;
  return parts
    .map(([name, word = called[name]]) => {
      const room = marks[name] ? between : wide;
      at += room;
      if (marks[name]) return put(marks[name], at - room / 2, y);
      const side = wide - 4;
      const size = Math.min(30, (side - 86) / [...(word || '')].length);
      const beside = size >= 21;
      const tile = cut(box(-side / 2, -50, side, 100, 20), word ? lin(['#ffffff', mix(color, '#ffffff', 0.78)]) : '#2a2758', { h: 5 });
      if (!word) return put(tile + put(thing(name, 88)), at - room / 2, y);
      const label = beside
        ? say(word, 36, 10, size, mix(color, '#1b0c38', 0.62))
        : say(word, 0, 38, Math.min(25, (side - 12) / [...word].length), mix(color, '#1b0c38', 0.62));
      return put(tile + (beside ? put(thing(name, 74), 44 - side / 2, 0) : put(thing(name, 62), 0, -14)) + label, at - room / 2, y);
    })
    .join('');
};

const ground = (color, width, height) =>
  `<rect width="${width}" height="${height}" fill="${lin([mix(color, '#ffffff', 0.55), mix(color, '#3a2a8a', 0.25)], 30)}"/>` +
  beams(width * 0.62, height * 0.5, height * 0.5, '#ffffff', { n: 26, l: width * 0.6, w: height * 0.045, o: 0.3 }).replace(
    '<',
    '<g opacity=".35"><',
  ) +
  '</g>';
const poses = [
  { roll: -5, head: { yaw: 0.3, mouth: 'talk', brows: 'up' }, right: { to: [166, 150], elbow: [214, 320], hand: 'uccc in', turn: 34 } },
  { roll: 5, head: { yaw: 0.25, mouth: 'laugh', eyes: 'happy' }, right: { to: [172, 140], elbow: [218, 316], hand: 'uuuu out', turn: 10 } },
  {
    roll: -3,
    head: { yaw: 0.35, mouth: 'smile', gaze: [0.6, 0] },
    right: { to: [170, 146], elbow: [216, 318], hand: 'uccc in', turn: 24 },
  },
];
const slide =
  (card, words, color, turn, screen, ...cast) =>
  () =>
    ground(color, 960, 540) +
    scatter(14, [330, 10, 600, 40], [], (x, y, i) => fill(spark(x, y, 9 + (i % 3) * 5), '#ffffff', 0.8)) +
    cut(box(372, 34, 566, 331, 28), '#ffffff', { h: 10 }) +
    put(screens[screen](...cast), 386, 48, 0.961) +
    tiles(words, 655, 446, 566, color) +
    rimmed(['#ffffff', 0, -3], () => dressed(card, { at: [162, 272], k: 0.96, ...poses[turn % poses.length] }));

/// A strong colour with light behind whatever stands at (x, y), so that white letters can be read on it.
const lively = (color, width, height, x, y) =>
  `<rect width="${width}" height="${height}" fill="${lin([mix(color, '#ffffff', 0.18), mix(color, '#2a0f6a', 0.45)], 30)}"/>` +
  `<g opacity=".22">${beams(x, y, height / 3, '#ffffff', { n: 21, l: width, w: height * 0.095, o: 1 })}</g>` +
  glow(x, y, height * 0.7, mix(color, '#ffffff', 0.72), 0.9);

const banner = (card, lines, words, color) => () =>
  lively(color, 900, 360, 716, 185) +
  (card
    ? rimmed(['#ffffff', 0, -3], () =>
        dressed(card, { at: [716, 212], k: 0.88, roll: 5, head: { yaw: -0.2, mouth: 'laugh', brows: 'up' } }),
      )
    : '') +
  lines
    .map((line, i) => {
      const size = Math.min(lines.length > 1 ? 82 : 96, 500 / [...line].length);
      return logo(type('pop', line, 290, 122 + i * 92 - (lines.length - 1) * 14, size), ['#ffffff', '#ffe58a'], {
        dark: mix(color, '#1b0c38', 0.72),
        w: 9,
        edge: '',
      });
    })
    .join('') +
  row(words, 290, 290, 420, lines.length > 1 ? 112 : 136);

/// The entry of a shelf in the exchange: its name, and what one pays with.
const shelf = (name, item, color) => () =>
  lively(color, 480, 192, 98, 98) +
  put(thing(item, 150), 98, 98) +
  logo(type('maru', name, 320, 110, Math.min(38, 300 / [...name].length)), ['#ffffff', '#fffaf0'], {
    dark: mix(color, '#1b0c38', 0.72),
    w: 5,
    edge: '',
  });

const slides = {
  '1_tutorial_1': [45, 'app/card + app/card > item_icon_10', 'cards'],
  '1_tutorial_2': [45, 'app/card + app/lock=残す', 'cards'],
  '2_tutorial_1': [43, 'item_icon_1 + item_icon_4 > app/gacha', 'draws'],
  '2_tutorial_2': [43, 'app/gacha > item_icon_301 > app/card', 'draws'],
  '3_tutorial_1': [57, 'app/card + pin_icon_1 + app/music=BGM', 'profile'],
  '3_tutorial_2': [57, 'app/eye=公開 + app/lock=ひみつ', 'profile'],
  '4_tutorial_1': [52, 'item_icon_3 + item_icon_301 > app/gift=品物', 'shop'],
  '5_tutorial_1': [52, 'app/crown > item_icon_9', 'event'],
  '6_tutorial_1': [58, 'app/friends=プレイヤー + app/heart=フォロー', 'friends'],
  '6_tutorial_2': [58, 'app/card > item_icon_8', 'friends'],
  '7_tutorial_1': [61, 'app/person=キャラクター + app/picture=背景', 'home'],
  '7_tutorial_2': [61, 'app/card + app/film=ムービー', 'home'],
  '8_tutorial_1': [54, 'app/flag > app/gift', 'missions'],
  '9_tutorial_1': [49, 'app/film=フィルム + app/hand > app/reel=場面', 'reel'],
  '9_tutorial_2': [49, 'app/reel=スピン > app/bolt=フィーバー > app/book', 'reel'],
  '9_tutorial_3': [49, 'app/reel=場面 + app/camera', 'reel'],
  '10_tutorial_1': [51, 'app/camera > app/picture', 'album'],
  '11_tutorial_1': [61, 'piece_icon_4 piece_icon_4 piece_icon_4', 'puzzle'],
  '12_tutorial_1': [61, 'app/music=拍 + piece_icon_5 > app/sparkle=スコア', 'puzzle'],
  '13_tutorial_1': [61, 'piece_icon_1 + piece_icon_2 + piece_icon_6', 'puzzle'],
  '14_tutorial_1': [61, 'piece_icon_3 > app/bolt=ゲージ > app/star=SPスキル', 'gauge'],
  '15_tutorial_1': [61, 'app/flag > app/check', 'missions'],
  '16_tutorial_1': [47, 'app/crown + app/heart > app/story', 'story'],
  '16_tutorial_2': [47, 'item_icon_205 + app/heart=お気に入り', 'story'],
  '17_tutorial_1': [60, 'app/calendar > app/flag > app/gift', 'missions'],
  '18_tutorial_1': [46, 'app/music + app/headphones', 'music'],
  '19_tutorial_1': [53, 'app/sparkle=オーラ + app/eye=ビジュアル + app/crown=カリスマ', 'team'],
  '20_tutorial_1': [53, 'item_icon_18 + item_icon_19 > app/up', 'growth'],
  '21_tutorial_1': [53, 'item_icon_32 + item_icon_33 > app/story', 'growth'],
  '22_tutorial_1': [48, 'skill_icon_3_1 + skill_icon_2_2 + skill_icon_1_1', 'team'],
  '22_tutorial_2': [48, 'app/person + app/person > app/up=パワー', 'team'],
  '23_tutorial_1': [55, 'item_icon_61 + item_icon_3 > app/star=特訓', 'growth'],
  '24_tutorial_1': [55, 'app/card + item_icon_17 > app/diamond', 'growth'],
  '25_tutorial_1': [46, 'app/heart > app/music=ソロ曲', 'music'],
  '26_tutorial_1': [46, 'app/music + app/microphone', 'music'],
  piece_tutorial_1_1: [60, 'piece_icon_7 > piece_icon_8 > piece_icon_9', 'puzzle'],
  piece_tutorial_7_1: [54, 'piece_icon_10 + piece_icon_3', 'puzzle'],
  piece_tutorial_7_2: [54, 'piece_icon_12 > piece_icon_11 > piece_icon_10', 'puzzle'],
  piece_tutorial_10_1: [45, 'app/hand + piece_icon_13 > app/sparkle=発動', 'puzzle'],
  piece_tutorial_11_1: [48, 'app/hand + piece_icon_14 + piece_icon_15', 'puzzle'],
  piece_tutorial_14_1: [49, 'piece_icon_17 > piece_icon_16', 'puzzle'],
  piece_tutorial_17_1: [56, 'piece_icon_19 > piece_icon_20', 'puzzle'],
  piece_tutorial_18_1: [52, 'piece_icon_28_red > piece_icon_28_red_on', 'puzzle'],
  piece_tutorial_24_1: [57, 'piece_icon_29_open + piece_icon_30 + piece_icon_31', 'puzzle'],
  piece_tutorial_28_1: [45, 'piece_icon_33 > app/heart=回復', 'puzzle'],
  piece_tutorial_29_1: [63, 'piece_icon_34 > piece_icon_34_clear', 'puzzle'],
  piece_tutorial_201_1: [49, 'piece_icon_201 piece_icon_204 piece_icon_206', 'puzzle'],
  piece_tutorial_301_1: [62, 'piece_icon_301 piece_icon_304 piece_icon_306', 'puzzle'],
  piece_tutorial_401_1: [63, 'piece_icon_401 piece_icon_404 piece_icon_406', 'puzzle'],
  beginner_mission_511_1: [61, 'app/puzzle > app/check=クリア', 'puzzle'],
  beginner_mission_512_1: [43, 'app/gacha > app/card', 'draws'],
  beginner_mission_513_1: [47, 'app/story', 'story'],
  beginner_mission_514_1: [53, 'app/puzzle > app/card > app/up', 'growth'],
  beginner_mission_521_1: [53, 'app/card + item_icon_18 > app/up', 'growth'],
  beginner_mission_522_1: [49, 'app/film + app/hand', 'reel'],
  beginner_mission_523_1: [47, 'app/person > app/story', 'story'],
  beginner_mission_524_1: [60, 'piece_icon_5 piece_icon_5 piece_icon_5 piece_icon_5 > piece_icon_7', 'puzzle'],
  beginner_mission_531_1: [48, 'app/bolt=ゲージ + app/hand > app/star=SPスキル', 'gauge'],
  beginner_mission_532_1: [48, 'item_icon_36 > skill_icon_3_1', 'growth'],
  beginner_mission_533_1: [58, 'app/friends + app/heart', 'friends'],
  beginner_mission_534_1: [51, 'app/camera > app/picture', 'album'],
  beginner_mission_541_1: [55, 'item_icon_64 + item_icon_3 > app/star=特訓', 'growth'],
  beginner_mission_542_1: [50, 'app/bolt app/bolt app/bolt > app/gift', 'puzzle'],
  beginner_mission_543_1: [51, 'app/reel=場面 + app/camera', 'reel'],
  beginner_mission_544_1: [56, 'app/heart > app/story', 'story'],
  beginner_mission_551_1: [55, 'app/card + item_icon_17 > app/diamond', 'growth'],
  beginner_mission_552_1: [52, 'item_icon_3 > app/gift=交換', 'shop'],
  beginner_mission_553_1: [60, 'app/puzzle + app/film > app/crown', 'puzzle'],
  beginner_mission_554_1: [61, 'app/repeat > app/chart', 'puzzle'],
};
const draw = {};
Object.entries(slides).forEach(([name, [card, words, screen]], i) => {
  draw[name] = slide(card, words, ['#6495ed', '#a553eb', '#ff7ab8', '#33c8a8', '#ffb02e'][card % 5], i, screen);
});

// How events work: points and what they cost, who helps, what points are for; then news.
const events = {
  1: [70, '#3b6ccb', 13, 20],
  2: [72, '#8a4fc0', 3, 8],
  3: [17, '#6a3fb0', 17, 5],
  4: [1, '#d0384a', 1, 3],
  5: [64, '#3a4aa8', 4, 9],
  6: [67, '#c84a8a', 19, 7],
};
for (const [event, [card, color, ...cast]] of Object.entries(events)) {
  const points = `item_icon_${199 + event * 2}=ポイント`;
  const rules = [
    `item_icon_${200 + event * 2}=スタミナ > app/puzzle > ${points}`,
    `app/card + app/up=ボーナス > ${points}`,
    `${points} > app/story + app/gift`,
  ];
  [...rules, 'app/puzzle + app/sparkle=新ステージ', 'app/shop + app/sparkle=新しい品'].forEach((words, i) => {
    draw[`event${event}_rule_${i + 1}`] = slide(
      card,
      words,
      color,
      i,
      ['event', 'team', 'story', 'event', 'shop'][i],
      ...(i % 3 ? [] : cast),
    );
  });
}

const banners = {
  exchangebanner_302_3: [71, ['冬のポイント', '交換所'], 'item_icon_301 > app/card', '#3b6ccb'],
  exchangebanner_501_5: [70, ['雪あかりの', '交換所'], 'item_icon_201 > app/gift', '#3b4c9b'],
  exchangebanner_701_7: [52, ['コイン交換所'], 'item_icon_3 > app/gift', '#f0a83c'],
  home_banner_4: [52, ['コイン交換所'], 'item_icon_3 > app/gift', '#f0a83c'],
  home_banner_5: [58, ['クリスタル', 'ショップ'], 'item_icon_1 + item_icon_2', '#5a8af0'],
  home_banner_6: [57, ['シーズンパス'], 'app/ticket > app/gift', '#a553eb'],
  home_banner_7: [54, ['ミッション'], 'app/flag > app/gift', '#33b89a'],
  home_banner_8: [51, ['お知らせ'], 'app/news', '#6495ed'],
  home_banner_9: [55, ['ハルトの', 'ステージ'], 'piece_icon_1 + piece_icon_5 + app/music', '#e04d21'],
  home_banner_10: [50, ['公式サイト'], 'app/globe', '#3fa8b8'],
  camp2_banner_1: [70, ['冬の招待状', 'ガチャ'], 'app/gacha', '#3b6ccb'],
  camp2_banner_2: [61, ['経験値1.5倍'], 'app/puzzle > app/up', '#13a0e8'],
  camp2_banner_3: [49, ['ナイス2倍'], 'app/film > app/heart', '#e0508a'],
  camp2_banner_4: [53, ['大成功が', '起きやすい'], 'item_icon_18 > app/up', '#6f59f0'],
  camp2_banner_5: [75, ['雪あかりの', '試写会'], 'item_icon_201', '#3b4c9b'],
  camp2_banner_6: [62, ['カナタの', '誕生日'], 'item_icon_80 + app/gift', '#5e76bc'],
  camp2_banner_7: [58, ['毎日ひとくち'], 'item_icon_5', '#33c8a8'],
  camp2_banner_8: [49, ['冬の上映会'], 'app/film', '#43308f'],
  camp3_banner_1: [52, ['コイン交換所'], 'item_icon_3 > app/gift', '#f0a83c'],
  camp3_banner_2: [50, ['公式サイト'], 'app/globe', '#3fa8b8'],
  camp3_banner_3: [58, ['クリスタル', 'ショップ'], 'item_icon_1 + item_icon_2', '#5a8af0'],
  camp3_banner_4: [54, ['ミッション'], 'app/flag > app/gift', '#33b89a'],
  camp3_banner_5: [51, ['お知らせ'], 'app/news', '#6495ed'],
  camp3_banner_6: [57, ['シーズンパス'], 'app/ticket > app/gift', '#a553eb'],
};
for (const [name, [card, lines, words, color]] of Object.entries(banners)) draw[name] = banner(card, lines, words, color);

const shelves = {
  101: ['SSRセレクト', 'item_icon_311', '#c8782a'],
  102: ['SRセレクト', 'item_icon_313', '#7a6cc8'],
  201: ['いつもの品', 'item_icon_1', '#d05ac8'],
  301: ['ガチャポイント', 'item_icon_301', '#a03ab0'],
  302: ['冬のポイント', 'item_icon_301', '#3b6ccb'],
  303: ['復刻ポイント', 'item_icon_301', '#6a3fb0'],
  401: ['羽根のお礼', 'item_icon_10', '#e0508a'],
  501: ['雪あかり', 'item_icon_201', '#3b6ccb'],
  502: ['星屑縁日', 'item_icon_203', '#8a4fc0'],
  503: ['真夜中', 'item_icon_205', '#6a3fb0'],
  504: ['はじまり', 'item_icon_207', '#d0384a'],
  505: ['星空', 'item_icon_209', '#3a4aa8'],
  506: ['はつゆめ', 'item_icon_211', '#c84a8a'],
  601: ['助け合いの棚', 'item_icon_8', '#33a88a'],
  701: ['いつもの品', 'item_icon_3', '#d8902a'],
  702: ['飾りの棚', 'item_icon_3', '#c86a4a'],
  801: ['メダルの棚', 'item_icon_9', '#b8862a'],
  901: ['年の瀬ゲリラ市', 'item_icon_3', '#c03a4a'],
  999: ['カードの棚', 'item_icon_3', '#5a6ac8'],
};
for (const [id, [name, item, color]] of Object.entries(shelves)) draw[`exchange_${id}`] = shelf(name, item, color);

// The steps of a gacha: what each costs and brings; the last one keeps a promise.
const steps = [
  ['1,500', '3,000', 'item_icon_1', '半額', '#7d8cff'],
  ['3,000', '', 'item_icon_3', 'コイン5,000枚', '#a07bff'],
  ['3,000', '', 'app/card', '10枚', '#d074f0'],
  ['3,000', '', 'app/crown', 'SSR1枚確定', '#ffb02e'],
];
draw.gacha3_step_info = () =>
  ground('#4a5ad0', 960, 500) +
  scatter(26, [20, 20, 900, 200], [], (x, y, i) => fill(spark(x, y, 7 + (i % 3) * 5), '#ffffff', 0.7)) +
  steps
    .map(([price, before, gift, words, color], i) => {
      const x = 129 + i * 234;
      const y = 132 - i * 32;
      return (
        cut(box(x - 106, y, 212, 540, 26), lin(i < 3 ? ['#ffffff', '#dfe2ff'] : ['#fffbe6', '#ffd98a']), { h: 9 }) +
        fill(box(x - 90, y + 18, 180, 46, 23), color) +
        say(`STEP ${i + 1}`, x, y + 51, 27, '#ffffff', 'Inter') +
        put(thing(gift, 104), x, y + 130) +
        say(words, x, y + 222, words.length > 7 ? 24 : 29, i < 3 ? '#33306b' : '#b83a2a') +
        put(thing('item_icon_1', 40), x - 52, y + 272) +
        say(price, x + 22, y + 283, 32, '#33306b', 'Inter') +
        (before && say(before, x + 22, y + 314, 20, '#8a86c0', 'Inter') + fill(box(x - 10, y + 305, 64, 3, 1), '#d0386a'))
      );
    })
    .join('');

const wanted = process.argv.slice(2);
for (const name of Object.keys(draw)) {
  if (wanted.length && !wanted.includes(name)) continue;
  const size = name.startsWith('exchange_') ? [480, 192] : name.includes('banner') ? [900, 360] : [960, name.includes('step') ? 500 : 540];
  thing.start();
  fs.writeFileSync(path.join(__dirname, '../slides', name + '.svg'), page(draw[name], { shade: '#3a2a7a', size }));
}
