// The app's screens in small, 560 x 315, for the slides that explain them: `screens.NAME()`, with a ring on what to touch.
const {
  again,
  box,
  clip,
  cut,
  def,
  each,
  f,
  fill,
  glow,
  head,
  lin,
  line,
  mix,
  oval,
  printed,
  put,
  spark,
  star,
  names,
  who,
} = require('./kit.js');

const [W, H] = [560, 315];
const say = (words, x, y, size, color = '#ffffff', anchor = 'middle') =>
  `<text x="${f(x)}" y="${f(y)}" font-family="Noto Sans CJK JP" font-weight="900" font-size="${size}" fill="${color}" text-anchor="${anchor}">${words}</text>`;
const panel = (x, y, w, h, r = 12) => fill(box(x, y, w, h, r), '#17123a', 0.78) + line(box(x, y, w, h, r), '#7d6cf0', 1.5, 0.7);
const bar = (x, y, w, part, color = '#33ffcc') => fill(box(x, y, w, 9, 4), '#0d0a26') + fill(box(x, y, w * part, 9, 4), color);
const button = (words, x, y, w, h, main) =>
  cut(box(x - w / 2, y - h / 2, w, h, h / 2), lin(main ? ['#1fa2ff', '#8a7bff', '#ff5cf0'] : ['#54489f', '#332b78'], main ? 0 : 90), {
    h: 3,
  }) + say(words, x, y + h * 0.19, h * 0.5);
/// Somebody of the cast, from far away: about (0, 0), 60 high.
const face = (id, x, y, k = 1) => {
  const name = names[id - 1];
  const draw = () => {
    const { behind, face: skin, front } = head(who(name), { mouth: id % 2 ? 'laugh' : 'smile' });
    const { theme, skinShade } = who(name);
    return (
      `<g transform="scale(.3)">${behind}` +
      fill('M-150 240C-150 150 -60 136 0 136C60 136 150 150 150 240Z', theme) +
      fill('M-42 136L0 216L42 136Z', '#ffffff') +
      fill('M-26 60H26V140L0 168L-26 140Z', skinShade) +
      `${skin}${front}</g>`
    );
  };
  return again(
    `face${id}`,
    () => printed(([r, g, b]) => `#${((1 << 24) | (r << 16) | (g << 8) | b).toString(16).slice(1)}`, draw),
    x,
    y,
    k,
  );
};
const card = (id, x, y, w, h) => {
  const { theme } = who(names[id - 1]);
  const frame = box(x - w / 2, y - h / 2, w, h, 8);
  return (
    cut(frame, lin([mix(theme, '#ffffff', 0.72), mix(theme, '#ffffff', 0.2)]), {
      h: 3,
      inside: face(id, x, y + h * 0.08, (w / 74) * 1.05),
    }) + line(frame, '#fff3c4', 2)
  );
};
const ring = (x, y, a, b = a) =>
  line(oval(x, y, a, b), '#2a1040', 9, 0.4) + line(oval(x, y, a, b), '#ffe14d', 6) + line(oval(x, y, a + 8, b + 8), '#ffe14d', 2, 0.6);
const shown = (title, content, [x, y, a, b]) =>
  clip(
    box(0, 0, W, H, 18),
    fill(box(0, 0, W, H), lin(['#241a63', '#4a2f9e', '#8a4bb8'], 70)) +
      glow(420, 60, 260, '#ff8bf4', 0.35) +
      glow(90, 290, 240, '#229fff', 0.35) +
      fill(box(12, 10, 40, 30, 9), '#332b78') +
      line('M35 18L27 25L35 32', '#ffffff', 4) +
      say(title, 64, 33, 23, '#ffffff', 'start') +
      content,
  ) + ring(x, y, a, b);
const rows = (count, draw) => each(count, i => panel(24, 54 + i * 62, 512, 54) + draw(81 + i * 62, i));

/// `thing` draws an item or a piece by its name, as wide as it is told.
module.exports = thing => {
  /// Drawn once in a picture, since what is drawn elsewhere brings its own colours along; then only referred to.
  const item = (name, x, y, size) => {
    let isFirst = false;
    const id = def(`item ${name}`, () => {
      isFirst = true;
      return '';
    });
    return put(isFirst ? `<g id="${id}">${thing(name, 100)}</g>` : `<use href="#${id}"/>`, x, y, size / 100);
  };
  const play = (ringed, pieces = [1, 2, 3, 4, 5, 6]) =>
    shown(
      'パズル',
      panel(20, 52, 170, 248) +
        clip(box(20, 52, 170, 154), face(13, 105, 142, 1.15)) +
        say('27,667', 105, 240, 30) +
        bar(38, 256, 134, 0.7) +
        fill(box(206, 14, 340, 290, 16), '#120e33') +
        each(42, i => {
          const [x, y] = [234 + (i % 7) * 47.5, 38 + Math.floor(i / 7) * 48];
          const inRow = i > 22 && i < 26;
          return (
            fill(box(x - 21, y - 21, 42, 42, 8), '#ffffff', 0.05) +
            item(`piece_icon_${inRow ? pieces[3] : pieces[(i * 5 + Math.floor(i / 7) * 3) % pieces.length]}`, x, y, 42)
          );
        }),
      ringed,
    );
  return {
    cards: () =>
      shown(
        'カード',
        each(10, i => card([3, 1, 13, 20, 11, 5, 18, 4, 7, 19][i], 70 + (i % 5) * 105, 112 + Math.floor(i / 5) * 122, 92, 108)),
        [175, 112, 58, 66],
      ),
    draws: () =>
      shown(
        'ガチャ',
        each(3, i =>
          cut(box(16, 62 + i * 78, 128, 66, 10), ['#4a6af0', '#ff7ab8', '#33c8a8'][i], {
            h: 3,
            inside: face([13, 1, 18][i], 112, 98 + i * 78, 0.9),
          }),
        ) +
          glow(320, 140, 190, '#fff0c8', 0.8) +
          face(20, 400, 150, 1.75) +
          face(13, 284, 152, 1.95) +
          fill(
            box(150, 216, 410, 100),
            lin([
              ['#17123a', 0],
              ['#17123a', 0.9, 0.5],
              ['#17123a', 1],
            ]),
          ) +
          button('1回引く', 250, 272, 130, 46) +
          button('10回引く', 438, 268, 190, 58, true),
        [438, 268, 112, 42],
      ),
    profile: () =>
      shown(
        'プロフィール',
        card(15, 118, 176, 184, 234) +
          panel(226, 58, 312, 112) +
          say('ランク 24', 246, 96, 25, '#ffffff', 'start') +
          bar(246, 112, 270, 0.6) +
          each(4, i => item('pin_icon_' + (i + 1), 268 + i * 76, 220, 62)) +
          button('変更', 478, 282, 100, 36),
        [382, 220, 160, 42],
      ),
    shop: () =>
      shown(
        '交換所',
        each(8, i => {
          const [x, y] = [84 + (i % 4) * 131, 110 + Math.floor(i / 4) * 126];
          return (
            panel(x - 58, y - 56, 116, 114) +
            item(
              ['item_icon_4', 'item_icon_17', 'item_icon_5', 'item_icon_61', 'item_icon_18', 'item_icon_10', 'item_icon_9', 'item_icon_36'][
                i
              ],
              x,
              y - 14,
              68,
            ) +
            button('交換', x, y + 38, 86, 28, i === 1)
          );
        }),
        [215, 148, 56, 26],
      ),
    event: (first = 13, second = 20) =>
      shown(
        'イベント',
        glow(150, 150, 190, '#fff0c8', 0.7) +
          face(second, 218, 162, 1.5) +
          face(first, 108, 156, 1.75) +
          fill(
            box(0, 226, 300, 90),
            lin([
              ['#17123a', 0],
              ['#17123a', 0.9],
            ]),
          ) +
          panel(308, 54, 236, 162) +
          each(
            3,
            i =>
              fill(star(338, 84 + i * 51, 15), ['#8ae0ff', '#ffc83c', '#ff8bf4'][i]) +
              bar(366, 80 + i * 51, 154, [0.8, 0.5, 0.3][i], '#c8b8ff'),
          ) +
          button('イベントパズル', 426, 260, 236, 60, true),
        [426, 260, 130, 44],
      ),
    friends: () =>
      shown(
        'フレンド',
        rows(
          4,
          (y, i) =>
            face([17, 8, 15, 2][i], 58, y - 1, 0.7) +
            say(['ユイ', 'そらまめ', 'リク', 'もも'][i], 96, y + 8, 23, '#ffffff', 'start') +
            button('フォロー', 462, y, 120, 38, i === 1),
        ),
        [462, 143, 76, 30],
      ),
    home: () =>
      shown(
        'ホーム',
        glow(280, 150, 220, '#fff0c8', 0.7) +
          face(19, 280, 150, 2) +
          panel(430, 56, 114, 66) +
          say('着せかえ', 487, 97, 23) +
          each(5, i => button(['カード', 'ガチャ', 'スピン', '物語', 'パズル'][i], 62 + i * 109, 284, 98, 40, i === 4)),
        [487, 89, 70, 44],
      ),
    missions: () =>
      shown(
        'ミッション',
        rows(
          4,
          (y, i) =>
            item(['item_icon_1', 'item_icon_3', 'item_icon_4', 'item_icon_18'][i], 56, y, 42) +
            bar(96, y - 4, 250, [1, 0.7, 0.4, 0.2][i]) +
            button(i ? '挑戦' : '受け取る', 450, y, 140, 40, !i),
        ),
        [450, 81, 86, 32],
      ),
    reel: () =>
      shown(
        'スピン',
        fill(box(0, 62, W, 166), '#0d0a26') +
          each(16, i => fill(box(8 + i * 36, 70, 20, 13, 4) + box(8 + i * 36, 207, 20, 13, 4), '#d9c4ff')) +
          each(4, i => {
            const frame = box(-36 + i * 162, 92, 150, 106, 8);
            return cut(frame, lin([['#ffb86a', '#6ae0d8', '#ff8ac8', '#8aa0ff'][i], '#fff3dc']), {
              h: 0,
              inside: face([6, 7, 4, 18][i], 6 + i * 162, 150, 1) + face([2, 16, 14, 9][i], 74 + i * 162, 154, 1),
            });
          }) +
          button('TAP!', 280, 268, 190, 58, true),
        [280, 268, 112, 42],
      ),
    album: () =>
      shown(
        'アルバム',
        each(6, i =>
          put(
            cut(box(-76, -54, 152, 108, 4), '#fffdf8', { h: 4 }) +
              fill(box(-68, -46, 136, 78), ['#8ae0ff', '#ffb8d8', '#ffe08a', '#b8f0c8', '#c8b8ff', '#ffc8a0'][i]) +
              face([6, 4, 7, 14, 9, 16][i], -28, -4, 0.95) +
              face([2, 16, 18, 3, 13, 1][i], 30, -2, 0.95),
            98 + (i % 3) * 182,
            112 + Math.floor(i / 3) * 128,
            1,
            [-4, 3, -2, 3, -3, 4][i],
          ),
        ),
        [280, 112, 92, 70],
      ),
    puzzle: () => play([376, 182, 80, 30]),
    gauge: () => play([105, 260, 84, 22]),
    story: () =>
      shown(
        'ストーリー',
        each(3, i => {
          const [x, ids] = [
            100 + i * 180,
            [
              [1, 2],
              [17, 5],
              [13, 20],
            ][i],
          ];
          return (
            cut(box(x - 80, 58, 160, 236, 14), lin([['#ff9a8a', '#a08aff', '#6ab8ff'][i], '#2a1a63']), {
              h: 4,
              inside: face(ids[1], x + 32, 128, 1) + face(ids[0], x - 26, 132, 1.12) + fill(box(x - 80, 176, 160, 118), '#17123a', 0.88),
            }) +
            say(`第${i + 1}章`, x, 222, 27) +
            button('読む', x, 266, 112, 36, i === 0)
          );
        }),
        [100, 266, 72, 30],
      ),
    music: () =>
      shown(
        'ジュークボックス',
        fill(oval(140, 176, 112), '#120e22') +
          each(4, i => line(oval(140, 176, 98 - i * 15), '#ffffff', 1.5, 0.2)) +
          fill(oval(140, 176, 40), '#ff7ad0') +
          fill(oval(140, 176, 8), '#120e22') +
          each(
            4,
            i =>
              panel(276, 58 + i * 60, 264, 52) +
              say(['ヨアケ', 'ネオン', 'シグナル', 'リール'][i], 336, 92 + i * 60, 23, '#ffffff', 'start') +
              fill(`M296 ${72 + i * 60}L318 ${84 + i * 60}L296 ${96 + i * 60}Z`, i ? '#8a80c8' : '#33ffcc'),
          ),
        [306, 84, 28, 28],
      ),
    team: () =>
      shown(
        'チーム編成',
        each(5, i => card([13, 1, 3, 20, 19][i], 66 + i * 107, 134, 98, 148)) +
          say('総合力 8,275', 150, 268, 27) +
          button('決定', 438, 260, 180, 54, true),
        [173, 134, 62, 84],
      ),
    growth: () =>
      shown(
        'カード強化',
        card(13, 130, 176, 206, 236) +
          each(
            3,
            i =>
              panel(254, 58 + i * 56, 286, 48) +
              fill(spark(280, 82 + i * 56, 16), ['#ffc83c', '#ff8bf4', '#8ae0ff'][i]) +
              bar(308, 78 + i * 56, 150, [0.8, 0.6, 0.5][i]) +
              fill(`M482 ${90 + i * 56}L498 ${70 + i * 56}L514 ${90 + i * 56}Z`, '#33ffcc'),
          ) +
          button('強化する', 396, 262, 220, 56, true),
        [396, 262, 126, 42],
      ),
  };
};
