// Figures of the hungry cat event, by asset path.
import { drawing, sticker } from '#content/art/pictures';
import { fishVan, hungryCat } from './recipes/hungryCat.mjs';
import { entrance } from './recipes/prizes.mjs';

const cup = drawing('cat-cup', [-48, -48, 96, 96], sticker('1f3c6', 0, -4, 88) + sticker('1f431', 0, -16, 44));

export const hungryCatFigures = {
  'remote/-pet/cat-2/Cat': hungryCat,
  'remote/-pet/event/spine/Van': fishVan,
  'remote/-activity/entrybuttons-j/spine/pet_rank': () => entrance({ name: 'Ranking', thing: cup, gesture: 'tilt' }),
};
