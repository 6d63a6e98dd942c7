// Small shapes for card scenes. Positions are in pixels of the card picture. The lower edge of the picture is at y = 0,
// and y is negative above it.

export type Random = () => number;

/**
 * Returns a generator of random numbers. The same text gives the same numbers, so that a card always looks the same.
 */
export function randomOf(text: string): Random {
  let seed = [...text].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) >>> 0, 7);
  return () => {
    seed = (seed * 1664525 + 1013904223) >>> 0;
    return seed / 2 ** 32;
  };
}

const channels = (colour: string) => [1, 3, 5].map((from) => Number.parseInt(colour.slice(from, from + 2), 16));
export const mix = (from: string, to: string, share: number): string => {
  const [a, b] = [channels(from), channels(to)];
  return `#${a
    .map((value, i) =>
      Math.round(value + ((b[i] ?? 0) - value) * share)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`;
};

let paints = 0;
/** Returns the definition of a vertical gradient, and the fill that uses it. */
export const fade = (...colours: readonly string[]): { readonly def: string; readonly fill: string } => {
  const id = `f${paints++}`;
  const stops = colours.map((colour, i) => {
    const [tone, strength = '1'] = colour.split('@');
    return `<stop offset="${i / (colours.length - 1)}" stop-color="${tone}" stop-opacity="${strength}"/>`;
  });
  return {
    def: `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1">${stops.join('')}</linearGradient>`,
    fill: `url(#${id})`,
  };
};
/**
 * Starts the numbers in the ids of gradients at 0 again. Call this before each new picture, so that equal pictures have
 * equal SVG code.
 */
export const resetGradientIds = (): void => {
  paints = 0;
};

export const box = (x: number, y: number, width: number, height: number, fill: string, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="${fill}" ${more}/>`;
export const faded = (d: string, colours: readonly string[], more = '') => {
  const { def, fill } = fade(...colours);
  return `${def}<path d="${d}" fill="${fill}" ${more}/>`;
};
export const dot = (x: number, y: number, radius: number, fill: string, more = '') =>
  `<circle cx="${x.toFixed(1)}" cy="${y.toFixed(1)}" r="${radius.toFixed(1)}" fill="${fill}" ${more}/>`;
export const disc = (x: number, y: number, rx: number, ry: number, fill: string, more = '') =>
  `<ellipse cx="${x.toFixed(1)}" cy="${y.toFixed(1)}" rx="${rx.toFixed(1)}" ry="${ry.toFixed(1)}" fill="${fill}" ${more}/>`;

/** A soft light around a point. */
export const shine = (x: number, y: number, radius: number, colour: string, strength = 0.9, blend = 'screen') => {
  const id = `f${paints++}`;
  return `<radialGradient id="${id}"><stop offset="0" stop-color="${colour}" stop-opacity="${strength}"/><stop offset=".35" stop-color="${colour}" stop-opacity="${strength * 0.45}"/><stop offset="1" stop-color="${colour}" stop-opacity="0"/></radialGradient>${dot(x, y, radius, `url(#${id})`, `style="mix-blend-mode:${blend}"`)}`;
};

/** The outline of hills across the whole card, down to its lower edge. */
export const hills = (top: number, swing: number, random: Random, humps = 3): string => {
  const width = 200 / humps;
  const points = Array.from(
    { length: humps + 1 },
    (_, i) => [-100 + i * width, top + (random() - 0.5) * swing] as const,
  );
  const curves = points
    .slice(1)
    .map(([x, y], i) => `C${x - width / 2} ${points[i]?.[1]} ${x - width / 2} ${y} ${x} ${y}`);
  return `M-100 ${points[0]?.[1]}${curves.join('')}V4H-100z`;
};
/** An outline across the whole card, with regular waves at its upper edge. */
export const waves = (top: number, height: number, length: number, shift = 0): string => {
  const steps = Math.ceil(220 / length) + 1;
  const start = -110 - (shift % length);
  const curves = Array.from({ length: steps }, () => `q${length / 4} ${-height} ${length / 2} 0t${length / 2} 0`);
  return `M${start} ${top}${curves.join('')}V4H${start}z`;
};

/** A cloud without shading. The filter "puff" adds the shading. */
export const cloud = (x: number, y: number, size: number, colour = '#FFFFFF', strength = 0.95) =>
  `<g transform="translate(${x} ${y}) scale(${size})" fill="${colour}" fill-opacity="${strength}"><ellipse cx="0" cy="0" rx="30" ry="10"/><circle cx="-11" cy="-6" r="11"/><circle cx="5" cy="-11" r="14"/><circle cx="19" cy="-3" r="9"/></g>`;

const SPARK = 'M0-1C.1-.3 .3-.1 1 0C.3 .1 .1 .3 0 1C-.1 .3-.3 .1-1 0C-.3-.1-.1-.3 0-1z';
export const spark = (x: number, y: number, size: number, colour = '#FFFFFF', strength = 1) =>
  `<path d="${SPARK}" transform="translate(${x.toFixed(1)} ${y.toFixed(1)}) scale(${size.toFixed(1)})" fill="${colour}" fill-opacity="${strength}"/>`;

export const times = (count: number, each: (i: number) => string): string =>
  Array.from({ length: count }, (_, i) => each(i)).join('');
