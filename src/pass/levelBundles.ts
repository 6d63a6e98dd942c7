import type { PassCardData } from '#schema/pb';
import rows from '../../content/earlierPassRewards.json';
import type { PassLevel } from './PassLevels';
import { isOwned, PassReward, type Track } from './PassReward';

const COLUMNS = {
  [PassReward.Normal]: 'normalGift',
  [PassReward.Middle]: 'xiaokelaoGift',
  [PassReward.High]: 'kelaoGift',
} as const satisfies Readonly<Record<Track, keyof PassLevel>>;

type Bundles = Pick<PassLevel, 'id' | (typeof COLUMNS)[Track]>;

/** Changed cells of the tables with pass levels, by level id. The values are the bundles from before the change. */
const earlierBundles: Readonly<Record<string, Partial<Bundles>>> = rows;

/**
 * Returns the id of the reward bundle of a level on one track. If the player bought the track before the rewards
 * changed, returns the bundle that was promised then.
 */
export function bundleOf(level: Bundles, track: Track, record: PassCardData): string {
  const column = COLUMNS[track];
  const isBoughtEarlier =
    track !== PassReward.Normal && isOwned(record, track) && !record.currentTracks.includes(track);
  return String((isBoughtEarlier && earlierBundles[level.id]?.[column]) || level[column]);
}
