/*
 * Plays the gem mine automatically, reading the map and the saved data anew before each hit, and
 * reports the finished maps and the gem count once no block is left or a hit is refused.
 */
import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';
import { pick } from '#framework/utils/lists';

/** Breaks blocks until there are no more pickaxes. Blocks above partly visible gems come first. */
export const play: EventPlay = async () => {
  const rules = Entry.getController('GameStoneController');
  await rules?.loadLevelJson();
  for (;;) {
    const [map, data] = [rules?.getCurLevelData(), rules?.gameData];
    if (!rules || !map || !data) throw new Error('The gem mine needs a loaded map, but there is none.');
    const isWhole = (block: number) => !data.damagedBlocks.includes(block);
    // A stone on blocks 3 and 4, of which 3 is damaged, adds both to the list. The filter below
    // leaves only 4.
    const showing = map.stones.filter(({ occupy }) => !occupy.every(isWhole)).flatMap(({ occupy }) => occupy);
    const ice = map.ground.data.flatMap((kind, block) => (kind === 1 && isWhole(block) ? block : []));
    const [block] = [...pick(showing.filter(isWhole)), ...pick(ice)];
    if (block === undefined || !rules.hitBlock(block)) return { maps: data.level - 1, gems: data.stoneCount };
  }
};
