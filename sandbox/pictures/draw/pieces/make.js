// node draw/pieces/make.js: the pieces of the puzzle, its blocks and the frame around the board.
const fs = require('fs'),
  L = require('./lib.js'),
  C = require('./colors.js'),
  { T } = require('./things.js'),
  B = require('./blocks.js');
const put = (file, name, art, w = 1, h = 1) => fs.writeFileSync(`${__dirname}/../../pieces/${file}.svg`, L.svg(art, w, h));
const jp = {
  red: '赤・サン',
  pink: '桃・ハート',
  lightblue: '水色・しずく',
  blue: '青・ムーン',
  yellow: '黄・スター',
  green: '緑・ジュエル',
};
const sw = (c, o) => L.sweet(c.shape, c, o);
for (const c of C) put(`piece_icon_${c.n}`, jp[c.name], sw(c));
for (const c of C) put(`piece_icon_${c.n}_dark`, jp[c.name] + '（暗）', sw(c, { dark: 1 }));
const lit = c => ({ ...c, hi: '#ffffff', base: L.mix(c.base, '#ffffff', 0.3), deep: L.mix(c.deep, c.hi, 0.4) });
for (const c of C) put(`piece_blink_${c.n}`, 'またたき', sw(lit(c)) + L.twinkle(30, -32, 2.1) + L.twinkle(-34, 26, 1.2));
for (const [add, t, art] of [
  [100, 'コイン', () => L.at(32, 32, 1, T.coin())],
  [200, 'しびれ', T.shock],
  [300, 'いねむり', T.sleep],
  [400, 'もやもや', T.cloud],
])
  for (const c of C)
    put(
      `piece_icon_${add + c.n}`,
      t,
      sw(
        add == 300
          ? { ...c, hi: L.mix(c.hi, '#14142B', 0.22), base: L.mix(c.base, '#14142B', 0.2), deep: L.mix(c.deep, '#14142B', 0.2) }
          : c,
      ) + art(),
    );
put('over_coin', 'コイン', T.coin(20));
put('over_shock', 'しびれ', T.shock());
put('over_sleep', 'いねむり', T.sleep());
put('over_moyamoya', 'もやもや', T.cloud());
['クラップ R', 'クラップ SR', 'クラップ SSR'].forEach((t, i) => put(`piece_icon_${7 + i}`, t, T.clap(i + 1)));
['ガラス', '厚いガラス', 'とても厚いガラス'].forEach((t, i) => put(`piece_icon_${10 + i}`, t, T.glass(i + 1)));
put('piece_icon_13', 'ボム', T.bomb());
put('piece_icon_14', '縦アロー', T.arrow(1));
put('piece_icon_15', '横アロー', T.arrow(0));
put('piece_icon_16', 'ついたスイッチ', T.lamp('on'));
put('piece_icon_17', '消えたスイッチ', T.lamp('off'));
put('piece_icon_18', '眠ったスイッチ', T.lamp('asleep'));
put('piece_icon_19', 'しげみ', T.bush());
put('piece_icon_20', 'かくれんぼの子犬', T.puppy());
for (const c of C) {
  put(`piece_icon_28_${c.name}`, 'カウンター', T.counter(c, sw(c), 0), 2, 2);
  put(`piece_icon_28_${c.name}_on`, 'カウンター（点灯）', T.counter(c, sw(c), 1), 2, 2);
}
put('piece_icon_29_close', '試着室', T.booth(0), 1, 2);
put('piece_icon_29_open', '試着室（開）', T.booth(1), 1, 2);
put('piece_icon_30', '帽子', T.hat());
put('piece_icon_31', '上着', T.coat());
put('piece_icon_32', '靴', T.shoes());
put('piece_icon_33', 'ドーナツ', T.donut());
put('piece_icon_34', 'もやもや大王', T.boss(''), 2, 2);
put('piece_icon_34_hard', 'もやもや大王（怒）', T.boss('hard'), 2, 2);
put('piece_icon_34_clear', 'もやもや大王（晴れ）', T.boss('clear'), 2, 2);
// Waiting blocks: signs, and 13 shapes that are shown at 1.15 and tinted
for (const c of C) put(`block_sign_${c.n}`, jp[c.name], B.shine + B.sign(c));
const wide = b => `<g transform="scale(${1 / 1.15})">${b}</g>`;
B.SHAPES.forEach((n, i) => {
  put(`block_base_${i}`, `ブロック ${i}`, wide(B.fill(n)));
  put(`block_edge_${i}`, `ふち ${i}`, wide(B.outline(n)));
});
for (const c of C) {
  const k = L.id();
  put(
    `block_glow_${c.n}`,
    '光',
    `<defs><filter id="${k}" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="9"/></filter></defs><rect x="-44" y="-44" width="88" height="88" rx="20" fill="${L.mix(c.base, '#ffffff', 0.35)}" filter="url(#${k})"/>`,
  );
}
// The board's frame: white lines, coloured by the frame's gradient
const D = 0.324 * 128,
  line = d => `<path d="${d}" fill="none" stroke="#fff" stroke-width="8"/>`,
  e = 64.5,
  r = 22;
put('unusableMaze', '使えないマス', '');
put('maze_1', '枠 1 辺', line(`M${-e} 0H${e}`));
put('maze_2', '枠 2 外の角', line(`M-23 0H-22Q0 0 0 22V23`));
put('maze_3', '枠 3 内の角', line(`M${-D} ${-e}V${D - r}Q${-D} ${D} ${-D + r} ${D}H${e}`));
put('maze_4', '枠 4 三方', line(`M${-D} ${-e}V${D - r}Q${-D} ${D} ${-D + r} ${D}H${D - r}Q${D} ${D} ${D} ${D - r}V${-e}`));
put(
  'maze_5',
  '枠 5 四方',
  line(
    `M${-D + r} ${-D}H${D - r}Q${D} ${-D} ${D} ${-D + r}V${D - r}Q${D} ${D} ${D - r} ${D}H${-D + r}Q${-D} ${D} ${-D} ${D - r}V${-D + r}Q${-D} ${-D} ${-D + r} ${-D}Z`,
  ),
);
