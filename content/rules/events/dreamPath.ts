import type { Inspection } from '../Inspection';

/** Maximum number of rewards that fit on the path in its prefab. */
const MAX_REWARDS = 15;

export function checkDreamPath({ rows, report, has }: Inspection): void {
  const gifts = rows('dreams');
  if (gifts.length > MAX_REWARDS) report('dreams', `has ${gifts.length} rewards for ${MAX_REWARDS} places on the path`);
  for (const { id, propID } of gifts)
    if (!has('propss', propID)) report(`gift ${id} of the path`, `no bundle ${propID}`);
}
