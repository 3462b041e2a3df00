// Come in, it's nearly ready. The curtain has a pocket for whoever guards the shop.
// prettier-ignore
const { dashed, place, figure, glow, fill, line, cut, put, lin, oval, box, star, spark, mix, each, rimmed, text, cat, lantern, scatter } = require('../kit.js');
exports.title = 'のれんの向こう側';
exports.shade = '#2a0c20';
exports.draw = () => {
  let s = place('cafe-evening', 1000, 560, 1.25, '#ffc07a', 0.45) + glow(905, 470, 620, '#fff0c0', 0.95);
  // The curtain, drawn aside with both hands.
  const cloth1 = (d, c) => cut(d, lin([mix(c, '#ffffff', 0.12), c, mix(c, '#1a0c30', 0.35)]), { h: 16 }),
    indigo = '#34409a';
  s +=
    cloth1('M-20 120L330 120C336 400 300 700 330 900C200 930 90 900 -20 920Z', indigo) +
    cloth1('M322 120L700 120C690 260 660 420 624 590C606 690 520 780 500 890C440 920 380 900 322 906C300 700 336 400 322 120Z', indigo);
  s +=
    cloth1(
      'M1110 120L1490 120C1480 400 1510 700 1490 906C1430 900 1370 920 1310 890C1290 780 1204 690 1186 590C1150 420 1120 260 1110 120Z',
      indigo,
    ) + cloth1('M1484 120L2120 120L2120 920C1900 890 1700 930 1490 900C1510 700 1476 400 1484 120Z', indigo);
  s +=
    [
      [470, 330, '甘'],
      [1336, 330, '味'],
    ]
      .map(([x, y, t]) => text(t, x, y, 190, '#fff2dc'))
      .join('') +
    [
      [150, 430],
      [1700, 430],
    ]
      .map(([x, y]) => line(oval(x, y, 110), '#fff2dc', 12) + fill(star(x, y, 80, 0.8), '#fff2dc') + fill(star(x, y, 42, 0.6), '#f09c65'))
      .join('') +
    line(
      'M520 350C540 430 560 490 584 540M610 210C612 330 606 440 594 540M430 420C480 480 530 520 576 550M580 600C570 700 530 780 470 850M1290 350C1270 430 1250 490 1226 540M1200 210C1198 330 1204 440 1216 540M1380 420C1330 480 1280 520 1234 550M1230 600C1240 700 1280 780 1340 850',
      '#1f2868',
      7,
      0.6,
    );
  s += cut(box(-20, 84, 2140, 44, 20), lin(['#c88a52', '#7a4230']), { h: 10 });
  const sleeve = { c: '#fff6e8', w: [76, 72, 56] };
  s += rimmed(['#fff0c8', 0, -4], () =>
    figure('anzu', {
      at: [905, 452],
      k: 1.44,
      roll: -10,
      lean: 6,
      head: {
        yaw: -0.15,
        mouth: 'open',
        eyes: 'open',
        brows: 'up',
        over:
          cut('M-106 -62C-60 -104 60 -104 108 -58L104 -88C60 -130 -60 -130 -104 -94Z', '#ffffff', { h: 4 }) +
          cut('M96 -84L160 -120L150 -70ZM100 -76L164 -60L130 -30Z', '#ffffff', { h: 3 }) +
          each(7, i => fill(oval(-78 + i * 26, -92 - Math.sin((i / 6) * Math.PI) * 12, 5), '#5a5ad0')),
      },
      wear: ['vest', { kind: 'apron', c: '#f09c65', shirt: '#fff6e8', buttons: '#ffffff' }],
      left: { to: [-222, 132], elbow: [-232, 300], hand: 'grip', turn: 14, flip: 1, size: 1.1, sleeve },
      right: { to: [222, 132], elbow: [232, 300], hand: 'grip', turn: -14, flip: 0, size: 1.1, sleeve },
    }),
  );
  s +=
    put(cat(0, 0, 1.3, '#fff6e8', { eyes: 'open' }), 1680, 800) +
    cut('M1560 700L1800 700L1780 880L1580 880Z', lin(['#f4a870', '#c8683e']), { h: 7 }) +
    dashed('M1576 716L1784 716', '#fff2dc', 5, '14 10') +
    text('看板', 1680, 812, 54, '#fff2dc');
  s += lantern(300, 1010, 70, '#ff8a4a', '開') + lantern(1500, 1010, 70, '#ff8a4a', '店') + glow(905, 1010, 330, '#ffd07a', 0.5, 120);
  s +=
    cut(box(690, 1000, 430, 220, 8), lin(['#c88a52', '#8a5238']), { h: 10 }) +
    fill(box(690, 1000, 430, 12), '#ffe0a8') +
    text('できたて', 905, 1100, 54, '#fff2dc') +
    put(
      cut(box(-190, -16, 380, 30, 10), '#7a2a34', { h: 8 }) +
        each(4, i =>
          cut(
            oval(-132 + i * 88, -46, 36, 32),
            lin([['#ff9ab0', '#ffffff', '#a8dc8a', '#ffd06a'][i], mix(['#ff9ab0', '#ffffff', '#a8dc8a', '#ffd06a'][i], '#7a3a4a', 0.25)]),
            { h: 4 },
          ),
        ) +
        line('M-60 -96C-72 -116 -46 -128 -58 -150M40 -96C28 -116 54 -128 42 -150', '#ffffff', 6, 0.6),
      905,
      980,
      1,
    );
  return s + scatter(14, [620, 200, 560, 460], [[905, 450, 230, 250]], (x, y, i) => fill(spark(x, y, 11 + (i % 3) * 5), '#fff6d8', 0.95));
};
