// The characters of the cards in their clothes, for other pictures of the same card.
const fs = require('fs');
const path = require('path');
const kit = require('./kit.js');

let outfit = null;
const { figure, firstDay } = kit;
kit.figure = (name, o) => {
  outfit ??= { name, ...o };
  return figure(name, o);
};
kit.firstDay = (name, o) => {
  const who = kit.who(name);
  const sleeve = kit.sleeveOf(who);
  outfit ??= { name, wear: kit.uniform(who), ...o, left: { sleeve, ...o.left }, right: { sleeve, ...o.right } };
  return firstDay(name, o);
};

const cards = Object.fromEntries(fs.readdirSync(path.join(__dirname, 'cards')).map(file => [parseInt(file), './cards/' + file]));
exports.cards = cards;

/// What the card's picture told `figure`, and the character's name. Only while a page is drawn, since patterns of clothes belong to it.
const outfitOf = number => {
  outfit = null;
  require(cards[number]).draw();
  return outfit;
};
exports.outfitOf = outfitOf;

const hanging = side => ({ to: [side * 190, 640], elbow: [side * 190, 390], hand: '' });
/// A character of a card, in other poses and at another place; `o` is as for `figure`. Arms that aren't told to do anything hang;
/// what one does may follow from its sleeve.
exports.dressed = (number, { left, right, head, ...o }) => {
  const card = outfitOf(number);
  // A card may hide one arm, and that of a hand that reaches out to us widens towards it.
  const reaches = arm => arm.size > 1.4 && arm.sleeve?.w?.[2] > arm.sleeve?.w?.[0];
  const worn = side => [card[side], card.left, card.right].find(arm => arm && !reaches(arm));
  const arm = (side, pose) => {
    const { sleeve, glove } = worn(side) || {};
    return { sleeve, glove, ...(typeof pose === 'function' ? pose(sleeve) : pose) };
  };
  return figure(card.name, {
    wear: card.wear,
    scarf: card.scarf,
    cape: card.cape,
    head: { over: card.head?.over, hat: card.head?.hat, ...head },
    left: arm('left', left || hanging(-1)),
    right: arm('right', right || hanging(1)),
    ...o,
  });
};

/// A page without the gradients and shapes that nothing in it uses.
exports.page = (draw, o) => {
  const [, start, defs, rest] = kit.page(draw, o).match(/^([^]*?<defs>)([^]*?)(<\/defs>[^]*)$/);
  const parts = defs.match(/<(\w+) id="[^]*?<\/\1>(?=<\w+ id=|$)|<\w+ id="[^>]*\/>/g) || [];
  const idOf = part => part.match(/ id="([^"]*)"/)[1];
  const uses = text => [...text.matchAll(/(?:url\(|href=")#([^")]+)/g)].map(match => match[1]);
  const used = new Set(uses(rest));
  for (let size = -1; size !== used.size;) {
    size = used.size;
    parts.filter(part => used.has(idOf(part))).forEach(part => uses(part).forEach(id => used.add(id)));
  }
  return start + parts.filter(part => used.has(idOf(part))).join('') + rest;
};
