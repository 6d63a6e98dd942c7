// What the rooms of the cups share: a wide view under the sky, water, and lights on a string.
import { drawing, oval } from '#content/art/pictures';

/** Tablets see more at the sides than phones, long phones more above and below. */
export const [ASIDE, BEYOND] = [150, 160];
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
