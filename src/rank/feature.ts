import type { Feature } from '#common/Feature';
import { serverRoomEntered } from '#net/serverRoomEntered';

/** Rankings have ended, and their prizes wait. */
let hasUnclaimedRewards = false;

serverRoomEntered.attach('Rankings', ({ player }) => {
  hasUnclaimedRewards = Boolean(player?.rankSettleRecordList?.length);
});

/** One event or another always ranks its players, who can join from level 10 on and look before. */
export const feature: Feature = { concerns: ({ level }) => level >= 3 || hasUnclaimedRewards };
