import type { Feature } from '#common/Feature';
import { serverRoomEntered } from '#net/serverRoomEntered';

/** True if the server has sent rewards of ended rankings at the login. */
let hasUnclaimedRewards = false;

serverRoomEntered.attach('Rankings', ({ player }) => {
  hasUnclaimedRewards = Boolean(player?.rankSettleRecordList?.length);
});

/** Needed from level 3 on, and by players with unclaimed rewards. */
export const feature: Feature = { concerns: ({ level }) => level >= 3 || hasUnclaimedRewards };
