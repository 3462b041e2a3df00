// Who is who: the cast's looks, as the game's models have them.
const { mix } = require('./lib.js');
const names =
  'akane midori kohaku momoka shion kaede sora minato hikari tsukasa aoi sumire haruto itsuki sakura anzu yukari wakaba rinne kanata fuji'.split(
    ' ',
  );
const themes =
  '#b22222 #7da852 #ffc02d #fd1493 #a553eb #fe8a23 #6495ed #8bccd6 #e9dc69 #9a98c1 #3f60be #c437bc #e04d21 #388138 #df507f #f09c65 #7043bb #61c892 #13bffc #5e76bc #de7df3'.split(
    ' ',
  );
const tilt = [5, -3, 0, 2, 4, 1, 0, -4, -2, 5, 3, -3, 3, 2, -4, -1, 5, 0, 4, -2, -3];
const broad = [2, 5, 7, 8, 10, 13, 14, 20]; // Those who wear trousers: shoulders and neck a little wider.
exports.names = names;
exports.person = id => {
  const theme = themes[id - 1],
    skin = ['#ffe6d6', '#f8d5bc', '#edbb97'][id % 3],
    hair = mix(theme, ['#2b2146', '#f6efff', '#4a2c2a', '#1c2a4a'][id % 4], [0.13, 0.14, 0.12, 0.1][id % 4]);
  const dusk = [3, 6, 9, 13, 16].includes(id) ? '#7a2a1e' : '#241048'; // What a colour becomes in the shade: yellow would turn grey in blue.
  return {
    id,
    name: names[id - 1],
    theme,
    skin,
    hair,
    tilt: tilt[id - 1],
    broad: broad.includes(id),
    skinShade: mix(skin, '#b4506a', 0.34),
    skinLight: mix(skin, '#fff2dc', 0.6),
    skinLine: mix(skin, '#8a3048', 0.52),
    hairDark: mix(hair, dusk, 0.42),
    hairLight: mix(hair, '#fff4e0', 0.34),
    hairLine: mix(hair, dusk, 0.6),
    cut: ['short', 'long', 'spiky', 'bob'][(id * 7 + (id >> 2)) % 4],
    wears: ['', 'glasses', 'headphones', 'earring', 'star'][(id * 3) % 5],
  };
};
