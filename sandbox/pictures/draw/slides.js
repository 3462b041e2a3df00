// node draw/slides.js [name ...]: the pictures of what the game explains (960 x 540), and plain banners (900 x 360, shelves 480 x 192). What a
// slide speaks of stands on a strip of film, somebody of the cast shows it. Things are named by their drawings: "item_icon_4", "piece_icon_1";
// "+" and ">" stand between them, app/NAME is one of the app's own icons, and NAME=WORD calls it otherwise than `called` does.
const fs = require('fs');
const path = require('path');
const { dressed, page } = require('./outfits.js');
const { beams, box, cut, fill, glow, lin, logo, mix, oval, put, rimmed, scatter, spark, type, who } = require('./kit.js');

const read = file => fs.readFileSync(path.join(__dirname, file), 'utf8');
const folders = ['items', 'pieces', 'badges'];
let copies = 0;
/// A drawing inside another one, with its middle at (0, 0) and so wide.
const thing = (name, width) => {
  if (name.startsWith('app/')) {
    const [, look, shapes] = read(`../../../content/pictures/icons/${name.slice(4)}.svg`).match(/viewBox="[^"]*"([^>]*)>([^]*)<\/svg>/);
    const disc = cut(oval(0, 0, width * 0.42), lin(['#a98cff', '#6f59f0']), { h: 5 });
    return disc + `<g transform="scale(${width / 96}) translate(-24 -24)"${look}>${shapes}</g>`;
  }
  const folder = folders.find(each => fs.existsSync(path.join(__dirname, '..', each, name + '.svg')));
  const [, box, shapes] = read(`../${folder}/${name}.svg`).match(/viewBox="([^"]*)"[^>]*>([^]*)<\/svg>/);
  const [x, y, w, h] = box.split(' ').map(Number);
  const own = `t${copies++}-`;
  const k = width / Math.max(w, h);
  return `<g transform="scale(${k}) translate(${-x - w / 2} ${-y - h / 2})">${shapes.replace(/(\bid="|url\(#|href="#)/g, `$1${own}`)}</g>`;
};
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
  'app/bolt': 'スタミナ', 'app/book': '経験値', 'app/calendar': 'ログイン', 'app/camera': 'スナップ', 'app/card': 'カード',
  'app/chart': 'スコア', 'app/check': '達成', 'app/crown': 'ランク', 'app/diamond': '限界突破', 'app/eye': '公開設定', 'app/film': 'スピン',
  'app/flag': '目標', 'app/friends': 'フレンド', 'app/gacha': 'ガチャ', 'app/gift': '報酬', 'app/hand': 'タップ', 'app/headphones': '聴く',
  'app/heart': 'ナイス', 'app/lock': 'ロック', 'app/microphone': '歌詞', 'app/music': '楽曲', 'app/person': 'メンバー',
  'app/picture': 'アルバム', 'app/puzzle': 'パズル', 'app/reel': 'フィルム', 'app/repeat': 'くり返し', 'app/shop': '交換所',
  'app/sparkle': 'NEW', 'app/star': 'スキル', 'app/story': '物語', 'app/up': 'レベル', item_icon_1: 'クリスタル', item_icon_3: 'コイン',
  item_icon_4: 'チケット', item_icon_8: 'ポイント', item_icon_9: 'メダル', item_icon_10: '羽根', item_icon_17: '原石', item_icon_18: 'ノート',
  item_icon_19: '記録', item_icon_32: '切符', item_icon_33: '写真', item_icon_36: 'フィルム', item_icon_61: '台本', item_icon_64: '台本',
  item_icon_205: 'しおり', item_icon_301: 'ポイント', pin_icon_1: 'ピンズ', skill_icon_1_1: 'コンビ', skill_icon_2_2: 'オート',
  skill_icon_3_1: 'SPスキル',
};
/// Like `row`, but each thing has a frame of film with its name. Pieces lie on the dark board without one.
const frames = (words, x, y, width, color) => {
  const parts = words.split(' ').map(part => part.split('='));
  const between = 44;
  const count = parts.filter(([name]) => !marks[name]).length;
  const wide = Math.min(178, (width - (parts.length - count) * between) / count);
  const high = Math.min(236, wide * 1.72);
  let at = x - (count * wide + (parts.length - count) * between) / 2;
  return parts
    .map(([name, word = called[name]]) => {
      const room = marks[name] ? between : wide;
      at += room;
      if (marks[name]) return put(marks[name], at - room / 2, y);
      const side = wide - 8;
      const tall = word ? high : side;
      const tile = cut(box(-side / 2, -tall / 2, side, tall, 22), word ? mix(color, '#ffffff', 0.8) : '#2a2758', { h: 4 });
      const label = word ? say(word, 0, high / 2 - 20, Math.min(27, (side - 8) / [...word].length), mix(color, '#1b0c38', 0.62)) : '';
      return put(tile + put(thing(name, side * 0.86), 0, word ? -22 : 0) + label, at - room / 2, y);
    })
    .join('');
};
/// The holes along both edges of a film that lies there.
const holes = (x, y, width, height, color) =>
  Array.from({ length: Math.floor(width / 36) }, (_, i) => x + (width % 36) / 2 + i * 36 + 9)
    .map(at => fill(box(at, y + 14, 18, 13, 4), color) + fill(box(at, y + height - 27, 18, 13, 4), color))
    .join('');

const ground = (color, width, height) =>
  `<rect width="${width}" height="${height}" fill="${lin([mix(color, '#ffffff', 0.55), mix(color, '#3a2a8a', 0.25)], 30)}"/>` +
  beams(width * 0.62, height * 0.5, height * 0.5, '#ffffff', { n: 26, l: width * 0.6, w: height * 0.045, o: 0.3 }).replace(
    '<',
    '<g opacity=".35"><',
  ) +
  '</g>';
const poses = [
  { roll: -5, head: { yaw: 0.3, mouth: 'talk', brows: 'up' }, right: { to: [190, 116], elbow: [212, 306], hand: 'uccc in', turn: 30 } },
  { roll: 5, head: { yaw: 0.25, mouth: 'laugh', eyes: 'happy' }, right: { to: [200, 110], elbow: [214, 306], hand: 'uuuu out', turn: 10 } },
  {
    roll: -3,
    head: { yaw: 0.35, mouth: 'smile', gaze: [0.6, 0] },
    right: { to: [196, 120], elbow: [214, 310], hand: 'cccu in', turn: 16 },
  },
];
const slide = (card, words, color, turn) => () =>
  ground(color, 960, 540) +
  cut(box(330, 92, 590, 356, 34), '#fffdf8', { h: 10 }) +
  holes(352, 92, 546, 356, '#e6dff5') +
  frames(words, 672, 270, 458, color) +
  scatter(14, [330, 20, 600, 60], [], (x, y, i) => fill(spark(x, y, 9 + (i % 3) * 5), '#ffffff', 0.8)) +
  rimmed(['#ffffff', 0, -3], () => dressed(card, { at: [176, 250], k: 1.02, ...poses[turn % poses.length] }));

/// A strong colour with light behind whatever stands at (x, y), so that white letters can be read on it.
const lively = (color, width, height, x, y) =>
  `<rect width="${width}" height="${height}" fill="${lin([mix(color, '#ffffff', 0.18), mix(color, '#2a0f6a', 0.45)], 30)}"/>` +
  `<g opacity=".22">${beams(x, y, height / 3, '#ffffff', { n: 21, l: width, w: height * 0.095, o: 1 })}</g>` +
  glow(x, y, height * 0.7, mix(color, '#ffffff', 0.72), 0.9);

const banner = (card, lines, words, color) => () =>
  lively(color, 900, 360, 716, 185) +
  (card
    ? rimmed(['#ffffff', 0, -3], () =>
        dressed(card, { at: [716, 196], k: 0.98, roll: 5, head: { yaw: -0.2, mouth: 'laugh', brows: 'up' } }),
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
  '1_tutorial_1': [45, 'app/card + app/card > item_icon_10'],
  '1_tutorial_2': [45, 'app/card + app/lock=残す'],
  '2_tutorial_1': [43, 'item_icon_1 + item_icon_4 > app/gacha'],
  '2_tutorial_2': [43, 'app/gacha > item_icon_301 > app/card'],
  '3_tutorial_1': [57, 'app/card + pin_icon_1 + app/music=BGM'],
  '3_tutorial_2': [57, 'app/eye=公開 + app/lock=ひみつ'],
  '4_tutorial_1': [52, 'item_icon_3 + item_icon_301 > app/gift=品物'],
  '5_tutorial_1': [52, 'app/crown > item_icon_9'],
  '6_tutorial_1': [58, 'app/friends=プレイヤー + app/heart=フォロー'],
  '6_tutorial_2': [58, 'app/card > item_icon_8'],
  '7_tutorial_1': [61, 'app/person=キャラクター + app/picture=背景'],
  '7_tutorial_2': [61, 'app/card + app/film=ムービー'],
  '8_tutorial_1': [54, 'app/flag > app/gift'],
  '9_tutorial_1': [49, 'app/film=フィルム + app/hand > app/reel=場面'],
  '9_tutorial_2': [49, 'app/reel=スピン > app/bolt=フィーバー > app/book'],
  '9_tutorial_3': [49, 'app/reel=場面 + app/camera'],
  '10_tutorial_1': [51, 'app/camera > app/picture'],
  '11_tutorial_1': [61, 'piece_icon_4 piece_icon_4 piece_icon_4'],
  '12_tutorial_1': [61, 'app/music=拍 + piece_icon_5 > app/sparkle=スコア'],
  '13_tutorial_1': [61, 'piece_icon_1 + piece_icon_2 + piece_icon_6'],
  '14_tutorial_1': [61, 'piece_icon_3 > app/bolt=ゲージ > app/star=SPスキル'],
  '15_tutorial_1': [61, 'app/flag > app/check'],
  '16_tutorial_1': [47, 'app/crown + app/heart > app/story'],
  '16_tutorial_2': [47, 'item_icon_205 + app/heart=お気に入り'],
  '17_tutorial_1': [60, 'app/calendar > app/flag > app/gift'],
  '18_tutorial_1': [46, 'app/music + app/headphones'],
  '19_tutorial_1': [53, 'app/sparkle=オーラ + app/eye=ビジュアル + app/crown=カリスマ'],
  '20_tutorial_1': [53, 'item_icon_18 + item_icon_19 > app/up'],
  '21_tutorial_1': [53, 'item_icon_32 + item_icon_33 > app/story'],
  '22_tutorial_1': [48, 'skill_icon_3_1 + skill_icon_2_2 + skill_icon_1_1'],
  '22_tutorial_2': [48, 'app/person + app/person > app/up=パワー'],
  '23_tutorial_1': [55, 'item_icon_61 + item_icon_3 > app/star=特訓'],
  '24_tutorial_1': [55, 'app/card + item_icon_17 > app/diamond'],
  '25_tutorial_1': [46, 'app/heart > app/music=ソロ曲'],
  '26_tutorial_1': [46, 'app/music + app/microphone'],
  piece_tutorial_1_1: [60, 'piece_icon_7 > piece_icon_8 > piece_icon_9'],
  piece_tutorial_7_1: [54, 'piece_icon_10 + piece_icon_3'],
  piece_tutorial_7_2: [54, 'piece_icon_12 > piece_icon_11 > piece_icon_10'],
  piece_tutorial_10_1: [45, 'app/hand + piece_icon_13 > app/sparkle=発動'],
  piece_tutorial_11_1: [48, 'app/hand + piece_icon_14 + piece_icon_15'],
  piece_tutorial_14_1: [49, 'piece_icon_17 > piece_icon_16'],
  piece_tutorial_17_1: [56, 'piece_icon_19 > piece_icon_20'],
  piece_tutorial_18_1: [52, 'piece_icon_28_red > piece_icon_28_red_on'],
  piece_tutorial_24_1: [57, 'piece_icon_29_open + piece_icon_30 + piece_icon_31'],
  piece_tutorial_28_1: [45, 'piece_icon_33 > app/heart=回復'],
  piece_tutorial_29_1: [63, 'piece_icon_34 > piece_icon_34_clear'],
  piece_tutorial_201_1: [49, 'piece_icon_201 piece_icon_204 piece_icon_206'],
  piece_tutorial_301_1: [62, 'piece_icon_301 piece_icon_304 piece_icon_306'],
  piece_tutorial_401_1: [63, 'piece_icon_401 piece_icon_404 piece_icon_406'],
  beginner_mission_511_1: [61, 'app/puzzle > app/check=クリア'],
  beginner_mission_512_1: [43, 'app/gacha > app/card'],
  beginner_mission_513_1: [47, 'app/story'],
  beginner_mission_514_1: [53, 'app/puzzle > app/card > app/up'],
  beginner_mission_521_1: [53, 'app/card + item_icon_18 > app/up'],
  beginner_mission_522_1: [49, 'app/film + app/hand'],
  beginner_mission_523_1: [47, 'app/person > app/story'],
  beginner_mission_524_1: [60, 'piece_icon_5 piece_icon_5 piece_icon_5 piece_icon_5 > piece_icon_7'],
  beginner_mission_531_1: [48, 'app/bolt=ゲージ + app/hand > app/star=SPスキル'],
  beginner_mission_532_1: [48, 'item_icon_36 > skill_icon_3_1'],
  beginner_mission_533_1: [58, 'app/friends + app/heart'],
  beginner_mission_534_1: [51, 'app/camera > app/picture'],
  beginner_mission_541_1: [55, 'item_icon_64 + item_icon_3 > app/star=特訓'],
  beginner_mission_542_1: [50, 'app/bolt app/bolt app/bolt > app/gift'],
  beginner_mission_543_1: [51, 'app/reel=場面 + app/camera'],
  beginner_mission_544_1: [56, 'app/heart > app/story'],
  beginner_mission_551_1: [55, 'app/card + item_icon_17 > app/diamond'],
  beginner_mission_552_1: [52, 'item_icon_3 > app/gift=交換'],
  beginner_mission_553_1: [60, 'app/puzzle + app/film > app/crown'],
  beginner_mission_554_1: [61, 'app/repeat > app/chart'],
};
const draw = {};
Object.entries(slides).forEach(([name, [card, words]], i) => {
  draw[name] = slide(card, words, ['#6495ed', '#a553eb', '#ff7ab8', '#33c8a8', '#ffb02e'][card % 5], i);
});

// How events work: points, what stages cost, who helps, what points are for; then news.
const events = { 1: [70, '#3b6ccb'], 2: [72, '#8a4fc0'], 3: [17, '#6a3fb0'], 4: [1, '#d0384a'], 5: [64, '#3a4aa8'], 6: [67, '#c84a8a'] };
for (const [event, [card, color]] of Object.entries(events)) {
  const points = `item_icon_${199 + event * 2}=ポイント`;
  const rules = [
    `app/puzzle > ${points}`,
    `item_icon_${200 + event * 2}=スタミナ > app/puzzle`,
    `app/card + app/up=ボーナス > ${points}`,
    `${points} > app/story + app/gift`,
  ];
  [...rules, 'app/puzzle + app/sparkle=新ステージ', 'app/shop + app/sparkle=新しい品'].forEach((words, i) => {
    draw[`event${event}_rule_${i + 1}`] = slide(card, words, color, i);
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
  copies = 0;
  fs.writeFileSync(path.join(__dirname, '../slides', name + '.svg'), page(draw[name], { shade: '#3a2a7a', size }));
}
