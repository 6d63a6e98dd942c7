import type { Inspection } from '../Inspection';

/** Number of places for rewards in the prefab of the path. */
const PLACES = 15;

export function checkDreamPath({ rows, bad, has }: Inspection): void {
  const gifts = rows('dreams');
  if (gifts.length > PLACES) bad('dreams', `${gifts.length} gifts, ${PLACES} places on the path`);
  for (const { id, propID } of gifts) if (!has('propss', propID)) bad(`gift ${id} of the path`, `no bundle ${propID}`);
}
