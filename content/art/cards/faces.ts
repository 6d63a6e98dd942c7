// The parts of a card around its picture: paper, name plate, stars, back. Also the vinyl records that stand for the
// albums.
import { drawing, group, inner, type Picture, sticker } from '../pictures';
import { mix, times } from './drawn';

/** Left and upper edge, width and height of a card. */
const CARD = [-101, -147, 202, 294] as const;
const fade = (id: string, ...tones: readonly string[]) =>
  `<linearGradient id="${id}" x1="0" y1="0" x2=".35" y2="1">${tones.map((tone, i) => `<stop offset="${i / (tones.length - 1)}" stop-color="${tone}"/>`).join('')}</linearGradient>`;
const slab = (lip: string, face: string, edge: string, more = '') =>
  `<rect x="-101" y="-147" width="202" height="294" rx="23" fill="${lip}"/><rect x="-101" y="-147" width="202" height="288" rx="23" fill="${face}"/>${more}<rect x="-98.500" y="-144.500" width="197" height="283" rx="20.500" fill="none" stroke="${edge}" stroke-width="3"/>`;
const STAR =
  'M0 -11.500L3.500 -4Q4 -3.300 4.800 -3.200L12 -2.300L6.600 2.900Q6 3.500 6.200 4.400L7.500 11.500L1 7.900Q0 7.400 -1 7.900L-7.500 11.500L-6.200 4.400Q-6 3.500 -6.600 2.900L-12 -2.300L-4.800 -3.200Q-4 -3.300 -3.500 -4z';
const star = (face: string, outline: string, shine = '#FFFFFF') =>
  `<path d="${STAR}" fill="${outline}" stroke="${outline}" stroke-width="5.500" stroke-linejoin="round" transform="translate(0 1)"/><path d="${STAR}" fill="${face}" stroke="${face}" stroke-width="1.500" stroke-linejoin="round"/><path d="M-7 -2.500Q-3 -2 -1.500 -7.500" fill="none" stroke="${shine}" stroke-width="2.200" stroke-linecap="round" stroke-opacity=".85"/>`;

/** Diagonal reflections on foil. */
const sheen = (strength: number) =>
  `<clipPath id="face"><rect x="-98" y="-144" width="196" height="282" rx="20"/></clipPath><g clip-path="url(#face)" fill="#fff">${times(3, (i) => `<path d="M${-150 + i * 96} 150L${-30 + i * 96} -150h${[26, 12, 34][i]}L${-124 + i * 96 + (i ? 10 : 0)} 150z" fill-opacity="${strength}"/>`)}</g>`;

const papers = {
  /** The paper of a card: plain, silver or gold. Only gold has a glow outside of its edge. */
  card_bg_0: drawing('card-paper', CARD, fade('p', '#FFFFFF', '#FFF3DF') + slab('#E9BC84', 'url(#p)', '#F8DAAE')),
  card_bg_1: drawing(
    'card-silver',
    CARD,
    fade('p', '#FFFFFF', '#CFE6F6', '#F4FBFF', '#A9CDE6') + slab('#6F9CC0', 'url(#p)', '#FFFFFF', sheen(0.32)),
  ),
  card_bg_2: drawing(
    'card-gold',
    [-117, -163, 234, 326],
    `<filter id="halo" x="-20%" y="-20%" width="140%" height="140%"><feGaussianBlur stdDeviation="6"/></filter><rect x="-104" y="-150" width="208" height="300" rx="26" fill="#FFD34A" fill-opacity=".85" filter="url(#halo)"/>${fade('p', '#FFF6B8', '#FFC93D', '#FFF0A0', '#F59A1E')}${slab('#C46A14', 'url(#p)', '#FFF9D0', sheen(0.36))}`,
    { whole: true },
  ),
};

/** Colours behind the name plate. The column `bgColour` in the tables of cards has the index of a card's colour. */
const feet = ['#E2B27E', '#6CC65A', '#4FA9EE', '#9A78DC', '#FF9A3C', '#B97A52', '#F5789C'];
const plate =
  '<rect x="-84" y="-30" width="168" height="37" rx="12" fill="#FFFDF7"/><path d="M-73 -28.500H73" stroke="#fff" stroke-width="3" stroke-linecap="round"/>';
const FOOT = [-91, -37, 182, 74] as const;
const foot = (match: number, colour: string) => {
  const deep = mix(colour, '#5A2A8C', 0.16);
  const ground = `${fade('f', mix(colour, '#FFFFFF', 0.28), colour, deep)}<rect x="-91" y="-37" width="182" height="74" rx="14" fill="url(#f)"/>`;
  const pattern =
    match === 1
      ? '<path d="M-80 22H-28M28 22H80" stroke="#fff" stroke-opacity=".55" stroke-width="2.500" stroke-linecap="round" stroke-dasharray="7 6"/>'
      : `<path d="M-91 22q7.600 -9 15.200 0t15.200 0t15.200 0t15.200 0t15.200 0t15.200 0t15.200 0t15.200 0t15.200 0t15.200 0t15.200 0t15.200 0V26Q91 37 77 37H-77Q-91 37 -91 26z" fill="#fff" fill-opacity=".2"/>`;
  return ground + pattern + plate;
};
const gilded = (match: number) =>
  `${fade('g', '#FFF3B0', '#FFB928', '#FFF0A0', '#E88A14')}<rect x="-84" y="-30" width="168" height="37" rx="12" fill="none" stroke="url(#g)" stroke-width="3.500"/>${[-1, 1].map((side) => group(`translate(${side * 84} ${match === 1 ? -11.5 : 7}) scale(.72)`, star('#FFD84A', '#A8560E'))).join('')}`;

const backs = [
  [],
  [
    ['#A9E6D4', '#5DBFA9', '#2F8C7C'],
    ['#D3E8F8', '#8DB8DA', '#5685AE'],
    ['#FFE9A0', '#FFBE3C', '#C46A14'],
  ],
  [
    ['#FFBDAE', '#F5786E', '#B23A48'],
    ['#DDD0FA', '#A388DE', '#6B4FAE'],
    ['#FFE3A0', '#FF9F45', '#B8501A'],
  ],
] as const;
const emblems = ['', '1f3e1', '1f390'];
const back = (match: 1 | 2, type: 0 | 1 | 2) => {
  const [light = '', middle = '', deep = ''] = backs[match][type] ?? [];
  const pattern = times(9, (row) =>
    times(6, (i) =>
      group(
        `translate(${-100 + i * 40 + (row % 2) * 20} ${-128 + row * 33}) scale(.42)`,
        `<path d="${STAR}" fill="#fff" fill-opacity=".26"/>`,
      ),
    ),
  );
  return drawing(
    `card-back-${match}-${type}`,
    CARD,
    `${fade('b', light, middle)}${slab(deep, 'url(#b)', '#FFFFFF', `<clipPath id="c"><rect x="-98" y="-144" width="196" height="282" rx="20"/></clipPath><g clip-path="url(#c)">${pattern}</g>`)}
<rect x="-86" y="-132" width="172" height="258" rx="13" fill="none" stroke="#fff" stroke-opacity=".8" stroke-width="2.500" stroke-dasharray="9 6" stroke-linecap="round"/>
<circle r="58" cy="8" fill="${deep}" fill-opacity=".35"/><circle r="56" cy="2" fill="#FFF9EC"/><circle r="49" cy="2" fill="none" stroke="${middle}" stroke-width="3"/>${sticker(emblems[match] ?? '', 0, 1, 76)}`,
  );
};
const types = [0, 1, 2] as const;
const sides = [1, 2] as const;
const stones = [
  ['#FFF3DF', '#8C5A45'],
  ['#E4F3FF', '#3E6A94'],
  ['#FFE06A', '#9A4E12'],
] as const;
const PIP = [-16, -15, 32, 32] as const;

/** A card with a question mark instead of a picture, in the colours of its rarity. */
const unknown = (type: 0 | 1 | 2) => {
  const [light = '', middle = '', deep = ''] = backs[1][type] ?? [];
  return drawing(
    `card-common-${type}`,
    CARD,
    `${fade('u', '#FFFFFF', light, middle)}${slab(deep, 'url(#u)', '#FFFFFF', sheen(0.3))}${group('translate(0 -8) scale(5.200)', star('#FFD84A', '#9A4E12'))}<path data-text="?" data-size="74" transform="translate(0 22)" fill="#9A4E12"/>`,
  );
};

const entriesOf = <T extends string>(list: readonly (readonly [T, Picture])[]) => Object.fromEntries(list);

export const cardFrames: { readonly [name: string]: Picture } = {
  ...papers,
  ...entriesOf(
    sides.flatMap((match) =>
      feet.map(
        (colour, i) =>
          [`card_bottom_${match}_${i}`, drawing(`card-foot-${match}-${i}`, FOOT, foot(match, colour))] as const,
      ),
    ),
  ),
  ...entriesOf(
    sides.map(
      (match) =>
        [
          `card_bottom_cover_${match}`,
          drawing(`card-gilded-${match}`, [-101, -41, 202, 82], gilded(match), { whole: true }),
        ] as const,
    ),
  ),
  moon_real: drawing('card-star', PIP, star('#FFD23C', '#8C3F12'), { whole: true }),
  ...entriesOf(
    sides.flatMap((match) =>
      types.map(
        (type) =>
          [
            `moon_${match}_${type}`,
            drawing(
              `card-star-${match}-${type}`,
              PIP,
              star(stones[type][0], match === 1 ? stones[type][1] : mix(stones[type][1], '#6B2F7A', 0.4)),
              { whole: true },
            ),
          ] as const,
      ),
    ),
  ),
  /** The label "new" on cards and card groups. */
  tag_new: drawing(
    'tag-new',
    [-34, -20, 68, 40],
    `${fade('n', '#FF8C7A', '#E8403E')}<rect x="-32" y="-16" width="64" height="34" rx="15" fill="#A8242E"/><rect x="-32" y="-18" width="64" height="32" rx="15" fill="url(#n)" stroke="#fff" stroke-width="3"/><path data-text="新" data-size="22" transform="translate(0 6)" fill="#fff"/>`,
  ),
  tag_season: drawing(
    'tag-season',
    [-22, -24, 44, 48],
    `<path d="M-17 -20H17V19L0 10L-17 19z" fill="#fff" stroke="#fff" stroke-width="7" stroke-linejoin="round"/>${fade('s', '#B79CF5', '#7B56C8')}<path d="M-17 -20H17V19L0 10L-17 19z" fill="url(#s)" stroke="#7B56C8" stroke-width="1" stroke-linejoin="round"/>${sticker('1f390', 0, -6, 27)}`,
  ),
  tag_count: drawing(
    'tag-count',
    [-25, -25, 50, 50],
    `${fade('k', '#7FD0FF', '#2F8FE0')}<circle r="21" cy="2" fill="#1A5AA0"/><circle r="21" fill="url(#k)" stroke="#fff" stroke-width="3.500"/>`,
  ),
  /** The white bubble behind the amount of energy that a new card gives. */
  bubble_energy: drawing(
    'bubble-energy',
    [-52, -30, 104, 62],
    `<path d="M-12 18L0 30L12 18z" fill="#fff"/><rect x="-48" y="-26" width="96" height="46" rx="23" fill="#fff" stroke="#F8DAAE" stroke-width="3"/>`,
  ),
  /** Darkens the cover of a card group that is not open yet. */
  group_veil: drawing(
    'group-veil',
    [-91, -102, 182, 204],
    '<rect x="-90" y="-101" width="180" height="202" rx="14" fill="#5A2F52" fill-opacity=".55"/>',
    { whole: true },
  ),
  group_done: drawing(
    'group-done',
    [-42, -42, 84, 84],
    `${fade('d', '#A6E668', '#57B83C')}<circle r="36" cy="3" fill="#24701F"/><circle r="36" fill="url(#d)" stroke="#fff" stroke-width="5"/><path d="M-16 1L-4 13L18 -12" fill="none" stroke="#fff" stroke-width="9" stroke-linecap="round" stroke-linejoin="round"/>`,
  ),
};
export const cardBacks = entriesOf(
  sides.flatMap((match) => types.map((type) => [`card_back_${match}_${type}`, back(match, type)] as const)),
);
export const unknownCards = entriesOf(types.map((type) => [`card_common_${type}`, unknown(type)] as const));

const flag = (name: string, code: string, tones: readonly [string, string]) =>
  drawing(
    name,
    [-30, -24, 60, 50],
    `${fade('t', ...tones)}<rect x="-27" y="-19" width="54" height="42" rx="14" fill="${mix(tones[1], '#4A2A3C', 0.35)}"/><rect x="-27" y="-22" width="54" height="42" rx="14" fill="url(#t)" stroke="#fff" stroke-width="3"/>${sticker(code, 0, -1, 32)}`,
  );
/** Labels of card groups from the cooking contest and from commissions. */
export const groupTags = {
  activity_tag_11: flag('tag-chef', '1f373', ['#FFD36B', '#FF8C3C']),
  activity_tag_12: flag('tag-commission', '1f4dc', ['#9FDDCB', '#35A995']),
};

/** Returns a vinyl record with `picture` on its label. `colour` is the colour of the vinyl. */
export const disc = (name: string, picture: Picture, colour: string): Picture => {
  const [light, middle, deep] = [0.12, 0.34, 0.56].map((share) => mix(colour, '#5A2350', share));
  const grooves = times(
    6,
    (i) =>
      `<circle r="${106 + i * 6.5}" fill="none" stroke="#fff" stroke-opacity="${i % 2 ? 0.14 : 0.26}" stroke-width="1.500"/>`,
  );
  const shine = [0, 180].map(
    (turn) =>
      `<path d="M0 0L-62 -132A146 146 0 0 1 2 -146z" fill="#fff" fill-opacity=".24" transform="rotate(${turn})"/>`,
  );
  const label = `<clipPath id="label"><circle r="93"/></clipPath><g clip-path="url(#label)">${group('translate(0 101) scale(1.060)', inner(picture))}</g>`;
  return drawing(
    name,
    [-150, -150, 300, 300],
    `<radialGradient id="vinyl"><stop offset=".6" stop-color="${middle}"/><stop offset=".93" stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></radialGradient><circle r="146" cy="2" fill="${deep}"/><circle r="145" fill="url(#vinyl)"/>${grooves}${shine.join('')}<circle r="99" fill="#FFFDF7"/>${label}<circle r="9" fill="#FFF7E8" stroke="${deep}" stroke-opacity=".5" stroke-width="2.500"/>`,
  );
};
