// What stands on the stages, and what is held there; called by stages.js.
//
// A figure is a drawing in parts that hang on bones. `bones` has [parent, x, y] for each name, `parts` the bone, the drawing's place
// [x, y, width, height] and the drawing of each, from back to front; several drawings take turns. `motions` say how bones move, as in
// tools/cast: "Wheel.angle 0: 0; 12: -360 Linear".
const lib = require('./lib.js');
const { r, rs, f, mix, rad, each, star, spark, box, oval, lin, fill, line, cut, put, glow } = lib;
const { app, top, write, Bright, twinkle, bulb, shade, turned } = require('./stages.js');
const path = require('path');

const figures = path.join(top, 'figures');
const props = path.join(top, 'props');

function figure(name, { bones = {}, parts, motions }) {
  const names = Object.keys(parts);
  const areas = names.map(n => parts[n][1]);
  const x = Math.min(...areas.map(a => a[0])),
    y = Math.min(...areas.map(a => a[1])),
    w = Math.max(...areas.map(a => a[0] + a[2])) - x,
    h = Math.max(...areas.map(a => a[1] + a[3])) - y;
  const told =
    Object.entries({ root: ['', 0, 0], ...bones })
      .map(([n, [parent, u, v]]) => `bone ${n} ${parent || '-'} ${f(u)} ${f(v)}\n`)
      .join('') +
    Object.entries(motions)
      .map(([n, [length, tracks]]) => `motion ${n} ${length}\n${tracks.trim().replace(/^ +/gm, '')}\n`)
      .join('');
  const svg = lib.page(
    () =>
      names
        .map(n => {
          const [bone, area, drawing] = parts[n];
          const all = typeof drawing === 'function' ? { [n]: drawing } : drawing;
          return Object.entries(all)
            .map(
              ([picture, draw], i) =>
                `<g id="${picture}" data-slot="${n}" data-bone="${bone}" data-area="${area.join(' ')}"${i ? ' display="none"' : ''}>${draw()}</g>`,
            )
            .join('');
        })
        .join('\n'),
    { size: [w, h] },
  );
  write(
    figures,
    name,
    svg.replace(`viewBox="0 0 ${w} ${h}">`, `viewBox="${x} ${y} ${w} ${h}">\n<metadata>\n${told}</metadata>\n`),
  );
}
const both = (name, o, back, front) => {
  figure(name + '_back', { ...o, parts: back });
  figure(name + '_front', { ...o, parts: front });
};

const heart = (x, y, s, c) => put(fill('M0 12C-17 1-11-13 0-6 11-13 17 1 0 12Z', c), x, y, s);
const club = (x, y, s, c) => put(fill(oval(0, -8, 7) + oval(-8, 3, 7) + oval(8, 3, 7) + 'M-2 0L-5 14H5L2 0Z', c), x, y, s);
const diamond = (x, y, s, c) => put(fill('M0-14L10 0 0 14-10 0Z', c), x, y, s);
const seven = (x, y, s, c) => put(fill('M-16-25H17V-15L3 26H-11L3-12H-16Z', c), x, y, s);
const card = (x, y, a, s, i = 0) =>
  put(
    cut(box(-23, -34, 46, 68, 6), '#ffffff', { h: 3 }) + (i % 3 === 1 ? diamond(0, 0, 1, '#FF4E6A') : i % 3 === 2 ? club(0, 0, 1, '#2b2348') : heart(0, 0, 1.1, '#FF4E6A')),
    x,
    y,
    s,
    a,
  );
const bear = (x, y, s, c = '#e0a06a', o = {}) => {
  const d = mix(c, '#5a2a2a', 0.3),
    l = mix(c, '#fff6e0', 0.6);
  const eye = q => fill(oval(q, -174, 8.5), '#3a1c2c') + fill(oval(q + 3, -177, 3), '#ffffff');
  return put(
    (o.front
      ? ''
      : fill(oval(-46, -16, 34, 28), d) +
        fill(oval(46, -16, 34, 28), d) +
        cut('M-62-80C-70-20-40 0 0 0S70-20 62-80 30-140 0-140-54-120-62-80Z', c, { h: 5 }) +
        fill(oval(0, -54, 36, 42), l) +
        (o.open ? '' : turned(fill(oval(-66, -84, 20, 36), d), 24, -66, -84) + turned(fill(oval(66, -84, 20, 36), d), -24, 66, -84)) +
        [-46, 46].map(q => fill(oval(q, -220, 26), d) + fill(oval(q, -220, 13), l)).join('') +
        fill('M-72-168C-72-214-40-232 0-232S72-214 72-168 40-112 0-112-72-122-72-168Z', c) +
        fill(oval(0, -146, 32, 25), l) +
        fill(oval(0, -158, 12, 8), '#3a1c2c') +
        line('M-11-144Q0-134 11-144', '#3a1c2c', 5) +
        eye(-32) +
        eye(32) +
        fill('M-26-108L0-98 26-108V-84L0-94-26-84Z', o.tie || '#ff4f86')),
    x,
    y,
    s,
  );
};

// ---- The games hall
figure('bg001_slot', {
  bones: { Lever: ['root', 74, -150] },
  parts: {
    box: [
      'root',
      [-110, -330, 220, 350],
      () =>
        shade(0, 4, 96) +
        cut('M-80-250Q0-316 80-250V0H-80Z', lin(['#6fd8ff', '#3a7be0']), { h: 8 }) +
        fill('M-66-242Q0-300 66-242V-12H-66Z', lin(['#3b6ae0', '#2a3fae'])) +
        fill(box(-58, -196, 116, 66, 10), '#14142b') +
        [-36, 0, 36].map((q, i) => fill(box(q - 16, -190, 32, 54, 5), '#ffffff') + [heart(q, -163, 1, '#FF4E6A'), seven(q, -163, 0.6, '#e8264a'), club(q, -163, 0.9, '#3aa860')][i]).join('') +
        fill(box(-46, -104, 92, 26, 8), '#14142b') +
        fill(box(-38, -98, 76, 8, 4), '#ffd76a') +
        fill(star(0, -46, 22), '#ffe38a'),
    ],
    lever: ['Lever', [66, -246, 50, 106], () => line('M76-150H92V-214', '#d5d5ff', 11) + fill(oval(92, -224, 16), '#FF6991') + fill(oval(87, -229, 5), '#ffffff', 0.7)],
    lamps: ['root', [-100, -330, 200, 100], { lampsA: () => each(6, i => bulb(-62 + i * 25, -252 - Math.sin((i / 5) * Math.PI) * 36, 5, 0)), lampsB: () => each(6, i => bulb(-62 + i * 25, -252 - Math.sin((i / 5) * Math.PI) * 36, 5, 1)) }],
  },
  motions: { Loop: [2, 'Lever.scaleY 0: 1; 1.2: 1; 1.35: 0.3; 1.6: 1 OutBack; 2: 1\nlamps = 0 lampsA; 0.5 lampsB; 1 lampsA; 1.5 lampsB'] },
});

figure('bg001_cardstower', {
  bones: { Tower: ['root', 0, -112] },
  parts: {
    table: [
      'root',
      [-150, -150, 300, 170],
      () => shade(0, 4, 120) + cut('M-14-100H14L26 0H-26Z', '#8a4a2c', { h: 6 }) + cut(box(-136, -124, 272, 26, 13), lin(['#3fb87a', '#2a7a54']), { h: 7 }) + fill(box(-136, -106, 272, 8, 4), '#ffcf6a'),
    ],
    tower: [
      'Tower',
      [-130, -420, 260, 312],
      () =>
        each(4, q =>
          each(4 - q, i => {
            const x = (i - (3 - q) / 2) * 54,
              y = -154 - q * 68;
            return card(x - 13, y, 17, 0.92, i + q) + card(x + 13, y, -17, 0.92, i + q + 1);
          }),
        ) + each(3, q => fill(box(-(3 - q) * 27, -190 - q * 68, (3 - q) * 54, 5, 2), '#ffffff')),
    ],
  },
  motions: { Loop: [3, 'Tower.angle 0: -1.2; 1.5: 1.2; 3: -1.2'] },
});

figure('bg001_roulette', {
  bones: { Flat: ['root', 0, -128], Wheel: ['Flat', 0, -128], Ball: ['Flat', 0, -128] },
  parts: {
    table: [
      'root',
      [-290, -240, 580, 260],
      () =>
        shade(0, 6, 240) +
        cut('M-60-90H60L84 0H-84Z', lin(['#8a4420', '#5a2814']), { h: 8 }) +
        cut(oval(0, -114, 270, 106), lin(['#a8582c', '#6a3018']), { h: 10 }) +
        fill(oval(0, -126, 254, 94), lin(['#ffe08a', '#e0963a'])),
    ],
    wheel: [
      'Wheel',
      [-240, -368, 480, 480],
      () =>
        put(
          each(20, i => {
            const a = rad(i * 18),
              b = rad((i + 1) * 18);
            return fill(
              `M0 0L${f(Math.cos(a) * 234)} ${f(Math.sin(a) * 234)}L${f(Math.cos((a + b) / 2) * 236)} ${f(Math.sin((a + b) / 2) * 236)}L${f(Math.cos(b) * 234)} ${f(Math.sin(b) * 234)}Z`,
              i ? (i % 2 ? '#e0345c' : '#2b1a4a') : '#2fae6c',
            );
          }) +
            fill(oval(0, 0, 146), '#8a4420') +
            fill(oval(0, 0, 126), lin(['#e08a4a', '#b0602c'])) +
            each(8, i => turned(fill(box(-7, -118, 14, 60, 7), '#ffd98a'), i * 45)),
          0,
          -128,
        ),
    ],
    ball: ['Ball', [-14, -330, 28, 28], () => fill(oval(0, -316, 11), '#ffffff')],
    top: ['root', [-40, -210, 80, 110], () => line('M0-128V-172', '#ffe9a8', 14) + fill(oval(0, -182, 17), lin(['#fff8d8', '#ffcf6a'])) + fill(oval(0, -126, 34, 13), '#ffe08a')],
  },
  motions: { Loop: [8, 'Flat.scaleY 0: 0.36; 8: 0.36\nWheel.angle 0: 0; 8: -360 Linear\nBall.angle 0: 0; 8: 720 Linear'] },
});

const coin = (x, y, s, a) => put(fill(oval(0, 3, 20), '#e8922a') + fill(oval(0, -1, 20), '#ffd45a') + fill(star(0, -1, 11), '#fff3b8'), x, y, s, a);
figure('bg001_slotmachine', {
  bones: { Lever: ['root', 158, -230], ...Object.fromEntries(Array.from({ length: 8 }, (_, i) => ['Coin' + i, ['root', -70 + i * 20, -90]])) },
  parts: {
    box: [
      'root',
      [-200, -480, 400, 500],
      () =>
        shade(0, 4, 180) +
        cut('M-152-380Q0-466 152-380V0H-152Z', lin(['#ffcf4a', '#f0942a']), { h: 10 }) +
        fill('M-132-370Q0-446 132-370V-18H-132Z', lin(['#f0486c', '#b0204c'])) +
        fill(box(-116, -296, 232, 124, 16), '#2a0a24') +
        fill(box(-94, -132, 188, 50, 14), '#2a0a24') +
        fill(box(-80, -122, 160, 14, 7), '#ffd76a') +
        fill(star(0, -346, 34), '#fff3c4'),
    ],
    reels: ['root', [-116, -296, 232, 124], Object.fromEntries(['sevens', 'hearts', 'mixed'].map((n, k) => [n, () => [-74, 0, 74].map((q, i) => fill(box(q - 33, -286, 66, 104, 9), lin(['#e8e4ff', '#ffffff', '#d8d0f0'])) + ((k === 0 || (k === 2 && i === 1)) ? seven(q, -234, 1.25, '#e8264a') : k === 1 || i === 0 ? heart(q, -234, 2, '#FF4E86') : diamond(q, -234, 1.9, '#3a9be0'))).join('')]))],
    lever: ['Lever', [148, -370, 76, 150], () => line('M156-230H184V-316', '#d5d5ff', 16) + fill(oval(184, -332, 25), '#33CFE8') + fill(oval(176, -340, 7), '#ffffff', 0.7)],
    lamps: ['root', [-170, -480, 340, 120], { lampsA: () => each(11, i => bulb(-130 + i * 26, -374 - Math.sin((i / 10) * Math.PI) * 46, 7, 0)), lampsB: () => each(11, i => bulb(-130 + i * 26, -374 - Math.sin((i / 10) * Math.PI) * 46, 7, 1)) }],
    ...Object.fromEntries(Array.from({ length: 8 }, (_, i) => ['coin' + i, ['Coin' + i, [-100 + i * 20, -120, 60, 60], () => coin(-70 + i * 20, -90, 1, i * 30)]])),
  },
  motions: {
    Loop: [
      4,
      'Lever.scaleY 0: 1; 0.3: 0.2; 0.6: 1 OutBack; 4: 1\nlamps = 0 lampsA; 0.25 lampsB; 0.5 lampsA; 0.75 lampsB; 1 lampsA; 1.25 lampsB; 1.5 lampsA; 1.75 lampsB; 2 lampsA; 2.25 lampsB; 2.5 lampsA; 2.75 lampsB; 3 lampsA; 3.25 lampsB; 3.5 lampsA; 3.75 lampsB\nreels = 0 mixed; 0.4 hearts; 0.5 mixed; 0.6 sevens; 0.7 hearts; 0.8 mixed; 0.9 hearts; 1 sevens\n' +
        Array.from({ length: 8 }, (_, i) => {
          const s = 1.2 + i * 0.09,
            x = (i - 3.5) * 620 + (i % 2 ? 500 : -500);
          return `Coin${i}.scaleX 0: 0; ${f(s)}: 0; ${(s + 0.1).toFixed(2)}: 1; 3.7: 1; 4: 0\nCoin${i}.scaleY 0: 0; ${f(s)}: 0; ${(s + 0.1).toFixed(2)}: 1; 3.7: 1; 4: 0\nCoin${i}.x 0: 0; ${f(s)}: 0; ${(s + 1).toFixed(2)}: ${f(x)} OutQuad; 4: ${f(x * 1.05)}\nCoin${i}.y 0: 0; ${f(s)}: 0; ${(s + 0.45).toFixed(2)}: ${1700 + (i % 3) * 500} OutQuad; ${(s + 1).toFixed(2)}: ${-560 + (i % 2) * 120} InQuad; 4: ${-560 + (i % 2) * 120}\nCoin${i}.angle 0: 0; 4: ${i % 2 ? 300 : -300}`;
        }).join('\n'),
    ],
    // Once, for those who ask how it ends.
    Win: [2, 'Lever.scaleY 0: 1; 0.3: 0.2; 0.6: 1 OutBack; 2: 1\nreels = 0 mixed; 0.3 hearts; 0.4 mixed; 0.5 sevens; 0.6 hearts; 0.7 mixed; 0.8 hearts; 0.9 mixed; 1 sevens\nlamps = 0 lampsA; 1 lampsB; 1.15 lampsA; 1.3 lampsB; 1.45 lampsA; 1.6 lampsB; 1.75 lampsA'],
    Lose: [2, 'Lever.scaleY 0: 1; 0.3: 0.2; 0.6: 1 OutBack; 2: 1\nreels = 0 sevens; 0.3 hearts; 0.4 mixed; 0.5 sevens; 0.6 hearts; 0.7 sevens; 0.8 hearts; 0.9 sevens; 1 mixed'],
  },
});

figure('bg001_signboard', {
  bones: { Board: ['root', 0, -620] },
  parts: {
    board: [
      'Board',
      [-250, -640, 500, 190],
      () =>
        line('M-150-640V-590M150-640V-590', '#ffcf6a', 7) +
        cut(box(-220, -596, 440, 120, 34), lin(['#2a1266', '#4a1a86']), { h: 10 }) +
        line(box(-208, -584, 416, 96, 26), '#FF8BF4', 6) +
        heart(-150, -532, 2.6, '#FF4E86') + club(-76, -532, 2.4, '#7fe9ff') + fill(star(0, -534, 36), '#ffe38a') + diamond(76, -534, 2.6, '#FF8BF4') + seven(150, -534, 1.2, '#ffb52e'),
    ],
    lamps: ['Board', [-250, -640, 500, 190], { lampsA: () => each(12, i => bulb(-198 + i * 36, -474, 6, 0)), lampsB: () => each(12, i => bulb(-198 + i * 36, -474, 6, 1)) }],
  },
  motions: { Loop: [2, 'Board.angle 0: -0.8; 1: 0.8; 2: -0.8\nlamps = 0 lampsA; 0.5 lampsB; 1 lampsA; 1.5 lampsB'] },
});

const bunting = (w, y, sag, n) =>
  line(`M${-w} ${y}Q0 ${y + sag * 2} ${w} ${y}`, '#fff3c4', 4) +
  each(n, i => {
    const t = (i + 0.5) / n,
      x = -w + t * 2 * w,
      v = y + 4 * t * (1 - t) * sag,
      a = (sag * 4 * (1 - 2 * t)) / (2 * w);
    return turned(cut(`M${f(x - 17)} ${f(v)}h34l-17 42Z`, Bright[i % 6], { h: 4 }), (Math.atan(a) * 180) / Math.PI, x, v);
  });
figure('bg001_flag', {
  bones: { Left: ['root', -330, -690], Right: ['root', 330, -690] },
  parts: {
    left: ['Left', [-660, -720, 660, 160], () => put(bunting(320, -690, 70, 12), -330, 0)],
    right: ['Right', [0, -720, 660, 160], () => put(bunting(320, -690, 70, 12), 330, 0)],
  },
  motions: { Loop_Random: [4, 'Left.scaleY 0: 1; 2: 1.1; 4: 1\nRight.scaleY 0: 1.1; 2: 1; 4: 1.1'] },
});

write(app, 'bg001_chair_001', lib.page(() => put(
  shade(0, 2, 110) +
    cut(box(-96, -34, 30, 34, 8) + box(66, -34, 30, 34, 8), '#c8803a', { h: 3 }) +
    cut('M-92-320Q0-392 92-320V-60H-92Z', lin(['#ffd98a', '#d08a3a']), { h: 8 }) +
    fill('M-74-308Q0-368 74-308V-70H-74Z', lin(['#e0487c', '#9c2560'])) +
    each(3, q => each(3 - (q % 2), i => fill(oval((i - (2 - (q % 2)) / 2) * 46, -270 + q * 52, 5), '#ffd98a'))) +
    cut(box(-118, -130, 236, 100, 26), lin(['#f0648c', '#b03068']), { h: 6 }) +
    cut(box(-128, -180, 42, 146, 20), lin(['#ffd98a', '#d08a3a']), { h: 5 }) +
    cut(box(86, -180, 42, 146, 20), lin(['#ffd98a', '#d08a3a']), { h: 5 }) +
    fill(star(0, -346, 20), '#fff6d8'), 140, 384), { size: [280, 392] }));

// ---- The toy works
both(
  'bg002_toy',
  { bones: { Bear: ['root', 0, 0], ArmL: ['Bear', 110, -170], ArmR: ['Bear', -110, -170] }, motions: { Loop: [3, 'Bear.scaleY 0: 1; 1.5: 1.025; 3: 1\nArmL.angle 0: 0; 1.5: 4; 3: 0\nArmR.angle 0: 0; 1.5: -4; 3: 0'] } },
  { body: ['Bear', [-190, -520, 380, 540], () => shade(0, 4, 170) + bear(0, 0, 2.1, '#e8ac74', { open: 1 })] },
  {
    armL: ['ArmL', [20, -220, 170, 150], () => cut('M128-186C160-150 140-84 84-84 40-84 30-116 62-126 96-132 100-186 128-186Z', '#c88a58', { h: 5 }) + fill(oval(58, -106, 13, 11), '#f4d8b4')],
    armR: ['ArmR', [-190, -220, 170, 150], () => cut('M-128-186C-160-150-140-84-84-84-40-84-30-116-62-126-96-132-100-186-128-186Z', '#c88a58', { h: 5 }) + fill(oval(-58, -106, 13, 11), '#f4d8b4')],
  },
);

const claw = side => `M${side * 10}-596C${side * 150}-560 ${side * 160}-370 ${side * 66}-282`;
both(
  'bg002_crane',
  {
    bones: { Trolley: ['root', 0, -760], Claw: ['Trolley', 0, -640], Seat: ['Claw', 0, -190], ClawL: ['Claw', 16, -596], ClawR: ['Claw', -16, -596] },
    motions: {
      Loop: [5, 'Trolley.x 0: -480; 2.5: 480; 5: -480\nClaw.angle 0: 5; 0.6: 8; 2.5: -5; 3.1: -8; 5: 5\nClaw.y 0: 0; 1.25: 160; 2.5: 0; 3.75: 160; 5: 0'],
    },
  },
  {
    rail: ['root', [-330, -790, 660, 50], () => fill(box(-330, -782, 660, 26), '#0e4a62') + fill(box(-330, -782, 660, 9), '#ffd08a')],
    trolley: ['Trolley', [-80, -800, 160, 180], () => line('M-18-740V-640M18-740V-640', '#d8e6ff', 8) + cut(box(-66, -790, 132, 58, 14), lin(['#ffd65c', '#f0a02a']), { h: 6 }) + fill(oval(-36, -736, 12) + oval(36, -736, 12), '#2b2348')],
    claw: ['Claw', [-170, -660, 340, 400], () => cut(box(-52, -660, 104, 46, 12), '#e8ecff', { h: 5 }) + line(claw(-1), '#aab4dc', 22) + line(claw(-1), '#ffffff', 8)],
  },
  { claw: ['Claw', [-170, -660, 340, 400], () => line(claw(1), '#c8d0f0', 22) + line(claw(1), '#ffffff', 8) + fill(oval(0, -622, 17), '#FF6991')] },
);

const parcel = (x, y, w, h, c, l) => cut(box(x - w / 2, y - h, w, h, 8), c, { h: 5 }) + fill(box(x - w * 0.09, y - h, w * 0.18, h), l) + fill(`M${x} ${y - h}c-26-30-50-12-24 0ZM${x} ${y - h}c26-30 50-12 24 0Z`, l);
const loads = [() => bear(0, 0, 0.72), () => parcel(0, 0, 92, 84, '#33CFE8', '#ffffff'), () => bear(0, 0, 0.72, '#ff9cbd'), () => parcel(0, 0, 92, 84, '#FFC02D', '#FF6991')];
const rolls = [0, 1, 2, 3, 4, 5, 6];
/// Things come at the left end and go at the right one, evenly apart.
const ride = (i, n, from, to, seconds) => {
  const at = t => f(from + (to - from) * t),
    p = (i + 0.5) / n,
    end = (1 - p) * seconds,
    q = t => t.toFixed(2);
  const size = `0: 1; ${q(end - 0.3)}: 1; ${q(end)}: 0; ${q(end + 0.01)}: 0; ${q(end + 0.3)}: 1; ${seconds}: 1`;
  return `Load${i}.x 0: ${at(p)}; ${q(end)}: ${at(1)} Linear; ${q(end + 0.01)}: ${at(0)} Linear; ${seconds}: ${at(p)} Linear\nLoad${i}.scaleX ${size}\nLoad${i}.scaleY ${size}`;
};
figure('bg002_beltconveyor', {
  bones: { ...Object.fromEntries(loads.map((_, i) => ['Load' + i, ['root', 0, -96]])), ...Object.fromEntries(rolls.map(i => ['Roll' + i, ['root', -270 + i * 90, -54]])) },
  parts: {
    ...Object.fromEntries(loads.map((draw, i) => ['load' + i, ['Load' + i, [-70, -290, 140, 200], () => put(draw(), 0, -96)]])),
    belt: ['root', [-340, -108, 680, 130], () => shade(0, 6, 300) + fill(box(-250, -30, 26, 34) + box(224, -30, 26, 34), '#2b2348') + cut(box(-326, -98, 652, 86, 43), '#2b2348', { h: 8 }) + fill(box(-300, -98, 600, 9, 4), '#8f88c8')],
    ...Object.fromEntries(rolls.map(i => ['roll' + i, ['Roll' + i, [-306 + i * 90, -90, 72, 72], () => fill(oval(-270 + i * 90, -54, 31), '#ABAEF7') + fill(oval(-270 + i * 90, -54, 11), '#2b2348') + fill(box(-274 + i * 90, -82, 8, 18, 4), '#ffffff', 0.8)]])),
  },
  motions: { Loop_Random: [8, loads.map((_, i) => ride(i, 4, -2320, 2320, 8)).join('\n') + '\n' + rolls.map(i => `Roll${i}.angle 0: 0; 8: -1080 Linear`).join('\n')] },
});

const capsule = (x, y, c, s = 1) => put(fill(oval(0, 0, 42), '#ffffff', 0.75) + fill('M-42 0a42 42 0 0 0 84 0Z', c) + fill(star(0, -14, 15), c) + line('M-28-14Q-22-28-8-32', '#ffffff', 6, 0.9), x, y, s);
both(
  'bg002_ceilingrail',
  { bones: { Row: ['root', 0, -700] }, motions: { Loop_Random: [8, 'Row.x 0: -1600; 8: 1600 Linear'] } },
  { rail: ['root', [-340, -760, 680, 70], () => line('M-330-724H330', '#0e4a62', 30) + line('M-330-726H330', '#f0a04a', 22) + line('M-330-732H330', '#ffd08a', 5)], row: ['Row', [-330, -740, 660, 160], () => [-250, 0, 250].map((x, i) => line(`M${x}-716V-668`, '#d8e6ff', 6) + capsule(x, -630, Bright[i * 2])).join('')] },
  { row: ['Row', [-330, -740, 660, 220], () => [-125, 125].map((x, i) => line(`M${x}-740V-618`, '#d8e6ff', 7) + capsule(x, -574, Bright[i * 2 + 1], 1.2)).join('')] },
);

const cog = (x, y, R, c) => put(each(10, i => `<g transform="rotate(${i * 36})">${fill(box(-R * 0.15, -R * 1.22, R * 0.3, R * 0.5, 4), c)}</g>`) + fill(oval(0, 0, R), c) + fill(oval(0, 0, R * 0.4), '#0e4a62'), x, y);
figure('bg002_signboard', {
  bones: { Cog1: ['root', -196, -560], Cog2: ['root', 196, -560] },
  parts: {
    cog1: ['Cog1', [-290, -654, 188, 188], () => cog(-196, -560, 72, '#ffc02d')],
    cog2: ['Cog2', [102, -654, 188, 188], () => cog(196, -560, 72, '#ff6991')],
    board: ['root', [-200, -650, 400, 170], () => cut(box(-176, -628, 352, 128, 26), lin(['#fff6e0', '#ffe0b0']), { h: 10 }) + line(box(-162, -614, 324, 100, 18), '#f0a04a', 6) + bear(-92, -516, 0.4) + bear(92, -516, 0.4, '#ff9cbd') + fill(star(0, -562, 38), '#33CFE8')],
  },
  motions: { Loop: [6, 'Cog1.angle 0: 0; 6: -360 Linear\nCog2.angle 0: 0; 6: 360 Linear'] },
});

const puffs = (name, spots, size) => {
  const bones = {},
    parts = {},
    tracks = [];
  spots.forEach(([x, d], i) => {
    bones['Puff' + i] = ['root', x, -20];
    parts['puff' + i] = ['Puff' + i, [x - size - 6, -20 - size, size * 2 + 12, size * 2], () => fill(oval(x, -20, size * 0.62) + oval(x - size * 0.5, -6, size * 0.42) + oval(x + size * 0.5, -8, size * 0.46), '#ffffff', 0.72)];
    const e = (d + 2.2).toFixed(1);
    tracks.push(`Puff${i}.y 0: 0; ${d}: 0; ${e}: ${size * 52} OutQuad; 4: ${size * 52}`, ...['scaleX', 'scaleY'].map(k => `Puff${i}.${k} 0: 0; ${d}: 0; ${(d + 0.5).toFixed(1)}: 1; ${e}: 0; 4: 0`));
  });
  figure(name, { bones, parts, motions: { Loop_Random: [4, tracks.join('\n')] } });
};
puffs('bg002_baseeffect_back', [[-420, 0.1], [-150, 1.2], [180, 0.6], [430, 1.6]], 46);
puffs('bg002_baseeffect_front', [[-500, 0.9], [490, 0.3]], 62);

// ---- The amusement park
both(
  'bg003_animalcar',
  {
    bones: { Car: ['root', 0, 0], Seat: ['Car', 0, -150] },
    motions: {
      Loop: [1.6, 'Car.y 0: 0; 0.4: 60; 0.8: 0; 1.2: 60; 1.6: 0\nCar.angle 0: -1.5; 0.8: 1.5; 1.6: -1.5'],
      'Bg003_AnimalCarAnim01_Move01': [1, 'Car.y 0: 0; 0.25: 60; 0.5: 0; 0.75: 60; 1: 0\nCar.angle 0: 2; 0.5: -1; 1: 2'],
    },
  },
  { back: ['Car', [-170, -280, 340, 290], () => shade(0, 4, 158) + cut('M-104-240Q0-292 104-240V-100H-104Z', lin(['#ff8bb4', '#e0507c']), { h: 6 })] },
  {
    car: [
      'Car',
      [-180, -240, 360, 250],
      () =>
        fill(box(-116, -66, 62, 66, 24) + box(54, -66, 62, 66, 24), '#2b2348') +
        cut('M-128-118C-128-188-70-214 0-214S128-188 128-118 90-32 0-32-128-48-128-118Z', '#f4f1ff', { h: 7 }) +
        fill('M-128-118C-128-48-90-32 0-32S128-48 128-118C120-74 80-58 0-58S-120-74-128-118Z', '#cfc8f0') +
        fill('M-60-202H60L70-180H-70Z', '#FF6991') +
        line('M-66-182H66', '#FFD76A', 8) +
        put(
          fill(oval(-72, -56, 29) + oval(72, -56, 29), '#2b2348') +
            fill('M-96 6C-96-50-52-74 0-74S96-50 96 6 54 66 0 66-96 52-96 6Z', '#ffffff') +
            turned(fill(oval(-40, 0, 25, 29), '#2b2348'), 18, -40, 0) +
            turned(fill(oval(40, 0, 25, 29), '#2b2348'), -18, 40, 0) +
            fill(oval(-36, -3, 9) + oval(36, -3, 9), '#ffffff') +
            fill(oval(0, 24, 13, 9), '#2b2348') +
            line('M-15 37Q-7 46 0 37 7 46 15 37', '#2b2348', 5) +
            fill(oval(-66, 28, 14, 8) + oval(66, 28, 14, 8), '#FF9CBD'),
          0,
          -112,
        ),
    ],
  },
);

const hull = 'M-330-214C-300-96-190-54 0-54S300-96 330-214C360-250 372-290 366-322 340-300 310-280 270-268H-270C-310-280-340-300-366-322-372-290-360-250-330-214Z';
const ship = () =>
        cut(hull, lin(['#ff9a4a', '#d0501c']), { h: 8 }) +
        line('M-312-190C-240-110-140-90 0-90S240-110 312-190', '#ffd98a', 9) +
        each(7, i => fill(oval(-210 + i * 70, -176 + Math.abs(i - 3) * -9, 21), '#fff3c4') + fill(oval(-210 + i * 70, -176 + Math.abs(i - 3) * -9, 13), Bright[i % 6])) +
        [-1, 1].map(k => fill(star(k * 352, -326, 26), '#ffe38a')).join('');
both(
  'bg003_viking',
  { bones: { Ship: ['root', 0, -720], Seat1: ['Ship', -130, -210], Seat2: ['Ship', 130, -210] }, motions: { Loop: [4, 'Ship.angle 0: 17; 2: -17; 4: 17'] } },
  {
    frame: ['root', [-340, -750, 680, 760], () => shade(0, 4, 260) + line('M0-720L-250 0M0-720L250 0', '#4a279c', 26) + line('M0-720L-250 0M0-720L250 0', '#8a5fe0', 12) + fill(oval(0, -720, 30), '#ffd76a')],
    ship: ['Ship', [-340, -750, 680, 560], () => line('M0-720L-250-262M0-720L250-262', '#c9b3ff', 10) + cut('M-300-262H300L270-196H-270Z', '#7a3a1c', { h: 5 })],
  },
  // In two halves: a part is at most 680 wide.
  { left: ['Ship', [-390, -350, 391, 320], ship], right: ['Ship', [0, -350, 390, 320], ship] },
);

// The holes are where two small characters have their faces.
write(app, 'bg003_panel_001', lib.page(() => {
  const hole = x => `M${x - 93} 192a93 93 0 1 0 186 0a93 93 0 1 0-186 0Z`;
  const open = d => `<path fill-rule="evenodd" d="${d}${hole(184)}${hole(416)}"`;
  return (
    `${open('M40 10H560V500H40Z')} fill="#c88a3c"/>${open('M46 6H554V492H46Z')} fill="#ffd98a"/>${open('M62 22H538V476H62Z')} fill="${lin(['#8fdcf0', '#c8f4ff'])}"/>` +
    fill('M62 380Q184 336 300 368T538 350V476H62Z', '#7fd07a') +
    fill('M184 284C120 292 96 366 88 476H282C274 366 250 292 184 284Z', '#ff8bd0') +
    fill('M184 284L154 360H214Z', '#ffffff') +
    fill('M110 66L142 96 184 44 226 96 258 66 250 118H118Z', '#ffc02d', 0) +
    fill('M416 284C356 292 336 370 332 476H500C496 370 476 292 416 284Z', '#57b860') +
    line('M360 360H474M350 404H484M344 448H490', '#b8f0a8', 14) +
    fill('M98 92l16-52 28 30 42-46 42 46 28-30 16 52Z', '#ffc02d') + fill(oval(184, 26, 9), '#ff4e84') +
    fill('M330 104l-10-62 44 32 14-44 38 42 38-42 14 44 44-32-10 62Z', '#57b860') +
    `<g fill="none" stroke="#ffffff" stroke-width="10"><circle cx="184" cy="192" r="92"/><circle cx="416" cy="192" r="92"/></g>` +
    fill(box(84, 492, 28, 40, 4) + box(488, 492, 28, 40, 4), '#b8743a')
  );
}, { size: [600, 532] }));

figure('bg003_icecreamwagon', {
  bones: { Wagon: ['root', 0, 0] },
  parts: {
    wagon: [
      'Wagon',
      [-250, -470, 500, 500],
      () =>
        shade(0, 6, 210) +
        fill(box(-176, -390, 16, 240) + box(160, -390, 16, 240), '#E8E2FF') +
        [-118, 118].map(x => fill(oval(x, -40, 48), '#2b2348') + fill(oval(x, -40, 33), '#FFD76A') + fill(oval(x, -40, 10), '#2b2348')).join('') +
        cut(box(-192, -200, 384, 152, 20), lin(['#FF9CCA', '#FF7AB0']), { h: 8 }) +
        each(4, i => fill(box(-166 + i * 96, -180, 46, 114, 9), '#ffffff', 0.34)) +
        cut(box(-210, -222, 420, 30, 15), '#ffffff', { h: 5 }) +
        put(fill('M-22 8h44L0 62Z', '#F0A75B') + fill(oval(0, -4, 26), '#FFF6E2') + fill(oval(0, -32, 20), '#FFB3D2') + fill(oval(0, -54, 7), '#FF4E84'), 0, -130) +
        [['#FFB3D2', 120], ['#BFF3E2', 152], ['#FFF2BF', 88]].map(([c, q]) => put(fill('M-11-8h22L0 22Z', '#F0A75B') + fill(oval(0, -14, 15), c), q, -236)).join('') +
        cut('M-212-450H212L230-392H-230Z', '#ffffff', { h: 8 }) +
        each(5, i => fill(`M${-212 + i * 85} -450h42l${f(-6 + i * 2.4)} 58h-46Z`, '#FF6FA8')) +
        each(10, i => fill(`M${-230 + i * 46} -393a23 23 0 0 0 46 0Z`, i % 2 ? '#ffffff' : '#FF6FA8')),
    ],
  },
  motions: { Loop: [2, 'Wagon.scaleY 0: 1; 1: 1.012; 2: 1'] },
});

// Far away: a whole track, and little cars that run over its hills.
const track = 'M-660 0C-610-190-500-360-390-360S-250-170-180-170-90-410 20-430 170-270 260-250 400-330 470-330 600-200 660-120';
const rails = () =>
  fill(track + 'V0H-660Z', '#4a279c', 0.55) +
  each(22, i => line(`M${-640 + i * 60} 0V-${60 + ((i * 83) % 130)}`, '#5b3ac0', 6, 0.5)) +
  line(track, '#FF9CE0', 12) +
  lib.dashed(track, '#ffffff', 12, '3 23');
const little = (x, y, a, c, h) => turned(fill(`M${x - 24} ${y - 36}h48v22a10 10 0 0 1-10 10h-28a10 10 0 0 1-10-10Z`, c) + fill(oval(x, y - 46, 13), '#ffe0cc') + fill(`M${x - 14} ${y - 48}a14 14 0 0 1 28 0Z`, h), a, x, y);
figure('bg003_rollercoaster', {
  bones: { Train: ['root', -390, -360] },
  parts: {
    left: ['root', [-664, -450, 442, 460], rails],
    middle: ['root', [-224, -450, 442, 460], rails],
    right: ['root', [216, -450, 448, 460], rails],
    train: ['Train', [-480, -440, 180, 100], () => little(-440, -364, -10, '#33CFE8', '#7043BB') + little(-390, -370, 0, '#FFC02D', '#388138') + little(-340, -364, 10, '#FF6991', '#E04D21')],
  },
  // Down the first hill and up the second one, in and out of sight.
  motions: { Loop_Random: [5, 'Train.x 0: -1900; 1: -800; 1.8: 0; 2.6: 700; 3.2: 1600; 4.1: 3280; 4.8: 4400; 5: 4700\nTrain.y 0: -1900; 1: -360; 1.8: 0; 2.6: -620; 3.2: -1520; 4.1: 560; 4.8: -240; 5: -700\nTrain.angle 0: 62; 1: 40; 1.8: 0; 2.6: -58; 3.2: 0; 3.5: 62; 4.1: 0; 4.8: -40; 5: -30'] },
});

const cabin = (x, y, c, s = 1) =>
  put(line('M0-32V-8', '#ffffff', 5) + cut('M-34-6H34L28 40a10 10 0 0 1-10 8h-36a10 10 0 0 1-10-8Z', c, { h: 4 }) + fill(box(-25, 2, 50, 21, 6), '#2a1b63') + fill(box(-20, 6, 17, 13, 4) + box(3, 6, 17, 13, 4), '#ffe6a0') + fill('M-38-4a38 22 0 0 1 76 0Z', mix(c, '#ffffff', 0.35)), x, y, s);
{
  const R = 280,
    C = -420,
    n = 10,
    at = i => [R * Math.cos(rad(i * 36)), C + R * Math.sin(rad(i * 36))];
  const cabins = Array.from({ length: n }, (_, i) => i);
  figure('bg003_ferriswheel', {
    bones: { Wheel: ['root', 0, C], ...Object.fromEntries(cabins.map(i => ['Cabin' + i, ['Wheel', ...at(i)]])) },
    parts: {
      legs: ['root', [-230, -440, 460, 450], () => line(`M0 ${C}L-168 -54M0 ${C}L168 -54`, '#5b3ac0', 24) + fill(box(-202, -60, 68, 18, 5) + box(134, -60, 68, 18, 5), '#7a5ad8')],
      wheel: [
        'Wheel',
        [-310, C - 310, 620, 620],
        () =>
          put(
            each(20, i => line(`M0 0L${f(R * Math.cos(rad(i * 18)))} ${f(R * Math.sin(rad(i * 18)))}`, '#a58bff', 3.6)) +
              `<g fill="none"><circle r="${R}" stroke="#c9b3ff" stroke-width="12"/><circle r="${f(R * 0.84)}" stroke="#a58bff" stroke-width="6"/><circle r="${f(R * 0.46)}" stroke="#a58bff" stroke-width="4"/></g>` +
              each(40, i => fill(oval(R * Math.cos(rad(i * 9 + 4)), R * Math.sin(rad(i * 9 + 4)), 6), i % 2 ? '#fff3c4' : '#ffb3ee')) +
              fill(oval(0, 0, 44), '#FF8BD0') +
              fill(star(0, 0, 28), '#ffffff'),
            0,
            C,
          ),
      ],
      ...Object.fromEntries(cabins.map(i => ['cabin' + i, ['Cabin' + i, [at(i)[0] - 50, at(i)[1] - 14, 100, 100].map(Math.round), () => cabin(at(i)[0], at(i)[1] + 30, Bright[i % 5], 1.05)]])),
    },
    motions: { Loop_Random: [24, 'Wheel.angle 0: 0; 24: -360 Linear\n' + cabins.map(i => `Cabin${i}.angle 0: 0; 24: 360 Linear`).join('\n')] },
  });
}

figure('bg003_signboard', {
  parts: {
    gate: [
      'root',
      [-340, -640, 680, 650],
      () =>
        cut(box(-310, -470, 40, 470, 8), lin(['#ffffff', '#d8c8ff'], 0), { h: 8 }) +
        cut(box(270, -470, 40, 470, 8), lin(['#ffffff', '#d8c8ff'], 0), { h: 8 }) +
        each(8, i => fill(`M-310 ${-450 + i * 58}l40-24v26l-40 24ZM270 ${-450 + i * 58}l40-24v26l-40 24Z`, '#FF6FA8')) +
        cut('M-330-470Q0-650 330-470V-392Q0-560-330-392Z', lin(['#7a4dff', '#b04be0']), { h: 10 }) +
        [-3, -2, -1, 0, 1, 2, 3].map(i => turned(fill(i % 2 ? heart(0, 0, 1, '#fff') && star(i * 82, -512 + i * i * 8, 24) : star(i * 82, -512 + i * i * 8, i ? 26 : 38), i % 2 ? '#ff9ce0' : '#ffe38a'), i * 9, i * 82, -512 + i * i * 8)).join(''),
    ],
    lamps: ['root', [-340, -640, 680, 260], { lampsA: () => each(13, i => bulb(-312 + i * 52, -404 - Math.sin((i / 12) * Math.PI) * 84, 6, 0)), lampsB: () => each(13, i => bulb(-312 + i * 52, -404 - Math.sin((i / 12) * Math.PI) * 84, 6, 1)) }],
  },
  motions: { Loop: [1.6, 'lamps = 0 lampsA; 0.8 lampsB'] },
});

// ---- What is held: the hand is in the middle.
const prop = (name, draw) => write(props, name, lib.page(() => put(draw(), 48, 48), { size: [96, 96] }));
const glass = (c, cherry = 1) => () =>
  fill('M-21-42H21L13 2Q0 10-13 2Z', '#ffffff', 0.5) + fill('M-19-30H19L13 2Q0 10-13 2Z', c) + line('M0 6V24M-14 26H14', '#ffffff', 5) + fill(oval(-5, -14, 3) + oval(7, -8, 2.4), '#ffffff') + (cherry ? fill(oval(13, -41, 7), '#FF3E6C') : '');
['#FF8BB0', '#7fe0ff', '#ffc85a', '#b58cff', '#8fe0a0', '#ff9a5a'].forEach((c, i) => prop(`bg001_glass_00${i + 1}`, glass(c, i % 2 === 0)));
prop('bg001_card_a_001', () => card(0, -14, -8, 0.9, 0));
prop('bg001_card_b_001', () => [-1, 0, 1].map(i => card(i * 13, -12 + Math.abs(i) * 3, i * 16, 0.8, i + 1)).join(''));
const gift = (c, l, s = 0.82) => () => put(cut(box(-30, -40, 60, 54, 7), c, { h: 3 }) + fill(box(-6, -40, 12, 54), l) + cut(box(-34, -50, 68, 17, 6), mix(c, '#ffffff', 0.25), { h: 2 }) + fill(box(-6, -50, 12, 17), l) + fill('M0-50C-30-80-44-58-12-48ZM0-50C30-80 44-58 12-48Z', l), 0, 8, s);
prop('bg001_giftbox_a_001', gift('#33CFE8', '#ffffff'));
prop('bg001_giftbox_b_001', gift('#FF6991', '#FFE38A'));
prop('bg001_giftbox_c_001', gift('#FFC02D', '#FF4E84'));
prop('bg001_giftbox_d_001', gift('#A978FF', '#7FE9FF'));
prop('bg001_giftbox_d_002', gift('#7FDB6A', '#ffffff', 0.66));
prop('bg002_spring_001', () => line(Array.from({ length: 7 }, (_, i) => `${i ? 'L' : 'M'}${i % 2 ? 16 : -16} ${14 - i * 8}`).join(''), '#c8d0f0', 7) + fill(oval(0, -38, 10), '#FFC02D'));
const cone = (...scoops) => () => fill('M-15-12H15L0 28Z', '#F0A75B') + line('M-10 0L5 15M10 0L-5 15', '#b8703a', 2.4) + scoops.map((c, i) => fill(oval(0, -16 - i * 18, 16 - i * 2), c)).join('') + fill(oval(0, -22 - scoops.length * 16, 4.5), '#FF4E84');
prop('bg003_icecream_001', cone('#FFF2C8'));
prop('bg003_icecream_002', cone('#FFB3D2', '#FFF2C8'));
prop('bg003_icecream_003', cone('#BFF3E2', '#FFB3D2'));
const camera = () => cut(box(-34, -30, 68, 46, 10), '#2b2348', { h: 3 }) + fill(box(-14, -40, 28, 14, 5), '#2b2348') + fill(oval(0, -7, 17), '#8fe8ff') + fill(oval(0, -7, 10), '#14142b') + fill(oval(-5, -12, 4), '#ffffff') + fill(oval(24, -20, 4), '#FF6991');
prop('bg003_camera_001', camera);
prop('bg003_camera_001_effect', () => glow(0, -10, 46, '#ffffff', 0.9) + fill(spark(0, -12, 46), '#ffffff') + camera());

// ---- Bubbles above heads: their tail points down to the left.
const bubble = (name, d, edge) => write(app, name, lib.page(() => put(`<path d="${d}" fill="#ffffff" stroke="${edge}" stroke-width="5" stroke-linejoin="round"/>`, 80, 72, 1, 0, 1), { size: [160, 144] }));
bubble('bubble-circle', 'M-60-4C-60-36-32-54 2-54S62-34 62-2 34 46 4 46C-2 46-8 45-12 44L-30 66-30 36C-48 28-60 14-60-4Z', '#8490FE');
bubble('bubble-fluff', 'M-34-44C-20-62 14-64 26-46 50-50 70-28 58-8 72 12 52 38 30 34 18 52-10 52-18 42L-34 64-34 36C-56 36-70 12-54-6-66-28-52-48-34-44Z', '#FF6991');
bubble('bubble-jaggies', 'M-58-20L-44-46-20-38-4-62 16-40 42-52 46-26 70-18 52 4 62 30 34 30 22 52 2 36-12 62-20 36-46 42-44 16-70 8Z', '#FFC02D');
