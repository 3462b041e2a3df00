// Everything that places are made of.
module.exports = ['pen', 'space', 'outside', 'rooms', 'things', 'furniture', 'gear', 'street'].reduce(
  (kit, file) => ({ ...kit, ...require(`./${file}.js`) }),
  {},
);
