// Shared by several outdoor rooms: the size of the background, clouds, waves, lights and fireworks.

import { zoom } from '#content/anim/moves';
import { at, track } from '#content/anim/skeleton';
import { drawing, oval } from '#content/art/pictures';

/**
 * Extra width and height of the background on each side, beyond 750 x 1334. Tablets show more at the sides, tall phones
 * more above and below.
 */
export const [EXTRA_WIDTH, EXTRA_HEIGHT] = [150, 160];
export const cloud = (x, y, size) =>
  `<g transform="translate(${x} ${y}) scale(${size})" fill="#fff" fill-opacity=".92"><rect x="-120" y="-14" width="240" height="30" rx="15"/><circle cx="-50" cy="-18" r="32"/><circle cx="6" cy="-30" r="42"/><circle cx="62" cy="-14" r="26"/></g>`;
export const waves = (d, strength) =>
  `<path d="${d}" stroke="#fff" stroke-opacity="${strength}" stroke-width="6" stroke-linecap="round" fill="none"/>`;
export const bulbs = drawing(
  'bulbs',
  [-170, -14, 340, 74],
  '<path d="M-158 0Q0 70 158 0" fill="none" stroke="#7C4330" stroke-width="4"/>' +
    [-3, -2, -1, 0, 1, 2, 3]
      .map((i) => {
        const y = 35 * (1 - (i / 3.6) ** 2) + 12;
        return `<circle cx="${i * 44}" cy="${y}" r="20" fill="#FFE79A" fill-opacity=".5"/>${oval(i * 44, y, 10, 12, '#FFE88F', 'c1')}`;
      })
      .join(''),
);
/** A firework with 16 rays in the given colour. */
export const bloom = (name, colour) =>
  drawing(
    `bloom-${name}`,
    [-130, -130, 260, 260],
    `<radialGradient id="core"><stop offset="0" stop-color="#fff"/><stop offset=".25" stop-color="${colour}" stop-opacity=".7"/><stop offset="1" stop-color="${colour}" stop-opacity="0"/></radialGradient><circle r="110" fill="url(#core)" fill-opacity=".6"/>` +
      Array.from({ length: 16 }, (_, i) => {
        const turn = i * 22.5;
        const far = i % 2 ? 92 : 116;
        return `<g transform="rotate(${turn})"><path d="M0 -26V${-far + 16}" stroke="${colour}" stroke-width="5" stroke-linecap="round"/><circle cy="${-far}" r="7" fill="${i % 2 ? '#fff' : colour}"/></g>`;
      }).join(''),
    { scale: 1, whole: true },
  );
export const blooms = (from) => ({
  lasts: 4.8,
  moves: (bone) =>
    at(from, [
      zoom(bone, [0, 0.1], [0.5, 1, 'quadOut'], [1.3, 1.12], [1.31, 1, 'step']),
      track(bone, 'alpha', [0, 0], [0.06, 1], [0.8, 1], [1.3, 0]),
    ]),
});
