import type { Feature } from '#common/Feature';
import { serverRoomEntered } from '#net/serverRoomEntered';

/** True if the server has sent rewards of ended rankings at the login. */
let hasUnclaimedRewards = false;

serverRoomEntered.attach('Rankings', ({ player }) => {
  hasUnclaimedRewards = Boolean(player?.rankSettleRecordList?.length);
});

/** Players can look at rankings long before they have the level to take part. */
export const feature: Feature = { concerns: ({ level }) => level >= 3 || hasUnclaimedRewards };
