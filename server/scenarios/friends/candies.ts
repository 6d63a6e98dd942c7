/*
 * Lets a player of the friends test spend candies in the candy town, and accounts for every candy
 * and reward from the server's records. The method deal tops up the candies, notes the added
 * amount as a gain and does one step of the match. From the passed buildings and bought gifts that
 * townsOf finds, countGoods adds up the spent candies and receivedResources the rewards.
 */
import { resourceOfReward } from '#common/rewards/rewardKinds';
import { EnMid, type RewardItem } from '#schema/pb';
import { isGranted } from '../../accounts/isGranted';
import { BUILDINGS, buildingsOf, candyTown, giftNameOf } from '../../matches/candyTown';
import { claimOf, type Seat } from '../../matches/MatchRun';
import type { Friend } from './Friend';
import type { ResourceAmounts, TradedGoods } from './TradedGoods';

/** Number of candies that the player has before each step. The game allows no more. */
const MAX_CANDIES = 100;

/** Returns the player's matches, each with the passed buildings and the bought gifts. */
function townsOf({ account, rules, server }: Friend) {
  // The record knows only the position in the current match. A match whose prize was granted
  // therefore counts as driven to the last building, while with currentBuild 3 a running one
  // counts the rooms up to 3.
  const { currentBuild = 0 } = rules.candies.record ?? {};
  return account.matches.flatMap((run) =>
    run.seats.map((seat: Seat) => {
      const isOver = isGranted(account, claimOf(run, seat));
      const at = isOver ? BUILDINGS : currentBuild;
      const passed = buildingsOf(server.tables, seat).filter(({ roomId }) => roomId <= at);
      const bought = passed.filter(({ roomId }) => isGranted(account, claimOf(run, seat, giftNameOf(roomId))));
      return { seat, passed, bought, isOver };
    }),
  );
}

/** Candies: they move a car through the town and buy gifts, which are granted at the end of the match. */
export const candies: TradedGoods = {
  grants: [EnMid.MID_NC_OCCUPY_CANDY_ADVENTURE_ROOM, EnMid.MID_NC_RECEIVE_CANDY_ADVENTURE_REWARD],
  // Nothing to add here, since deal fills up the candies before each step.
  begin: () => {},
  async deal(friend, _other, roll) {
    const { rules, server } = friend;
    const { record, town } = rules.candies;
    if (record && record.candyNum < MAX_CANDIES) {
      // The gain must equal what is added, or the sum in countGoods would not match: with 37
      // candies left, 63 are noted and added.
      friend.gain('candies', MAX_CANDIES - record.candyNum);
      record.candyNum = MAX_CANDIES;
    }
    if (town.isAway) return town.joinMatch();
    if (town.isFinished) return town.takeReward();
    if (!town.isPlaying || !town.nextBuilding) {
      server.controls.forwardClock(10);
      return town.refreshMathData();
    }
    // Drives on until the car stops or a building offers a gift that nobody has taken. Such a gift
    // is bought if the roll is not 0, and the step ends with this request.
    for (let here = town.forward(); here; here = town.forward())
      if (here.bigReward && !here.occupyUser && roll(2)) return town.occupyRoom(here.roomId);
  },
  countGoods(friend) {
    const left = friend.rules.candies.record?.candyNum ?? 0;
    // Spent candies still count: 60 left, 30 paid for passed buildings and 10 for a gift make 100.
    const spent = townsOf(friend).flatMap(({ bought, passed }) => [
      ...bought.map(({ occupyCost }) => occupyCost),
      ...passed.map(({ arriveCost }) => arriveCost),
    ]);
    return { candies: spent.reduce((sum, cost) => sum + cost, left) };
  },
  receivedResources(friend) {
    const { tables } = friend.server;
    // Free rewards count as soon as a building is passed. The prize for the place and the bought
    // gifts count only once the match is over.
    const bundles = townsOf(friend).flatMap(({ bought, isOver, passed, seat }) => [
      ...passed.flatMap(({ freeReward }) => tables.bundle(freeReward) ?? []),
      ...(isOver && seat.place
        ? candyTown.rewardsOf(tables, seat.match, seat.place, { ...seat, place: seat.place })
        : []),
      ...(isOver ? bought.flatMap(({ bigReward }) => tables.bundle(bigReward) ?? []) : []),
    ]);
    return sumUp(bundles);
  },
};

function sumUp(rewards: readonly RewardItem[]): ResourceAmounts {
  const goods: ResourceAmounts = {};
  for (const { amount, type } of rewards) {
    const resource = resourceOfReward(type);
    // Adds up amounts of the same resource, so 5 and 3 become 8. Rewards that are not resources
    // are left out.
    if (resource !== undefined) goods[resource] = (goods[resource] ?? 0) + amount;
  }
  return goods;
}
