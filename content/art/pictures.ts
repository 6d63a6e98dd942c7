// Descriptions of pictures, which the build renders: drawings, parts of kit.html, emojis and text.
// Each drawing has its own origin, and y points down. `box` is the area of the drawing in design pixels: [left, top,
// width, height].
import { readFileSync } from 'node:fs';

/** Path of the atlas with the pictures of the board and of most windows. */
export const COMMON = 'gameassets/common-5/common';

type Box = readonly [left: number, top: number, width: number, height: number];

export interface Picture {
  readonly name: string;
  readonly box: Box;
  /** Pixels of the stored picture for each design pixel. */
  readonly scale: number;
  /** True to keep transparent borders. Pictures with `slice` always keep them. */
  readonly whole?: boolean;
  /** Borders that are not stretched: top, right, bottom, left. */
  readonly slice?: readonly [number, number, number, number];
  readonly art: Art;
}

/** The content of a picture: SVG code, an emoji, a line of text, or an item. */
export type Art =
  { readonly svg: string } | { readonly emoji: string } | { readonly word: Word } | { readonly item: Item };

interface Word {
  readonly text: string;
  readonly size: number;
  readonly outline: string;
  readonly face: readonly [string, string];
}

/** An emoji in the style of an item on a board cell. */
export interface Item {
  readonly emoji: string;
  /** Width and height of the square that the emoji fills. */
  readonly fit: number;
  /** Centre of the emoji in the cell. */
  readonly at: readonly [x: number, y: number];
  /** True for three copies of the emoji, one above two. */
  readonly three: boolean;
  /** True if the picture has a sparkle. */
  readonly glint: boolean;
}

type Tones = { readonly [name: string]: readonly string[] };

export const colours = {
  coral: ['#FF9C88', '#F2605C'],
  mint: ['#7FDCC4', '#35A995'],
  blue: ['#7CC9FF', '#3B8FE6'],
  wood: ['#E9AC6C', '#B66F42'],
  dark: ['#A5654A', '#6E3C3A'],
  gold: ['#FFE07A', '#FFAA2E'],
  milk: ['#FFFFFF', '#F0DCCB'],
  plum: ['#B68BE8', '#7B4FC0'],
  leaf: ['#9BDD5E', '#4DA83C'],
  pink: ['#FFB3C7', '#F2709B'],
} as const;
export type Colour = keyof typeof colours;

/** Colours of the room walls: top and bottom of the back wall, left and right wall, back and front of the floor. */
const rooms = {
  peach: ['#FFD9B0', '#FFEFD2', '#F3BF92', '#F7CB9F', '#DE9A5E', '#F2BD80'],
  lilac: ['#DCCBF5', '#F6EEFF', '#CDB8EC', '#D8C6F3', '#C98A5C', '#E8B27C'],
  mint: ['#BFE9DA', '#EDFBF3', '#A9DCCB', '#B6E4D5', '#E2AE74', '#F5D3A0'],
  sky: ['#BCE4FB', '#EDF9FF', '#A3D4F2', '#B1DDF6', '#C9BBD8', '#EBE2F0'],
  butter: ['#FFE59A', '#FFF6D6', '#F2CF78', '#F7D98A', '#B9784C', '#D99C68'],
  rose: ['#FFC9D3', '#FFEFF1', '#F4B0BE', '#F9BFCB', '#DDA06A', '#F4CA96'],
};

const clay = (
  name: string,
  size: number,
) => `<filter id="${name}" x="-60%" y="-60%" width="220%" height="220%" color-interpolation-filters="sRGB">
<feGaussianBlur in="SourceAlpha" stdDeviation="${size}" result="b"/>
<feOffset in="b" dx="${-size / 2}" dy="${-size}" result="u"/><feComposite in="SourceAlpha" in2="u" operator="out" result="lo"/><feFlood flood-color="#6A1F7A" flood-opacity=".42"/><feComposite in2="lo" operator="in" result="shade"/>
<feOffset in="b" dx="${size / 2}" dy="${size * 0.9}" result="d"/><feComposite in="SourceAlpha" in2="d" operator="out" result="hi"/><feFlood flood-color="#FFFFFF" flood-opacity=".62"/><feComposite in2="hi" operator="in" result="light"/>
<feMerge><feMergeNode in="SourceGraphic"/><feMergeNode in="shade"/><feMergeNode in="light"/></feMerge></filter>`;

/**
 * Definitions that all drawings can use:
 * - c1, c2 and c3: filters for the clay style on small, medium and large parts
 * - rim: a brown outline for pale shapes on pale ground
 * - ghost: the pale look and the outline of furniture that is not built yet. The outline grows in two steps, because
 *   the SVG renderer cuts off a dilation at 10 pixels
 * - a gradient for each name in `colours`
 */
export const definitions = `<defs>${clay('c1', 3)}${clay('c2', 6)}${clay('c3', 11)}
<filter id="rim" x="-20%" y="-20%" width="140%" height="140%" color-interpolation-filters="sRGB"><feMorphology in="SourceAlpha" operator="dilate" radius="3" result="f"/><feGaussianBlur in="f" stdDeviation=".7" result="o"/><feFlood flood-color="#B0683A"/><feComposite in2="o" operator="in" result="edge"/><feOffset in="o" dy="4" result="d"/><feFlood flood-color="#4A2A3C" flood-opacity=".3"/><feComposite in2="d" operator="in" result="drop"/><feMerge><feMergeNode in="drop"/><feMergeNode in="edge"/><feMergeNode in="SourceGraphic"/></feMerge></filter>
<filter id="ghost" x="-10%" y="-10%" width="120%" height="120%" color-interpolation-filters="sRGB">
<feMorphology in="SourceAlpha" operator="dilate" radius="4" result="f1"/><feGaussianBlur in="f1" stdDeviation=".8" result="o1"/><feFlood flood-color="#FFFFFF"/><feComposite in2="o1" operator="in" result="white"/>
<feMorphology in="f1" operator="dilate" radius="3" result="f2"/><feGaussianBlur in="f2" stdDeviation=".8" result="o2"/><feFlood flood-color="#9A5C6E"/><feComposite in2="o2" operator="in" result="outer"/>
<feMerge result="all"><feMergeNode in="outer"/><feMergeNode in="white"/></feMerge><feComposite in="all" in2="SourceAlpha" operator="out" result="rim"/>
<feColorMatrix in="SourceGraphic" type="matrix" values=".12 .2 .05 0 .66  .12 .2 .05 0 .6  .12 .2 .05 0 .56  0 0 0 .62 0" result="pale"/>
<feMerge><feMergeNode in="pale"/><feMergeNode in="rim"/></feMerge></filter>
${Object.entries(colours)
  .map(
    ([name, [light, deep]]) =>
      `<linearGradient id="${name}" x1="0" y1="0" x2=".25" y2="1"><stop offset="0" stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient>`,
  )
  .join('')}</defs>`;

// ---- shapes. A colour is a name from `colours` or any SVG paint

const look = (colour: string, depth: string) =>
  `fill="${colour in colours ? `url(#${colour})` : colour}"${depth ? ` filter="url(#${depth})"` : ''}`;
export const rect = (
  x: number,
  y: number,
  width: number,
  height: number,
  radius: number,
  colour: string,
  depth = 'c2',
) => `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" ${look(colour, depth)}/>`;
export const oval = (x: number, y: number, rx: number, ry: number, colour: string, depth = 'c2') =>
  `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" ${look(colour, depth)}/>`;
export const path = (d: string, colour: string, depth = 'c2', more = '') =>
  `<path d="${d}" ${look(colour, depth)} ${more}/>`;
export const group = (transform: string, ...inner: readonly string[]) =>
  `<g transform="${transform}">${inner.join('')}</g>`;
/** Adds a prefix to all ids in the SVG code, because two parts of a drawing may use the same ids. */
function prefixIds(svg: string, name: string): string {
  const own = new Set([...svg.matchAll(/ id="([^"]+)"/g)].map(([, id = '']) => id));
  if (!own.size) return svg;
  const prefix = name.replaceAll(/\W/g, '');
  return svg.replaceAll(/( id="|url\(#)([^")]+)/g, (all, before: string, id: string) =>
    own.has(id) ? `${before}${prefix}-${id}` : all,
  );
}
/** Returns a picture for use inside another drawing. */
export function inner({ name, art, box: [x, y, width, height] }: Picture): string {
  if ('svg' in art) return prefixIds(art.svg, name);
  if ('emoji' in art)
    return `<image data-picture="${art.emoji}" x="${x}" y="${y}" width="${width}" height="${height}"/>`;
  throw new Error(`The picture "${name}" cannot be used inside a drawing.`);
}
/** Returns a picture for use inside another drawing, with its origin at x, y. */
export const placed = (part: Picture, x: number, y: number, size = 1) =>
  group(`translate(${x} ${y}) scale(${size})`, inner(part));
/** A line of text inside a drawing. x is its centre, y its base line. */
export const lettered = (text: string, x: number, y: number, size: number, colour: string) =>
  `<path data-text="${text}" data-size="${size}" transform="translate(${x} ${y})" fill="${colour}"/>`;
/** An emoji inside a drawing, with its centre at x, y. */
export const sticker = (code: string, x: number, y: number, size: number) =>
  `<image data-picture="${code}" x="${x - size / 2}" y="${y - size / 2}" width="${size}" height="${size}"/>`;

// ---- whole pictures

export const drawing = (
  name: string,
  box: Box,
  svg: string,
  { scale = 2, whole = false }: { scale?: number; whole?: boolean } = {},
): Picture => ({ name, box, scale, whole, art: { svg } });

/** A large soft picture that is stored at half its size. */
export const half = (name: string, width: number, height: number, svg: string): Picture =>
  drawing(name, [-width / 4, -height / 4, width / 2, height / 2], `<g transform="scale(.5)">${svg}</g>`, {
    whole: true,
  });

/** An emoji as a picture of `size` pixels. The origin is its centre. */
export const emoji = (code: string, size: number, { whole = false } = {}): Picture => ({
  name: `${code}-${size}`,
  box: [-size / 2, -size / 2, size, size],
  scale: 2,
  whole,
  art: { emoji: code },
});

/** One line of text with an outline. The text is white by default. The origin is its centre. */
export const word = (
  text: string,
  size: number,
  outline: string,
  { face = ['#FFFFFF', '#FFF3D6'] as const }: { face?: readonly [string, string] } = {},
): Picture => ({
  name: `word-${text}-${size}`,
  box: [-size * (text.length * 0.5 + 0.2), -size * 0.72, size * (text.length + 0.4), size * 1.5],
  scale: 2,
  art: { word: { text, size, outline, face } },
});

const KIT = new URL('kit.html', import.meta.url);
let kitText: string | undefined;

export interface KitOptions {
  readonly name?: string;
  readonly scale?: number;
  readonly whole?: boolean;
  /** Changes the SVG code of the part. */
  readonly wrap?: (svg: string) => string;
}

/** Returns a part of kit.html. `swap` replaces colours by name, such as { coral: 'mint' }. */
export function kit(part: string, swap: { readonly [from: string]: string } = {}, options: KitOptions = {}): Picture {
  kitText ??= readFileSync(KIT, 'utf8');
  const found = new RegExp(`<svg([^>]*data-part="${part}"[^>]*)viewBox="([^"]+)"[^>]*>([\\s\\S]*?)</svg>`).exec(
    kitText,
  );
  const [, head = '', view = '', drawn = ''] = found ?? [];
  if (!found) throw new Error(`content/art/kit.html has no part "${part}".`);
  const { name = [part, ...Object.values(swap)].join('-'), scale = 2, wrap = (svg: string) => svg, whole } = options;
  const [left = 0, top = 0, width = 0, height = 0] = view.split(' ').map(Number);
  const tones: Tones = part === 'room-base' ? rooms : colours;
  const pairs = new Map(
    Object.entries(swap).flatMap(([from, to]) =>
      (tones[from] ?? []).map((tone, i) => [tone, tones[to]?.[i] ?? tone] as const),
    ),
  );
  const svg = drawn.replace(/#[0-9A-F]{6}/gi, (tone) => pairs.get(tone.toUpperCase()) ?? tone);
  const [up = 0, right = 0, down = 0, before = 0] = (/data-slice="([^"]+)"/.exec(head)?.[1] ?? '')
    .split(' ')
    .map(Number);
  // The origin is the centre of the part. If the view box does not start at 0 0, the part keeps the origin of its SVG
  // code instead.
  const [x, y] = left || top ? [left, top] : [-width / 2, -height / 2];
  return {
    ...drawing(name, [x, y, width, height], group(`translate(${x - left} ${y - top})`, wrap(svg)), {
      scale,
      ...(whole !== undefined && { whole }),
    }),
    ...(up || right || down || before ? { slice: [up, right, down, before] as const } : {}),
  };
}

/** Returns the names of all parts in kit.html. */
export function kitParts(): readonly string[] {
  kitText ??= readFileSync(KIT, 'utf8');
  return [...kitText.matchAll(/<svg[^>]*data-part="([^"]+)"/g)].map(([, name = '']) => name);
}

// ---- effects that many figures use

const shine = (name: string, ...stops: readonly (readonly [far: number, colour: string, strength: number])[]) => {
  const edge = stops.at(-1)?.[0] ?? 1;
  return `<radialGradient id="${name}" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="${edge}">${stops
    .map(
      ([far, colour, strength]) => `<stop offset="${far / edge}" stop-color="${colour}" stop-opacity="${strength}"/>`,
    )
    .join('')}</radialGradient>`;
};

export const glow = (colour = '#FFE79A', name = 'glow') =>
  drawing(
    name,
    [-100, -100, 200, 200],
    `${shine(name, [0, '#FFFFFF', 0.95], [26, colour, 0.8], [100, colour, 0])}<circle r="100" fill="url(#${name})"/>`,
    { scale: 0.8, whole: true },
  );
/** One ray of light from the origin to the right. */
export const beam = drawing(
  'beam',
  [0, -40, 360, 80],
  `${shine('beam', [0, '#FFE79A', 0.5], [110, '#FFE79A', 0.46], [360, '#FFE79A', 0])}<path d="M0 0L360 -36V36z" fill="url(#beam)"/>`,
  { scale: 1, whole: true },
);
export const ring = drawing(
  'ring',
  [-54, -54, 108, 108],
  '<circle r="46" fill="none" stroke="#fff" stroke-width="11"/><circle r="39" fill="none" stroke="#FFE79A" stroke-opacity=".7" stroke-width="5"/>',
  { scale: 1.5 },
);
const glintPath =
  'M0 -15C1.6 -4.500 4.500 -1.600 15 0C4.500 1.600 1.600 4.500 0 15C-1.600 4.500 -4.500 1.600 -15 0C-4.500 -1.600 -1.600 -4.500 0 -15z';
export const glint = drawing(
  'glint',
  [-18, -18, 36, 36],
  `<path d="${glintPath}" fill="#FFC93D" stroke="#fff" stroke-width="3" stroke-linejoin="round"/>`,
);
export const flash = drawing('flash', [-17, -17, 34, 34], `<path d="${glintPath}" fill="#fff"/>`);
export const puff = drawing('puff', [-46, -46, 92, 92], `<circle r="40" fill="#FFF9EE" filter="url(#c2)"/>`, {
  scale: 1.4,
});
/** A cloud of dust with soft edges. */
export const haze = drawing(
  'haze',
  [-64, -64, 128, 128],
  '<radialGradient id="haze"><stop offset="0" stop-color="#FFF6E6" stop-opacity=".95"/><stop offset=".5" stop-color="#FFF2DC" stop-opacity=".8"/><stop offset="1" stop-color="#FFEFD4" stop-opacity="0"/></radialGradient><circle r="64" fill="url(#haze)"/>',
  { scale: 0.7 },
);
export const confetti = ['coral', 'gold', 'mint', 'blue', 'pink', 'leaf'].flatMap((colour, i) =>
  i % 3 === 2
    ? [drawing(`paper-${colour}`, [-9, -9, 18, 18], oval(0, 0, 7, 7, colour, ''))]
    : [drawing(`paper-${colour}`, [-12, -8, 24, 16], rect(-10, -6, 20, 12, 3, colour, ''))],
);
export const steam = drawing(
  'steam',
  [-16, -34, 32, 68],
  '<path d="M-2 28Q-14 14 0 2T2 -26" fill="none" stroke="#fff" stroke-width="10" stroke-linecap="round"/>',
  { scale: 1.4 },
);
export const star = (size = 30) => emoji('2b50', size);
