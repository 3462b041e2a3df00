// node draw/small/stickers.js: the stickers that people send one another in stories.
const fs = require('fs');
const path = require('path');
const { dressed, page } = require('../outfits.js');
const { type } = require('../kit.js');

// card, words, ground, letters, face, arm
const stickers = {
  coming: [15, ['いま', 'いくね！'], ['#FFD6E4', '#F287AC'], '#B53364', { eyes: 'happy', mouth: 'laugh', brows: 'up' }],
  thanks: [1, ['ありが', 'とう！'], ['#FFD9C9', '#F0715F'], '#A32C2C', { eyes: 'happy', mouth: 'open', brows: 'soft' }],
  'good-night': [7, ['おやすみ', 'なさい'], ['#C9D4FF', '#6C7BE0'], '#2F3A96', { eyes: 'calm', mouth: 'soft', brows: 'soft' }],
  please: [4, ['おねがい', 'っ！'], ['#FFE9B8', '#F2A93B'], '#9A5312', { eyes: 'wink', mouth: 'grin', brows: 'worry' }],
  great: [17, ['さい', 'こう！'], ['#C6F5E4', '#2FB893'], '#0E6B58', { eyes: 'wink', mouth: 'open', brows: 'up' }],
  congratulations: [10, ['おめで', 'とう！'], ['#E6D4FF', '#9A6CE0'], '#53309A', { eyes: 'happy', mouth: 'soft', brows: 'soft' }],
};
for (const [name, [card, words, [light, full], dark, face]] of Object.entries(stickers)) {
  const draw = () => {
    const letters = words
      .map((line, i) => {
        const d = type('pop', line, 350, 132 + i * 66 - (words.length - 1) * 8, line.length > 3 ? 52 : 58);
        return `<path d="${d}" fill="#fff" stroke="${dark}" stroke-width="13" stroke-linejoin="round" paint-order="stroke"/>`;
      })
      .join('');
    return (
      `<clipPath id="shape"><path d="M152 5H392A147 147 0 0 1 539 152V240A59 59 0 0 1 480 299H152A147 147 0 0 1 152 5Z"/></clipPath>` +
      `<linearGradient id="ground" x1="0" y1="0" x2="0.4" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${full}"/></linearGradient>` +
      `<g clip-path="url(#shape)"><path d="M0 0H544V304H0Z" fill="url(#ground)"/>` +
      dressed(card, { at: [150, 150], k: 0.98, roll: -4, turn: 0.2, head: { yaw: 0.25, ...face } }) +
      `</g><path d="M152 5H392A147 147 0 0 1 539 152V240A59 59 0 0 1 480 299H152A147 147 0 0 1 152 5Z" fill="none" stroke="#fff" stroke-width="10"/>` +
      `<g transform="rotate(-7 380 160)">${letters}</g>`
    );
  };
  const svg = page(draw, { shade: '#5a2040', size: [544, 304] });
  fs.writeFileSync(path.join(__dirname, `../../../../content/pictures/stories/sticker-${name}.svg`), svg);
}
