// Draws the picture of a card from one line of text:
//
// 'beach noon petals | 🐰 -20 14 100 wave | 🦀 44 10 34 r-8'
//
// The first part is the place, the time of day or the weather, and effects in the air. The other parts are objects from
// back to front: emoji, x of its centre, y of its foot, size, options. The picture is 182 x 204 pixels. The middle of
// its lower edge is at (0, 0), and y points up. Options:
//   r12    rotated by 12 degrees
//   flip   mirrored
//   air    without a shadow on the ground
//   glow   shines
//   far    pale and blurred
//   near   in front of everything, out of focus
//   over   in front of the water or the counter
//   head   only the head of a character
// Characters have a pose: stand, up, wave, hug, point or wide. They can also sit (`sits`) and tilt the head (`nod8`).
import { drawing, group, type Picture, sticker } from '../pictures';
import {
  cloud,
  disc,
  dot,
  fade,
  faded,
  mix,
  type Random,
  randomOf,
  resetGradientIds,
  shine,
  spark,
  times,
} from './drawn';
import { FRIEND_HEIGHT, friend, isFriend, isPose, type Pose } from './friends';
import { type Hour, type Light, lights } from './light';
import { codeOf, type VisibleArea } from './measure';
import { type Place, type PlaceName, places } from './places';

export const WIDTH = 182;
export const HEIGHT = 204;

const between = (random: Random, from: number, to: number) => from + random() * (to - from);
const [LEFT, RIGHT] = [-WIDTH / 2, WIDTH / 2];

/** Returns a random position outside of the area where faces usually are. */
function aside(random: Random): readonly [x: number, y: number] {
  const [x, y] = [between(random, LEFT, RIGHT), between(random, -200, -14)];
  return Math.abs(x) < 74 && y > -136 && y < -52 ? aside(random) : [x, y];
}

/** Effects in the air, by their name in the text of a scene. */
const airEffects: { readonly [name: string]: (random: Random, light: Light) => string } = {
  snow: (random) =>
    times(34, (i) =>
      dot(
        between(random, LEFT, RIGHT),
        between(random, -200, -6),
        i % 6 ? between(random, 0.9, 2.2) : between(random, 3, 5),
        '#FFFFFF',
        `fill-opacity="${i % 6 ? 0.9 : 0.45}"`,
      ),
    ),
  rain: (random) =>
    times(34, () => {
      const [x, y] = [between(random, LEFT, RIGHT + 20), between(random, -210, -10)];
      return `<path d="M${x.toFixed(1)} ${y.toFixed(1)}l-4 17" stroke="#FFFFFF" stroke-opacity=".55" stroke-width="1.4" stroke-linecap="round"/>`;
    }),
  petals: (random) =>
    times(15, () =>
      group(
        `translate(${aside(random).map(Math.round).join(' ')}) rotate(${Math.round(random() * 360)}) scale(${between(random, 0.7, 1.5).toFixed(2)})`,
        '<path d="M0 -4Q5 -3 4 2Q2 5 0 3.500Q-4 4 -4 0Q-4 -4 0 -4z" fill="#FFC2D8"/><path d="M0 -3Q2 0 0 3" fill="none" stroke="#FF8FB3" stroke-width=".8"/>',
      ),
    ),
  leaves: (random) =>
    times(11, (i) =>
      group(
        `translate(${aside(random).map(Math.round).join(' ')}) rotate(${Math.round(random() * 360)})`,
        `<path d="M0 -6Q6 -1 0 6Q-6 -1 0 -6z" fill="${['#FF9A4A', '#FFC84A', '#E8664A'][i % 3]}"/>`,
      ),
    ),
  bubbles: (random) =>
    times(14, () => {
      const [x, y] = aside(random);
      const size = between(random, 2.5, 8);
      return `${dot(x, y, size, '#FFFFFF', 'fill-opacity=".2" stroke="#fff" stroke-opacity=".85" stroke-width="1"')}${dot(x - size * 0.35, y - size * 0.35, size * 0.22, '#FFFFFF')}`;
    }),
  fireflies: (random) =>
    times(13, () => {
      const [x, y] = aside(random);
      return shine(x, y, between(random, 6, 13), '#F4FF8A', 0.95) + dot(x, y, 1.3, '#FFFFE0');
    }),
  /** Sparks around the centre. */
  sparks: (random) =>
    times(13, (i) => {
      const angle = (i / 13) * Math.PI * 2 + random() * 0.4;
      const [x, y] = [Math.cos(angle) * between(random, 62, 84), -104 + Math.sin(angle) * between(random, 74, 92)];
      return spark(x, y, between(random, 3, 7), i % 2 ? '#FFFFFF' : '#FFE48A', 0.95);
    }),
  confetti: (random) =>
    times(30, (i) =>
      group(
        `translate(${aside(random).map(Math.round).join(' ')}) rotate(${Math.round(random() * 180)})`,
        `<rect x="-3.500" y="-2" width="7" height="4" rx="1" fill="${['#FF8C7A', '#FFD84A', '#7FDCC4', '#7CC9FF', '#FFB3C7'][i % 5]}"/>`,
      ),
    ),
  fireworks: (random) =>
    times(4, (i) => {
      const [x, y, size] = [-62 + i * 42, between(random, -186, -128), between(random, 17, 30)];
      const colour = ['#FF8C9A', '#FFE07A', '#8FE3FF', '#C9A2FF'][i % 4] ?? '#FFFFFF';
      return (
        shine(x, y, size * 1.7, colour, 0.7) +
        times(14, (k) => {
          const angle = (k / 14) * Math.PI * 2;
          const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
          return `<path d="M${(x + cos * size * 0.3).toFixed(1)} ${(y + sin * size * 0.3).toFixed(1)}L${(x + cos * size).toFixed(1)} ${(y + sin * size + 2).toFixed(1)}" stroke="${k % 2 ? colour : '#FFFFFF'}" stroke-width="2" stroke-linecap="round"/>`;
        })
      );
    }),
  steam: (random) =>
    `<g filter="url(#soft)">${times(4, (i) => `<path d="M${-36 + i * 24} ${between(random, -96, -80).toFixed(1)}q-9 -14 0 -27t0 -28" fill="none" stroke="#FFFFFF" stroke-width="7" stroke-linecap="round" stroke-opacity=".42"/>`)}</g>`,
  rays: (_random, { rim }) =>
    times(
      11,
      (i) =>
        `<path d="M0 -110L${(Math.cos((i / 11) * 6.283) * 260).toFixed(1)} ${(-110 + Math.sin((i / 11) * 6.283) * 260).toFixed(1)}L${(Math.cos((i / 11) * 6.283 + 0.24) * 260).toFixed(1)} ${(-110 + Math.sin((i / 11) * 6.283 + 0.24) * 260).toFixed(1)}z" fill="${rim}" fill-opacity=".26"/>`,
    ),
};
/** Effects that are drawn behind the objects of a scene. Outdoors, they are in the sky, behind the landscape. */
const BEHIND_THINGS = new Set(['rays', 'fireworks']);

interface Thing {
  readonly code: string;
  readonly x: number;
  readonly foot: number;
  readonly size: number;
  readonly words: ReadonlySet<string>;
  readonly turn: number;
  readonly nod: number;
  readonly pose: Pose;
}

interface Scene {
  readonly place: PlaceName;
  readonly hour: Hour;
  readonly air: readonly string[];
  readonly things: readonly Thing[];
}

const WORDS = new Set('flip air glow far near over head sits'.split(' '));

/** Parses the text of a scene. Throws an error if a word is unknown. */
export function readScene(line: string): Scene {
  const [head = '', ...rest] = line.split('|').map((part) => part.trim().split(/\s+/).join(' '));
  const [place = '', hour = '', ...air] = head.split(' ');
  if (!(place in places)) throw new Error(`There is no place "${place}" in "${line}".`);
  if (!(hour in lights)) throw new Error(`There is no hour "${hour}" in "${line}".`);
  for (const each of air) if (!(each in airEffects)) throw new Error(`There is no effect "${each}" for "${line}".`);
  const things = rest.map((part): Thing => {
    const [picture = '', ...more] = part.split(' ');
    const [x, foot, size] = more.slice(0, 3).map(Number);
    if (x === undefined || foot === undefined || !size) throw new Error(`"${part}" needs x, y and a size.`);
    const words = more.slice(3);
    const number = (sign: RegExp) => Number(words.map((word) => sign.exec(word)?.[1]).find(Boolean) ?? 0);
    const odd = words.find((word) => !WORDS.has(word) && !isPose(word) && !/^(r|nod)-?\d+$/.test(word));
    if (odd) throw new Error(`There is no option "${odd}", which "${part}" uses.`);
    return {
      code: codeOf(picture),
      x,
      foot,
      size,
      words: new Set(words),
      turn: number(/^r(-?\d+)$/),
      nod: number(/^nod(-?\d+)$/),
      pose: words.find(isPose) ?? 'stand',
    };
  });
  return { place: place as PlaceName, hour: hour as Hour, air, things };
}

const matrix = ([red, green, blue]: readonly number[], haze?: string, share = 0) => {
  const add = haze
    ? [1, 3, 5].map((from) => (Number.parseInt(haze.slice(from, from + 2), 16) / 255) * share)
    : [0, 0, 0];
  const keep = 1 - share;
  return `<feColorMatrix values="${(red ?? 1) * keep} 0 0 0 ${add[0]} 0 ${(green ?? 1) * keep} 0 0 ${add[1]} 0 0 ${(blue ?? 1) * keep} 0 ${add[2]} 0 0 0 1 0"/>`;
};

const filters = ({ haze, rim, shade, grade }: Light): string => {
  const open = (name: string, reach = 10) =>
    `<filter id="${name}" x="-${reach}%" y="-${reach}%" width="${100 + reach * 2}%" height="${100 + reach * 2}%" color-interpolation-filters="sRGB">`;
  // Lights the upper left edges of an object, and darkens the lower right ones.
  const clay = `<feGaussianBlur in="SourceAlpha" stdDeviation="1.5" result="b"/>
<feOffset in="b" dx="2" dy="2.2" result="d"/><feComposite in="SourceAlpha" in2="d" operator="out" result="hi"/><feFlood flood-color="${rim}" flood-opacity=".7"/><feComposite in2="hi" operator="in" result="light"/>
<feOffset in="b" dx="-2" dy="-3.6" result="u"/><feComposite in="SourceAlpha" in2="u" operator="out" result="lo"/><feFlood flood-color="${shade}" flood-opacity=".5"/><feComposite in2="lo" operator="in" result="dark"/>
<feOffset in="b" dx="1.6" dy="2.6" result="o"/><feFlood flood-color="${shade}" flood-opacity=".4"/><feComposite in2="o" operator="in" result="drop"/>
<feMerge><feMergeNode in="drop"/><feMergeNode in="SourceGraphic"/><feMergeNode in="dark"/><feMergeNode in="light"/></feMerge>`;
  return `<defs>${open('soft', 40)}<feGaussianBlur stdDeviation="3.4"/></filter>
${open('far')}<feGaussianBlur stdDeviation=".5"/>${matrix([1, 1, 1], haze, 0.45)}</filter>
${open('dim')}<feGaussianBlur stdDeviation=".35"/>${matrix([1, 1, 1], haze, 0.18)}</filter>
${open('deep')}${matrix([0.75, 0.85, 1], '#1F6FC0', 0.4)}</filter>
${open('near', 20)}<feGaussianBlur stdDeviation="2.6"/>${matrix([0.9, 0.86, 0.94])}</filter>
${open('drop', 12)}<feDropShadow dx="0" dy="2.5" stdDeviation="2.4" flood-color="${shade}" flood-opacity=".5"/></filter>
${open('puff', 30)}<feGaussianBlur in="SourceAlpha" stdDeviation="3" result="b"/><feOffset in="b" dy="-4" result="u"/><feComposite in="SourceAlpha" in2="u" operator="out" result="low"/><feFlood flood-color="${haze}"/><feComposite in2="low" operator="in" result="tone"/><feMerge><feMergeNode in="SourceGraphic"/><feMergeNode in="tone"/></feMerge></filter>
${open('lit', 14)}${clay}${matrix(grade)}</filter>
${open('own', 14)}${clay}</filter>
${open('grade', 0)}${matrix(grade)}</filter>
<clipPath id="card"><rect x="${LEFT + 1}" y="${1 - HEIGHT}" width="${WIDTH - 2}" height="${HEIGHT - 2}" rx="14"/></clipPath></defs>`;
};

function drawThing(thing: Thing, seen: ReadonlyMap<string, VisibleArea>, { shade, rim }: Light): string {
  const { code, x, foot, size, words, turn, nod, pose } = thing;
  const whole = isFriend(code) && !words.has('head');
  const [left, top, right, bottom] = seen.get(code) ?? [0, 0, 1, 1];
  const [wide, tall] = whole
    ? [size * 0.62, size]
    : [right - left, bottom - top].map((side) => (side * size) / Math.max(right - left, bottom - top));
  const full = size / Math.max(right - left, bottom - top);
  const drawn = whole
    ? group(
        `translate(${x} ${-foot}) scale(${(size / FRIEND_HEIGHT).toFixed(4)})`,
        friend(code, { pose, sits: words.has('sits'), nod }),
      )
    : sticker(code, x + full * (0.5 - (left + right) / 2), -foot + full * (0.5 - bottom), full);
  const middle = -foot - (tall ?? size) / 2;
  const flipped = words.has('flip') ? group(`translate(${2 * x} 0) scale(-1 1)`, drawn) : drawn;
  // Moves a rotated object down if it would no longer touch the ground.
  const angle = (turn * Math.PI) / 180;
  const half = [(wide ?? size) / 2, (tall ?? size) / 2] as const;
  const sinks =
    words.has('air') || whole
      ? 0
      : Math.max(0, half[1] - Math.abs(half[1] * Math.cos(angle)) - Math.abs(half[0] * Math.sin(angle)) * 0.8);
  const turned = turn
    ? group(`translate(0 ${sinks.toFixed(1)}) rotate(${turn} ${x} ${whole ? -foot : middle})`, flipped)
    : flipped;
  const lands = !words.has('air') && !words.has('near');
  const look = words.has('near') ? 'near' : words.has('far') ? 'far' : words.has('glow') ? 'own' : 'lit';
  const reach = (wide ?? size) * 0.5;
  return (
    (words.has('glow') ? shine(x, middle, 26 + size * 0.75, rim, 0.8) : '') +
    (lands
      ? disc(x + reach * 0.16, -foot - 0.5, reach * 1.12, Math.max(2.2, reach * 0.2), shade, 'fill-opacity=".3"') +
        disc(x + reach * 0.06, -foot - 0.5, reach * 0.8, Math.max(1.4, reach * 0.12), shade, 'fill-opacity=".35"')
      : '') +
    (look === 'far'
      ? `<g filter="url(#grade)"><g filter="url(#far)">${turned}</g></g>`
      : `<g filter="url(#${look})">${turned}</g>`)
  );
}

/** Northern lights: green and violet bands in the sky. */
const curtains = (random: Random): string =>
  `<g filter="url(#soft)" style="mix-blend-mode:screen">${times(5, (i) => {
    const [x, y] = [-96 + i * 40 + between(random, -8, 8), between(random, -190, -170)];
    const { def, fill } = fade('#7DFFD0@0', i % 2 ? '#B79CFF@.75' : '#7DFFC4@.85', '#7DFFD0@0');
    return `${def}<path d="M${x} ${y}q18 -16 36 0t36 -4v66q-18 16 -36 4t-36 6z" fill="${fill}"/>`;
  })}</g>`;

const sky = ({ sky: colours, orb, stars, dark, haze, curtain }: Light, random: Random): string =>
  faded('M-92 -206H92V2H-92z', colours) +
  (curtain ? curtains(random) : '') +
  (stars
    ? times(22, () =>
        spark(
          between(random, -88, 88),
          between(random, -200, -112),
          between(random, 1.2, 3.6),
          '#FFFFFF',
          between(random, 0.5, 1),
        ),
      )
    : '') +
  (orb
    ? shine(orb.at[0], -orb.at[1], orb.size * 6.5, orb.colour, 0.9, 'normal') +
      dot(orb.at[0], -orb.at[1], orb.size, mix(orb.colour, '#FFFFFF', 0.45))
    : '') +
  `<g filter="url(#puff)">${times(3, (i) => {
    const x = -66 + i * 62 + between(random, -14, 14);
    const y = between(random, -180, -132);
    const hides = orb && Math.abs(x - orb.at[0]) < 34 && Math.abs(y + orb.at[1]) < 30;
    return cloud(x, hides ? y - 34 : y, between(random, 0.5, 0.95), dark ? haze : '#FFFFFF', dark ? 0.4 : 0.92);
  })}</g>`;

/** Scenes of an album by group id. The cards are in the order of their ids. */
export interface AlbumScenes {
  readonly [group: string]: { readonly cover: string; readonly cards: readonly string[] };
}

/** Colours of the picture's edge for white, silver and gold cards. */
const rims = [
  ['#FFFFFF', '#FFF3DC'],
  ['#FFFFFF', '#B5DDF2', '#FFFFFF', '#8FC4E4'],
  ['#FFF6B8', '#FFB928', '#FFF3B0', '#F59A1E'],
] as const;
export const rarityOf = (level: number): 0 | 1 | 2 => (level >= 5 ? 2 : level >= 3 ? 1 : 0);

/** Returns the picture of a card. `name` is the seed of its random details, so that they stay the same. */
export function cardPicture(
  name: string,
  line: string,
  level: number,
  seen: ReadonlyMap<string, VisibleArea>,
): Picture {
  resetGradientIds();
  const { place, hour, air, things } = readScene(line);
  const light: Light = lights[hour];
  const random = randomOf(name);
  const rare = rarityOf(level);
  const { back, front = '', inside }: Place = places[place](light, random);
  const inAir = (behind: boolean) =>
    air
      .filter((each) => BEHIND_THINGS.has(each) === behind)
      .map((each) => airEffects[each]?.(random, light))
      .join('');
  const draw = (wanted: (thing: Thing) => boolean) =>
    things
      .filter(wanted)
      .map((thing) => drawThing(thing, seen, light))
      .join('');
  const [near, over] = [(thing: Thing) => thing.words.has('near'), (thing: Thing) => thing.words.has('over')];
  const svg = [
    filters(light),
    '<g clip-path="url(#card)">',
    inside ? '' : sky(light, random) + inAir(true),
    `<g filter="url(#grade)">${back}</g>`,
    // Indoors, these effects are drawn after the background, because the background covers the whole picture.
    inside ? inAir(true) : '',
    rare === 2 ? shine(0, -96, 110, '#FFE08A', 0.2) : '',
    draw((thing) => !near(thing) && !over(thing)),
    front && `<g filter="url(#grade)">${front}</g>`,
    draw(over),
    things
      .filter(({ words }) => words.has('glow'))
      .map(({ x, foot, size }) => shine(x, -foot - size / 2, 36 + size * 0.6, '#FFB45E', size > 80 ? 0.16 : 0.34))
      .join(''),
    inAir(false),
    draw(near),
    // Light from the top left, and darker corners.
    `<radialGradient id="day" cx=".2" cy="0" r="1"><stop offset="0" stop-color="${light.rim}" stop-opacity=".55"/><stop offset=".7" stop-color="${light.rim}" stop-opacity="0"/></radialGradient><rect x="${LEFT}" y="${-HEIGHT}" width="${WIDTH}" height="${HEIGHT}" fill="url(#day)" style="mix-blend-mode:soft-light"/>`,
    `<radialGradient id="corners" cx=".5" cy=".48" r=".78"><stop offset=".6" stop-color="#fff"/><stop offset="1" stop-color="${mix(light.sky[0], '#FFFFFF', 0.25)}"/></radialGradient><rect x="${LEFT}" y="${-HEIGHT}" width="${WIDTH}" height="${HEIGHT}" fill="url(#corners)" style="mix-blend-mode:multiply"/>`,
    rare === 2
      ? `<linearGradient id="foil" x1="0" y1="0" x2="1" y2="1"><stop offset=".08" stop-color="#fff" stop-opacity="0"/><stop offset=".14" stop-color="#FFF3B0" stop-opacity=".5"/><stop offset=".19" stop-color="#FFB3E0" stop-opacity=".36"/><stop offset=".25" stop-color="#A8E6FF" stop-opacity="0"/><stop offset=".76" stop-color="#A8E6FF" stop-opacity="0"/><stop offset=".82" stop-color="#C9B3FF" stop-opacity=".36"/><stop offset=".87" stop-color="#FFF3B0" stop-opacity=".5"/><stop offset=".93" stop-color="#fff" stop-opacity="0"/></linearGradient><rect x="${LEFT}" y="${-HEIGHT}" width="${WIDTH}" height="${HEIGHT}" fill="url(#foil)" style="mix-blend-mode:screen"/>${airEffects.sparks?.(random, light)}`
      : '',
    '</g>',
    `<linearGradient id="edge" x1="0" y1="0" x2="1" y2="1">${rims[rare].map((tone, i, all) => `<stop offset="${i / (all.length - 1)}" stop-color="${tone}"/>`).join('')}</linearGradient>`,
    `<rect x="${LEFT + 1.5}" y="${-HEIGHT + 1.5}" width="${WIDTH - 3}" height="${HEIGHT - 3}" rx="13.500" fill="none" stroke="url(#edge)" stroke-width="${rare ? 3.6 : 3}"/>`,
  ];
  return drawing(`card-${name}`, [LEFT, -HEIGHT, WIDTH, HEIGHT], svg.join(''), { whole: true });
}
