import type { Inspection } from '../Inspection';

/** Number of places for rewards in the prefab of the path. */
const PLACES = 15;

export function checkDreamPath({ rows, report, has }: Inspection): void {
  const gifts = rows('dreams');
  if (gifts.length > PLACES) report('dreams', `has ${gifts.length} rewards for ${PLACES} places on the path`);
  for (const { id, propID } of gifts) if (!has('propss', propID)) report(`gift ${id} of the path`, `no bundle ${propID}`);
}
