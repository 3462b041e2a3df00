// hi: lit from above; glow: the light that comes out below; seam: the dark edge
module.exports = [
  { n: 1, name: 'red', shape: 'sun', hi: '#FF8B7E', base: '#F5304F', deep: '#D11247', glow: '#FF9A5C', seam: '#6E0B36' },
  { n: 2, name: 'pink', shape: 'heart', hi: '#FFB8F3', base: '#F56BDD', deep: '#D640C4', glow: '#FFC4E6', seam: '#7A1A78' },
  { n: 3, name: 'lightblue', shape: 'drop', hi: '#C4FFF8', base: '#3FE0EA', deep: '#12B4D6', glow: '#C9FFF0', seam: '#075E7E' },
  { n: 4, name: 'blue', shape: 'moon', hi: '#86B4FF', base: '#3A6CF4', deep: '#2746D2', glow: '#6FC4FF', seam: '#151E78' },
  { n: 5, name: 'yellow', shape: 'star', hi: '#FFF3A0', base: '#FFC81F', deep: '#FF9D1C', glow: '#FFF0A0', seam: '#8A3F07' },
  { n: 6, name: 'green', shape: 'gem', hi: '#C9F78C', base: '#5CCB4C', deep: '#1FA15A', glow: '#CFFF8C', seam: '#0B5034' },
];
