// node draw/cutins.js [number ...]: the cards' characters in their clothes, as they appear when a special skill is used. They look to the
// right; the face is 380 high, with its middle at (500, 450) of 1200 x 960. What lies below the shoulders is hidden in the game.
const fs = require('fs');
const path = require('path');
const { cards, dressed, page } = require('./outfits.js');
const { rimmed } = require('./kit.js');

const gestures = [
  { hand: 'uccc in', to: [180, 34], turn: -10 },
  { hand: 'uuuu out', to: [184, 30], turn: 4 },
  { hand: 'uucc in', to: [178, 32], turn: -12 },
  { hand: 'cccc in', to: [176, 44], turn: -10 },
  { hand: 'cccu in', to: [178, 36], turn: 8 },
  { hand: 'hhhh none', to: [118, -12], elbow: [232, 130], turn: 14 },
  { hand: 'uuuu out', to: [210, 98], elbow: [142, 264], turn: 8 },
  { hand: 'uucc in', to: [146, 4], elbow: [232, 150], turn: 6 },
];
const moods = [
  { eyes: 'wink', mouth: 'laugh', brows: 'up' },
  { eyes: 'open', mouth: 'grin', brows: 'firm' },
  { eyes: 'wide', mouth: 'open', brows: 'up' },
  { eyes: 'open', mouth: 'smirk', brows: 'firm' },
  { eyes: 'open', mouth: 'talk', brows: 'firm' },
  { eyes: 'half', mouth: 'soft', brows: 'soft' },
];

/// An upper arm that comes towards us would hide a short sleeve but for its edge.
const isShort = sleeve => sleeve?.upTo <= 0.5;
const aside = { elbow: [226, 250] };

const draw = number => () =>
  rimmed(['#ffffff', 3, -3], () =>
    dressed(number, {
      at: [500, 450],
      k: 1.82,
      roll: [6, -7, 9][number % 3],
      lean: [6, -3, 8][number % 3],
      turn: 0.3,
      head: { yaw: 0.42, gaze: [0.6, 0], ...moods[number % moods.length] },
      right: sleeve => ({ elbow: [128, 226], ...gestures[number % gestures.length], ...(isShort(sleeve) && aside), last: true }),
    }),
  );
const wanted = process.argv.slice(2);
for (const [number, card] of Object.entries(cards)) {
  if (wanted.length && !wanted.includes(number)) continue;
  const svg = page(draw(number), { shade: require(card).shade, size: [1200, 960] });
  fs.writeFileSync(path.join(__dirname, `../cutins/card_skill_cutin_${number}.svg`), svg);
}
