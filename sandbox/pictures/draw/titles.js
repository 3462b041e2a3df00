// node draw/titles.js: the titles of gachas, campaigns, birthdays and login bonuses, on a transparent ground of 800 x 400. Those of events,
// which have a shape of their own, are in logos/.
const fs = require('fs');
const path = require('path');
const { fill, logo, mix, names, page, ribbon, spark, type, who } = require('./kit.js');

const looks = {
  ice: { font: 'dela', colors: ['#e8f8ff', ['#8ac8ff', 1, 0.45], '#3a5ae0'], dark: '#2a2478', band: ['#ffc46a', '#4a1c5a'] },
  gold: { font: 'dela', colors: ['#fff6c8', ['#ffc83c', 1, 0.5], '#f07a2c'], dark: '#7a1430', band: ['#ff5a7a', '#ffffff'] },
  candy: { font: 'pop', colors: ['#ffffff', ['#ffc4f0', 1, 0.5], '#ff5cb8'], dark: '#6a1c8a', band: ['#33d6c8', '#ffffff'] },
  fresh: { font: 'pop', colors: ['#ffffff', ['#d0fff0', 1, 0.5], '#33c8a8'], dark: '#14506a', band: ['#ffc83c', '#5a3a14'] },
  night: { font: 'kaisei', colors: ['#ffffff', ['#d5c8ff', 1, 0.5], '#8a6cff'], dark: '#241058', band: ['#ffd65c', '#4a1c5a'] },
  summer: { font: 'pen', colors: ['#fffbe0', ['#ffb43c', 1, 0.5], '#e8403c'], dark: '#3a1466', band: ['#3a9af0', '#ffffff'] },
};

/// Up to three lines, each as wide as the place allows, and a band below.
const title = (lines, band, look) => () => {
  const sizes = lines.map(line => Math.min(lines.length > 2 ? 104 : 138, 700 / [...line].length));
  const height = sizes.reduce((sum, size) => sum + size * 1.08, band ? 62 : 0);
  let y = (400 - height) / 2;
  const words = lines.map((line, i) => {
    y += sizes[i] * 1.08;
    const sway = (j, count) => ({ a: (j - (count - 1) / 2) * (12 / count), y: Math.abs(j - (count - 1) / 2) * 3 });
    return logo(type(look.font, line, 400, y - sizes[i] * 0.16, sizes[i], { by: sway }), look.colors, { w: 9, dark: look.dark });
  });
  return (
    words.join('') +
    (band ? ribbon(400, y + 34, 70 + [...band].length * 27, band, ...look.band, { size: 27, a: -2 }) : '') +
    fill(spark(70, 90, 24), '#ffffff') +
    fill(spark(734, 130, 18), '#ffffff')
  );
};

const titles = {
  gacha1_logo: [['はじめての', '3連ガチャ'], '最初の3枚はプレゼント', looks.candy],
  gacha2_logo: [['冬の招待状', 'ガチャ'], 'ハルトとカナタの新カード', looks.ice],
  gacha3_logo: [['冬の', 'ステップアップ', 'ガチャ'], '4回目はSSR確定', looks.ice],
  gacha4_logo: [['夜空の遊園地', 'ガチャ'], 'あのカードがふたたび', looks.night],
  gacha5_logo: [['チケットガチャ'], 'ためたチケットで', looks.gold],
  gacha6_logo: [['毎日無料', 'ガチャ'], '1日1回どうぞ', looks.fresh],
  gacha7_logo: [['スタンダード', 'ガチャ'], '全員が登場', looks.gold],
  gacha8_logo: [['夏の縁日', 'ガチャ'], '夜はまだ終わらない', looks.summer],
  camp1_logo: [['ようこそ', 'キャンペーン'], '夜の街へ', looks.candy],
  camp2_logo: [['冬の上映会', 'キャンペーン'], '年末年始はいつもより多め', looks.ice],
  camp3_logo: [['毎日ひとくち', 'キャンペーン'], '', looks.fresh],
  camp4_logo: [['三周年記念', 'キャンペーン'], '三年分のありがとう', looks.gold],
  login_bonus_logo_1: [['冬の上映会', 'ログインボーナス'], '', looks.ice],
  login_bonus_logo_2: [['雪あかりの', 'ログインボーナス'], '', looks.night],
  login_bonus_logo_3: [['毎日ひとくち', 'ログインボーナス'], '', looks.fresh],
  login_bonus_logo_4: [['お正月', 'ログインボーナス'], '', looks.gold],
};
const read =
  'アカネ ミドリ コハク モモカ シオン カエデ ソラ ミナト ヒカリ ツカサ アオイ スミレ ハルト イツキ サクラ アンズ ユカリ ワカバ リンネ カナタ フジ';
read.split(' ').forEach((name, i) => {
  const { theme } = who(names[i]);
  const look = {
    font: 'pop',
    colors: ['#ffffff', [mix(theme, '#ffffff', 0.6), 1, 0.5], theme],
    dark: mix(theme, '#1b0c38', 0.68),
    band: ['#ffd65c', '#5a2a14'],
  };
  titles[`birthday_logo_${i + 1}`] = [[`${name}の`, '誕生日'], 'おめでとう！', look];
  titles[`birthday_bonus_logo_${i + 1}`] = [[`${name}の`, '誕生日ボーナス'], '', look];
  titles[`camp${101 + i}_logo`] = titles[`birthday_logo_${i + 1}`];
});

for (const [name, [lines, band, look]] of Object.entries(titles)) {
  const svg = page(title(lines, band, look), { shade: look.dark, size: [800, 400] });
  fs.writeFileSync(path.join(__dirname, '../logos', name + '.svg'), svg);
}
