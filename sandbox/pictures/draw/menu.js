// node draw/menu.js: the posters of the menu that have somebody in them, 332 x 270; they ship with the app. Their titles lie over the lower left.
const fs = require('fs');
const path = require('path');
const { page } = require('./outfits.js');
const thing = require('./thing.js');
const {
  arm, box, cut, each, figure, fill, glow, lin, line, oval, put, rays, rimmed, scatter, sleeveOf, spark, uniform, who,
} = require('./kit.js'); // prettier-ignore

const draw = {
  // An arm on the counter and a hand for whoever comes.
  market: () => {
    const anzu = who('anzu');
    const sleeve = sleeveOf(anzu, { c: '#fff6ea', cuff: anzu.theme });
    const awning = each(9, i => {
      const x = 12 + i * 34.3;
      return cut(`M${x} 18H${x + 34.3}V38A17.1 17.1 0 0 1 ${x} 38Z`, i % 2 ? '#fff3e6' : lin(['#ff7aa0', '#f03a70']), { h: 2 });
    });
    const goods = [
      ['item_icon_5', 58, 97, 44],
      ['item_icon_17', 240, 99, 38],
      ['item_icon_9', 276, 96, 42],
      ['item_icon_61', 50, 185, 48],
      ['item_icon_18', 280, 186, 46],
    ];
    return (
      fill(box(0, 0, 332, 270), lin(['#2a1a70', '#8a3c9c'])) +
      fill(box(26, 40, 280, 170), lin(['#5a2470', '#a04a58'])) +
      glow(166, 110, 170, '#ffd890', 0.95) +
      fill(box(36, 118, 74, 6, 2) + box(222, 118, 74, 6, 2), '#7a3a30') +
      goods.map(([name, x, y, size]) => put(thing(name, size), x, y)).join('') +
      rimmed(['#fff6e0', 0, -4], () =>
        figure('anzu', {
          at: [166, 110],
          k: 0.33,
          roll: -5,
          head: { mouth: 'laugh', brows: 'up' },
          wear: ['vest', { c: anzu.theme, kind: 'apron', shirt: '#fff6ea' }],
          left: { to: [-208, 96], elbow: [-196, 270], hand: 'uuuu out', turn: -4, sleeve },
        }),
      ) +
      cut(box(12, 218, 308, 90, 4), lin(['#d8844a', '#8a4030']), { h: 5 }) +
      cut(box(6, 208, 320, 17, 6), lin(['#ffc890', '#e09050']), { h: 4 }) +
      put(arm(anzu, 1, [110, 198], { to: [52, 302], elbow: [206, 292], hand: 'hhhh rest', sleeve })[0], 166, 110, 0.33) +
      awning +
      cut(box(8, 10, 316, 12, 5), '#8a2a60', { h: 2 })
    );
  },
  // The needle has just come down.
  records: () => {
    const rinne = who('rinne');
    return (
      fill(box(0, 0, 332, 270), lin(['#2038a8', '#18a8d8'], 60)) +
      rays(124, 122, 420, 16, '#ffffff', 0.1, 4) +
      cut(oval(112, 126, 106), '#16121f', { h: 8 }) +
      each(6, i => line(oval(112, 126, 98 - i * 10), '#ffffff', 1, 0.14)) +
      fill('M112 126L60 34A106 106 0 0 1 104 20ZM112 126L164 218A106 106 0 0 1 120 232Z', '#ffffff', 0.16) +
      fill(oval(112, 126, 40), lin(['#ffb0e4', '#ff5cc0'])) +
      fill(oval(112, 126, 6), '#16121f') +
      rimmed(['#ffffff', 0, -4], () =>
        figure('rinne', {
          at: [238, 124],
          k: 0.52,
          roll: 8,
          head: { yaw: -0.2, mouth: 'laugh', eyes: 'happy', brows: 'up' },
          wear: uniform(rinne),
          left: { to: [-176, 140], elbow: [-214, 316], hand: 'uccc in', turn: -6, sleeve: sleeveOf(rinne) },
        }),
      ) +
      scatter(9, [20, 14, 300, 90], [[238, 110, 74, 90]], (x, y, i) => fill(spark(x, y, 6 + (i % 3) * 3), '#ffffff', 0.9))
    );
  },
};
for (const [name, paint] of Object.entries(draw)) {
  const svg = page(paint, { shade: '#1a1040', size: [332, 270] });
  fs.writeFileSync(path.join(__dirname, `../../../content/pictures/menu/${name}.svg`), svg);
}
