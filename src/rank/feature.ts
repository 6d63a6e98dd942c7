import type { Feature } from '#common/Feature';
import { serverRoomEntered } from '#net/serverRoomEntered';

/** True if the server has listed rewards of ended rankings for the player. */
let hasUnclaimedRewards = false;

serverRoomEntered.attach('Rankings', ({ player }) => {
  hasUnclaimedRewards = Boolean(player?.rankSettleRecordList?.length);
});

/** The code of the rankings is loaded from level 3 on, or if the player has unclaimed rewards. */
export const feature: Feature = { concerns: ({ level }) => level >= 3 || hasUnclaimedRewards };
