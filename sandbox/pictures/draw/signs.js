// node draw/signs.js [name ...]: plain banners (900 x 360), the exchange's shelves (480 x 192) and a gacha's steps. Things are named by their
// drawings: "item_icon_4", "piece_icon_1"; "+" and ">" stand between them, and app/NAME is one of the app's own icons.
const fs = require('fs');
const path = require('path');
const { dressed, page } = require('./outfits.js');
const { beams, box, cut, fill, glow, lin, logo, mix, put, rimmed, scatter, spark, type, who } = require('./kit.js');
const thing = require('./thing.js');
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

const ground = (color, width, height) =>
  `<rect width="${width}" height="${height}" fill="${lin([mix(color, '#ffffff', 0.55), mix(color, '#3a2a8a', 0.25)], 30)}"/>` +
  beams(width * 0.62, height * 0.5, height * 0.5, '#ffffff', { n: 26, l: width * 0.6, w: height * 0.045, o: 0.3 }).replace(
    '<',
    '<g opacity=".35"><',
  ) +
  '</g>';

/// A strong colour with light behind whatever stands at (x, y), so that white letters can be read on it.
const lively = (color, width, height, x, y) =>
  `<rect width="${width}" height="${height}" fill="${lin([mix(color, '#ffffff', 0.18), mix(color, '#2a0f6a', 0.45)], 30)}"/>` +
  `<g opacity=".22">${beams(x, y, height / 3, '#ffffff', { n: 21, l: width, w: height * 0.095, o: 1 })}</g>` +
  glow(x, y, height * 0.7, mix(color, '#ffffff', 0.72), 0.9);

const banner = (card, lines, words, color, head) => () =>
  lively(color, 900, 360, 716, 185) +
  (card
    ? rimmed(['#ffffff', 0, -3], () =>
        dressed(card, { at: [716, 212], k: 0.88, roll: 5, head: { yaw: -0.2, mouth: 'laugh', brows: 'up', ...head } }),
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

const draw = {};
const banners = {
  notice_banner_care: [50, ['メンテナンス'], 'app/moon > app/settings > app/sun', '#3f7be8', { mouth: 'smile' }],
  notice_banner_sorry: [59, ['不具合の', 'お知らせ'], 'app/warning', '#8a6cc8', { mouth: 'soft', brows: 'worry' }],
  notice_banner_shop: [52, ['交換所に', '新しい品'], 'app/shop', '#e8803a'],
  notice_banner_thanks: [43, ['今年も', 'ありがとう'], 'app/heart', '#d0385a'],
  notice_banner_welcome: [45, ['ようこそ', '夜の街へ'], 'app/star', '#e8a020'],
  notice_banner_phone: [56, ['機種を', '変える前に'], 'app/swap', '#2f9a5a'],
  notice_banner_new: [46, ['新しい', 'お楽しみ'], 'app/sparkle', '#e0408a'],
  notice_banner_help: [59, ['困った', 'ときは'], 'app/help', '#7043bb', { mouth: 'smile' }],
  exchangebanner_302_3: [71, ['冬のポイント', '交換所'], 'item_icon_302 > app/card', '#3b6ccb'],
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
for (const [name, sign] of Object.entries(banners)) draw[name] = banner(...sign);

const shelves = {
  101: ['SSRセレクト', 'item_icon_311', '#c8782a'],
  102: ['SRセレクト', 'item_icon_313', '#7a6cc8'],
  201: ['いつもの品', 'item_icon_1', '#d05ac8'],
  301: ['ガチャポイント', 'item_icon_301', '#a03ab0'],
  302: ['冬のポイント', 'item_icon_302', '#3b6ccb'],
  303: ['復刻ポイント', 'item_icon_303', '#6a3fb0'],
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
  const size = name.startsWith('exchange_') ? [480, 192] : name.includes('banner') ? [900, 360] : [960, 500];
  thing.start();
  fs.writeFileSync(path.join(__dirname, '../slides', name + '.svg'), page(draw[name], { shade: '#3a2a7a', size }));
}
