// node draw/small/badges.js: honors (a plate with a title), pins (enamel with a golden edge) and the signs of skills.
const fs = require('fs');
const path = require('path');
const { mix } = require('./things');
const { person } = require('../cast.js');

const root = path.join(__dirname, '../../../..');
const save = (name, width, height, box, defs, shapes) =>
  fs.writeFileSync(
    path.join(__dirname, '../../badges', name + '.svg'),
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${box}"><defs>${defs}</defs>${shapes}</svg>\n`,
  );
/// One of the app's own icons, which are 48 x 48, in any colour.
const appIcon = (name, x, y, scale, color = '#fff') => {
  const [, look, shapes] = fs
    .readFileSync(`${root}/content/pictures/icons/${name}.svg`, 'utf8')
    .match(/viewBox="[^"]*"([^>]*)>([^]*)<\/svg>/);
  return `<g transform="translate(${x} ${y}) scale(${scale}) translate(-24 -24)"${look.replaceAll('#fff', color)}>${shapes}</g>`;
};
const gradient = (id, stops, more = 'x2=".25" y2="1"') =>
  `<linearGradient id="${id}" ${more}>${stops.map(([at, color]) => `<stop offset="${at}" stop-color="${color}"/>`).join('')}</linearGradient>`;

// Honors. Their titles are those of master data.

// light, full, letters, edge
const plates = {
  gold: ['#FFF0A8', '#F2A93B', '#7A3F12', '#B8611C'],
  snow: ['#F4FBFF', '#9CC4F2', '#27407E', '#5C86C8'],
  rose: ['#FFD3E6', '#F06AA6', '#FFFFFF', '#B83A78'],
  night: ['#C9B8FF', '#6F59F0', '#FFFFFF', '#43308F'],
  mint: ['#D6FFF1', '#3FD6B0', '#0E4A46', '#219A84'],
  film: ['#A9A3DA', '#4F4A8C', '#FFF0A8', '#37326C'],
};
const honors = {
  Initial: ['mint', 'star'],
  UserRank: ['gold', 'crown'],
  TotalLogin: ['rose', 'calendar'],
  AlbumRegisteredCount: ['film', 'camera'],
  RevisionAchievement: ['night', 'bolt'],
  PuzzlePlayCount: ['night', 'puzzle'],
  SpinPlayCount: ['film', 'reel'],
  CostumeAndLiveClipPossessionCount: ['rose', 'costume'],
  CardTraining: ['night', 'card'],
  CharacterScoreRank: ['gold', 'trophy'],
  CharacterGroupNiceCount: ['rose', 'heart'],
  SpinCharacterGroup: ['film', 'film'],
  SpinCharacterPair: ['film', 'friends'],
  EventRanking: ['gold', 'crown'],
  Event: ['snow', 'flag'],
  Other: ['mint', 'sparkle'],
};
/// Letters that every colour carries.
const themed = color => [
  mix(color, '#ffffff', 0.72),
  mix(color, '#ffffff', 0.18),
  '#FFFFFF',
  mix(color, '#1b0c38', 0.35),
];

const width = 300;
const drawHonor = (id, category, title) => {
  const birthday = category === 'CharacterBirthday';
  const [kind, icon] = birthday ? ['', 'gift'] : honors[category] || honors.Other;
  const [light, full, letters, edge] = birthday ? themed(person(id - 100).theme) : plates[kind];
  const size = title.length > 8 ? 20 : title.length > 6 ? 22.5 : 25;
  // White letters stand out on every colour by their dark edge, and the sign by its ground.
  const isWhite = letters === '#FFFFFF';
  const outline = isWhite ? ` stroke="${mix(edge, '#1b0c38', 0.4)}" stroke-width="4.5" stroke-linejoin="round" paint-order="stroke"` : '';
  const plate = gradient('a', [
    [0, light],
    [0.52, mix(light, full, 0.45)],
    [0.53, mix(light, full, 0.72)],
    [1, full],
  ]);
  save(
    `honor_${id}`,
    width,
    60,
    `0 0 ${width} 60`,
    plate,
    `<path d="M0 16H34V56H0L11 36ZM${width} 16H${width - 34}V56H${width}L${width - 11} 36Z" fill="${edge}"/>
<rect x="17" y="5" width="${width - 34}" height="46" rx="12" fill="url(#a)" stroke="${edge}" stroke-width="2.5"/>
<rect x="22" y="9.5" width="${width - 44}" height="37" rx="8.5" fill="none" stroke="#fff" stroke-opacity=".6" stroke-width="1.5"/>
<circle cx="41" cy="28" r="21" fill="${edge}"/><circle cx="41" cy="28" r="17.5" fill="${isWhite ? mix(full, edge, 0.7) : 'url(#a)'}"/>
${appIcon(icon, 41, 28, 0.48, letters)}
<text x="${(width + 42) / 2}" y="${28 + size * 0.36}" text-anchor="middle" font-family="Noto Sans CJK JP" font-weight="900" font-size="${size}" letter-spacing="1" fill="${letters}"${outline}>${title}</text>`,
  );
};
for (const line of fs.readFileSync(process.argv[2] || `${root}/sandbox/master/profile/MstHonor.txt`, 'utf8').split('\n')) {
  const [, id, category, title] = line.match(/^(\d+)\s+([A-Za-z]*)\s*"([^"]*)"/) || [];
  if (id) drawHonor(+id, category || 'CharacterBirthday', title);
}

// Pins.

const enamel = {
  reel: [
    '#6F59F0',
    '<circle cx="36" cy="36" r="24" fill="#C9B8FF"/><g fill="#43308F"><circle cx="36" cy="23" r="6.500"/><circle cx="48" cy="32" r="6.500"/><circle cx="43.500" cy="46" r="6.500"/><circle cx="28.500" cy="46" r="6.500"/><circle cx="24" cy="32" r="6.500"/><circle cx="36" cy="36" r="3"/></g>',
  ],
  wheel: [
    '#3A2490',
    '<g stroke="#C9B3FF" stroke-width="2.400" fill="none"><circle cx="36" cy="34" r="18"/><path d="M36 16V52M18 34H54M23 21L49 47M49 21L23 47"/></g><path d="M36 34L26 60M36 34L46 60" stroke="#FF9CE0" stroke-width="4" stroke-linecap="round"/><g><circle cx="36" cy="16" r="5" fill="#FF6991"/><circle cx="54" cy="34" r="5" fill="#FFC02D"/><circle cx="36" cy="52" r="5" fill="#33CFE8"/><circle cx="18" cy="34" r="5" fill="#7FDB6A"/></g>',
  ],
  snow: [
    '#7FB4F0',
    '<circle cx="36" cy="48" r="15" fill="#fff"/><circle cx="36" cy="28" r="11.500" fill="#fff"/><path d="M25 35q11 6 22 0v5q-11 6-22 0Z" fill="#FF5C4A"/><circle cx="32" cy="26" r="1.900" fill="#2a1f3f"/><circle cx="40" cy="26" r="1.900" fill="#2a1f3f"/><path d="M36 28l9 2.500-9 1.500Z" fill="#FF9A3A"/><path d="M30 14H42L44 19H28Z" fill="#43308F"/>',
  ],
  mic: [
    '#FD1493',
    '<rect x="26" y="12" width="20" height="32" rx="10" fill="#F0EDFF"/><path d="M26 22H46M26 29H46M36 12V44" stroke="#9B8FD0" stroke-width="2"/><path d="M19 34a17 17 0 0 0 34 0M36 51V60M27 60H45" stroke="#FFE38A" stroke-width="4" fill="none" stroke-linecap="round"/>',
  ],
  clap: [
    '#2B2440',
    '<path d="M15 32H57V56H15Z" fill="#fff"/><path d="M13 22L55 12 57 20 15 30Z" fill="#FFE38A"/><path d="M21 20l7 6M32 17.500l7 6M43 15l7 6" stroke="#2B2440" stroke-width="4"/><path d="M22 40H50M22 48H42" stroke="#B9B4E2" stroke-width="4" stroke-linecap="round"/>',
  ],
  star: [
    '#27408F',
    '<path d="M36 12l7 15 16 2-12 11 3 16-14-8-14 8 3-16-12-11 16-2Z" fill="#FFE38A"/><path d="M36 12l7 15 16 2-12 11-11-5Z" fill="#FFC24A"/><path d="M16 18l1.500 4 4 1.500-4 1.500-1.500 4-1.500-4-4-1.500 4-1.500ZM56 50l1.200 3.500 3.500 1.200-3.500 1.200-1.200 3.500-1.200-3.500-3.500-1.200 3.500-1.200Z" fill="#fff"/>',
  ],
  donut: [
    '#8FE0D0',
    '<circle cx="36" cy="37" r="22" fill="#D9924E"/><path d="M36 17c13 0 21 9 20 19-1 6-4 4-7 8s-6 2-9 5-7 0-10-2-6 1-9-4-5-3-5-8c0-11 8-18 20-18Z" fill="#FF8BB8"/><circle cx="36" cy="35" r="7.500" fill="#8FE0D0"/><path d="M24 26l4 3M46 24l-3 4M51 36l-5 1M22 38l4-2M33 21l3 3M44 45l-2-4" stroke="#fff" stroke-width="3" stroke-linecap="round"/>',
  ],
  puppy: [
    '#8CCB6E',
    '<path d="M18 26C10 24 8 40 16 46M54 26C62 24 64 40 56 46" fill="#8A5A34" stroke="#8A5A34" stroke-width="8" stroke-linejoin="round"/><path d="M16 38C16 24 24 18 36 18S56 24 56 38 48 57 36 57 16 52 16 38Z" fill="#E8B37A"/><ellipse cx="36" cy="46" rx="12" ry="9" fill="#FFF0DC"/><ellipse cx="36" cy="41.500" rx="4.500" ry="3.200" fill="#3A2418"/><circle cx="27" cy="34" r="3" fill="#3A2418"/><circle cx="45" cy="34" r="3" fill="#3A2418"/><path d="M30 47q6 6 12 0" stroke="#3A2418" stroke-width="2.400" fill="none" stroke-linecap="round"/>',
  ],
  megaphone: [
    '#6F59F0',
    '<path d="M16 32L48 18V54L16 42Z" fill="#FFD65C"/><path d="M16 37L48 37V54L16 42Z" fill="#E89A2C"/><ellipse cx="48" cy="36" rx="6" ry="18" fill="#FFF0B8"/><path d="M22 43L26 57H33L29 45Z" fill="#C9781C"/><path d="M57 28l6-4M59 36h7M57 44l6 4" stroke="#fff" stroke-width="3" stroke-linecap="round"/>',
  ],
  fish: [
    '#9ADDF5',
    '<path d="M14 36C20 24 34 22 44 32L58 22Q54 36 58 50L44 40C34 50 20 48 14 36Z" fill="#FF5C3C"/><path d="M28 26C34 18 42 20 44 26L38 30ZM30 46C34 54 40 52 42 47Z" fill="#FF9A5C"/><circle cx="23" cy="34" r="3.500" fill="#fff"/><circle cx="22.500" cy="34" r="1.800" fill="#2a1f3f"/><path d="M33 30q4 6 0 12" stroke="#FFD0A0" stroke-width="2" fill="none"/><circle cx="16" cy="20" r="3" fill="none" stroke="#fff" stroke-width="2"/><circle cx="22" cy="14" r="2" fill="none" stroke="#fff" stroke-width="1.600"/>',
  ],
  letter: [
    '#A553EB',
    '<rect x="13" y="22" width="46" height="32" rx="4" fill="#FFF6E8"/><path d="M14 24L36 42 58 24" fill="none" stroke="#E0C8B0" stroke-width="3"/><circle cx="36" cy="41" r="7" fill="#E0345C"/><path d="M36 36l1.500 3.200 3.500.4-2.600 2.400.7 3.500-3.100-1.700-3.100 1.700.7-3.500-2.600-2.400 3.500-.4Z" fill="#FFD0DC"/>',
  ],
};
const pins = {
  1: 'reel',
  2: 'clap',
  3: 'star',
  4: 'donut',
  5: 'puppy',
  6: 'megaphone',
  7: 'snow',
  8: 'fish',
  9: 'letter',
  11: 'mic',
  12: 'wheel',
};
const drawPin = (id, [color, art]) =>
  save(
    `pin_icon_${id}`,
    128,
    128,
    '0 0 72 72',
    gradient(
      'a',
      [
        [0, '#FFF6CF'],
        [0.5, '#F2B445'],
        [1, '#A8651F'],
      ],
      'x2=".4" y2="1"',
    ) + '<clipPath id="b"><circle cx="36" cy="36" r="30"/></clipPath>',
    `<circle cx="36" cy="36" r="34.5" fill="url(#a)"/><g clip-path="url(#b)"><circle cx="36" cy="36" r="30" fill="${color}"/>${art}
<path d="M8 30Q12 8 40 6 22 14 16 36Z" fill="#fff" opacity=".34"/></g>`,
  );
for (const [id, name] of Object.entries(pins)) drawPin(id, enamel[name]);
/// A birthday cake in the character's colour.
for (let id = 1; id <= 21; ++id) {
  const { theme } = person(id);
  const cream = mix(theme, '#ffffff', 0.55);
  drawPin(100 + id, [
    mix(theme, '#ffffff', 0.25),
    `<path d="M15 42H57V58Q36 64 15 58Z" fill="#FFF3DC"/><path d="M15 42Q36 50 57 42V48Q52 54 47 48 41 56 36 49 31 56 25 48 20 54 15 48Z" fill="${mix(theme, '#1b0c38', 0.15)}"/>
<ellipse cx="36" cy="42" rx="21" ry="6" fill="${cream}"/><rect x="33.500" y="25" width="5" height="16" rx="1.500" fill="#fff"/><path d="M33.500 30L38.500 27M33.500 36L38.500 33" stroke="${theme}" stroke-width="2"/><path d="M36 12Q42 19 39 23 36 26 33 23 30 19 36 12Z" fill="#FFD65C"/><circle cx="24" cy="41" r="3.500" fill="#FF4E6A"/><circle cx="48" cy="41" r="3.500" fill="#FF4E6A"/>`,
  ]);
}

// Skills: a sign on the colour of what it does.

const grounds = {
  score: ['#FFD76A', '#F08A2C'],
  combo: ['#FF9CF2', '#C437BC'],
  sun: ['#FF9A8A', '#E0344A'],
  moon: ['#7FC8FF', '#3A6CF4'],
  star: ['#FFE27A', '#7DBE3A'],
  heart: ['#FFB3CC', '#F0487E'],
  guard: ['#8FE8D0', '#1F9A8A'],
  time: ['#B9B0FF', '#6F59F0'],
  change: ['#8FE0FF', '#13A0E8'],
  clear: ['#D5D5FF', '#7B70C9'],
  make: ['#FFC38A', '#E8662C'],
};
const autoSkills = {
  1: ['score', 'up'],
  2: ['combo', 'plus'],
  3: ['sun', 'sun'],
  4: ['moon', 'moon'],
  5: ['star', 'star'],
  6: ['heart', 'heart'],
  7: ['guard', 'lock'],
  8: ['time', 'refresh'],
  9: ['time', 'bolt'],
  10: ['change', 'repeat'],
};
const spSkills = {
  2: ['star', 'sparkle'],
  3: ['change', 'swap'],
  4: ['change', 'refresh'],
  6: ['score', 'coin'],
  7: ['make', 'film'],
  8: ['score', 'chart'],
  9: ['time', 'bolt'],
  10: ['change', 'shuffle'],
  11: ['change', 'swap'],
  13: ['combo', 'repeat'],
  14: ['heart', 'heart'],
  15: ['clear', 'grid'],
  16: ['clear', 'diamond'],
  17: ['clear', 'magic'],
  18: ['change', 'next'],
  19: ['score', 'swap'],
  20: ['clear', 'shuffle'],
  21: ['heart', 'bolt'],
  22: ['heart', 'bell'],
  23: ['clear', 'sparkle'],
  24: ['make', 'reel'],
  25: ['make', 'forward'],
  26: ['make', 'up'],
  27: ['make', 'expand'],
};
const drawSkill = (name, [ground, icon]) => {
  const [light, full] = grounds[ground];
  const defs = gradient('a', [
    [0, light],
    [1, full],
  ]);
  const shadow = appIcon(icon, 48, 51, 1.15, mix(full, '#1b1148', 0.45)).replace('<g ', '<g opacity=".45" ');
  save(
    name,
    96,
    96,
    '0 0 96 96',
    defs,
    `<rect x="2" y="2" width="92" height="92" rx="24" fill="url(#a)"/><path d="M26 2H70Q94 2 94 26V34Q48 46 2 34V26Q2 2 26 2Z" fill="#fff" opacity=".2"/>
<rect x="4" y="4" width="88" height="88" rx="22" fill="none" stroke="#fff" stroke-opacity=".55" stroke-width="2.5"/>${shadow}${appIcon(icon, 48, 48, 1.15)}`,
  );
};
for (const [id, look] of Object.entries(autoSkills)) drawSkill(`skill_icon_${id}_${id}`, look);
for (const [id, look] of Object.entries(spSkills)) drawSkill(`skill_icon_${id}_1`, look);

// Where a campaign helps: puzzles, spins, cards.
drawSkill('camp_detail_icon_1', ['change', 'puzzle']);
drawSkill('camp_detail_icon_2', ['combo', 'film']);
drawSkill('camp_detail_icon_3', ['score', 'card']);

// Rewards that are no items.
drawSkill('normal_item_icon_bgm', ['time', 'music']);
drawSkill('normal_item_icon_honor', ['score', 'crown']);
drawSkill('normal_item_icon_liveclip', ['change', 'film']);
drawSkill('normal_item_icon_voice', ['heart', 'volume']);

// What stamps a day of a login bonus.
['sparkle', 'star', 'heart', 'crown'].forEach((icon, i) => {
  const ink = ['#FF5C8A', '#FF7A4A', '#F0487E', '#E8403C'][i];
  save(
    `login_bonus_stamp_${i + 1}`,
    160,
    160,
    '0 0 160 160',
    '',
    `<g transform="rotate(-14 80 80)" opacity=".94"><circle cx="80" cy="80" r="70" fill="none" stroke="${ink}" stroke-width="9"/><circle cx="80" cy="80" r="57" fill="none" stroke="${ink}" stroke-width="3.5"/>
${appIcon(icon, 80, 58, 0.95, ink)}<text x="80" y="118" text-anchor="middle" font-family="Noto Sans CJK JP" font-weight="900" font-size="31" fill="${ink}">受取済</text></g>`,
  );
});

// A birthday's login bonus: balloons, what presents lie on, and what sticks to each day.
['#FF6991', '#FFC02D', '#33C8E8', '#A98CFF'].forEach((color, i) =>
  save(
    `birthday_balloon_${i + 1}`,
    160,
    240,
    '0 0 160 240',
    `<radialGradient id="a" cx=".36" cy=".3" r=".8"><stop offset="0" stop-color="${mix(color, '#ffffff', 0.6)}"/><stop offset=".5" stop-color="${color}"/><stop offset="1" stop-color="${mix(color, '#3a1a6a', 0.3)}"/></radialGradient>`,
    `<path d="M80 166Q66 196 84 214T78 238" fill="none" stroke="#fff" stroke-width="3"/><path d="M80 156L70 172H90Z" fill="${mix(color, '#3a1a6a', 0.3)}"/><ellipse cx="80" cy="84" rx="64" ry="76" fill="url(#a)"/><path d="M40 66Q46 34 72 26" fill="none" stroke="#fff" stroke-width="9" stroke-linecap="round" opacity=".8"/>`,
  ),
);
save(
  'birthday_present_base',
  180,
  180,
  '0 0 180 180',
  gradient('a', [
    [0, '#FFFFFF'],
    [1, '#FFE6F0'],
  ]),
  `<rect x="8" y="10" width="164" height="164" rx="40" fill="#C86A9A" opacity=".35"/><rect x="8" y="6" width="164" height="164" rx="40" fill="url(#a)"/><rect x="16" y="14" width="148" height="148" rx="33" fill="none" stroke="#FF9CC4" stroke-width="3.5" stroke-dasharray="2 11" stroke-linecap="round"/>`,
);
const sticker = (name, shapes) =>
  save(
    `birthday_sticker_${name}`,
    160,
    160,
    '0 0 72 72',
    '',
    `<g stroke="#fff" stroke-width="9" stroke-linejoin="round">${shapes}</g>${shapes}`,
  );
sticker(
  'cake',
  '<path d="M15 40H57V58Q36 64 15 58Z" fill="#FFF3DC"/><path d="M15 40Q36 48 57 40V48Q52 54 47 48 41 56 36 49 31 56 25 48 20 54 15 48Z" fill="#FF8AB0"/><rect x="33.5" y="22" width="5" height="18" rx="1.5" fill="#8AD0FF"/><path d="M36 10Q42 17 39 21 36 24 33 21 30 17 36 10Z" fill="#FFC24A"/>',
);
sticker(
  'flower',
  `${[0, 72, 144, 216, 288].map(a => `<ellipse cx="36" cy="21" rx="10" ry="13" transform="rotate(${a} 36 36)" fill="#FF9CC4"/>`).join('')}<circle cx="36" cy="36" r="8" fill="#FFD65C"/>`,
);
sticker('letter', enamel.letter[1]);
