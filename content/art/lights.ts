// Pictures of the mini board event. Its item line goes from a candle to a full moon with a face.
import type { AtlasPlan } from './AtlasPlan';
import { ground } from './passes';
import { drawing, type Picture, sticker } from './pictures';
import { scenery } from './scenery';

const LIGHTS = ['1f56f-fe0f', '1fa94', '1f4a1', '1f526', '1f3ee', '1faa9', '1fa90', '1f319', '1f315', '1f31d'];
const CELL = 96;

const lying = (code: string, place: number): Picture => ({
  name: `light-${place + 1}`,
  box: [-CELL / 2, -CELL / 2, CELL, CELL],
  scale: 2,
  art: { item: { emoji: code, fit: 68 + 2 * place, at: [48, 46], three: false, glint: place === LIGHTS.length - 1 } },
});
const SMALL = [-32, -32, 64, 64] as const;
/** The pale shape of a light that the player has not made yet. */
const dark = (code: string, place: number): Picture =>
  drawing(
    `light-${place + 1}-dark`,
    SMALL,
    `<filter id="flat" x="-10%" y="-10%" width="120%" height="120%" color-interpolation-filters="sRGB"><feFlood flood-color="#B9BEEA"/><feComposite in2="SourceAlpha" operator="in"/></filter><g filter="url(#flat)">${sticker(code, 0, 0, 56)}</g>`,
    { whole: true },
  );
const lit = (code: string, place: number): Picture =>
  drawing(`light-${place + 1}-lit`, SMALL, sticker(code, 0, 0, 60), { whole: true });

const named = (name: (place: number) => string, draw: (code: string, place: number) => Picture) =>
  Object.fromEntries(LIGHTS.map((code, place) => [name(place), draw(code, place)]));

export const lightAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-merge/autumn/icon_merge_items': {
    frames: named((place) => `whiteday/item_whiteday_${LIGHTS[place]}`, lying),
  },
  'remote/-activity/-midautumn/activity/textures/texture': {
    frames: {
      ...named((place) => `smallicon_${place + 1}`, lit),
      ...named((place) => `smallicon_shadow_${place + 1}`, dark),
      flame: drawing('flame', [-30, -30, 60, 60], sticker('1f525', 0, 0, 54)),
      ground: ground('lights', ['#5A61C2', '#B7A4EC']),
      ...scenery.night,
    },
  },
};
