import { resourceOfReward } from '#common/rewards/rewardKinds';
import { EnMid, type RewardItem } from '#schema/pb';
import { BUILDINGS, buildingsOf, candyTown, giftNameOf } from '../../matches/candyTown';
import { claimOf, type Seat } from '../../matches/MatchRun';
import { isGranted } from '../../save/applyUpload';
import type { Friend } from './Friend';
import type { Goods, Wares } from './Wares';

/** Enough for each step, and no more than the game's own jar holds. */
const JAR = 100;

/** His matches as the server knows them: how far he came, and which gifts he has bought there. */
function townsOf({ account, rules, server }: Friend) {
  const { currentBuild = 0, rewardCnt = 0 } = rules.candies.record ?? {};
  return account.matches.flatMap((run) =>
    run.seats.map((seat: Seat) => {
      const isOver = isGranted(account, claimOf(run, seat));
      // His game counts one less after a prize that came with a save, until it looks for the next match.
      const at = isOver || seat.match < rewardCnt ? BUILDINGS : seat.match === rewardCnt ? currentBuild : 0;
      const passed = buildingsOf(server.tables, seat).filter(({ roomId }) => roomId <= at);
      const bought = passed.filter(({ roomId }) => isGranted(account, claimOf(run, seat, giftNameOf(roomId))));
      return { seat, passed, bought, isOver };
    }),
  );
}

/** Candies drive a car through the town and buy gifts there, which the match pays at its end. */
export const candies: Wares = {
  grants: [EnMid.MID_NC_OCCUPY_CANDY_ADVENTURE_ROOM, EnMid.MID_NC_RECEIVE_CANDY_ADVENTURE_REWARD],
  begin: () => {},
  async deal(friend, _other, roll) {
    const { rules, server } = friend;
    const { record, town } = rules.candies;
    if (record && record.candyNum < JAR) {
      friend.gain('candies', JAR - record.candyNum);
      record.candyNum = JAR;
    }
    if (town.isAway) return town.joinMatch();
    if (town.isFinished) return town.takeReward();
    if (!town.isPlaying || !town.nextBuilding) {
      server.controls.forwardClock(10);
      return town.refreshMathData();
    }
    for (let here = town.forward(); here; here = town.forward())
      if (here.bigReward && !here.occupyUser && roll(2)) return town.occupyRoom(here.roomId);
  },
  worth(friend) {
    const left = friend.rules.candies.record?.candyNum ?? 0;
    const spent = townsOf(friend).flatMap(({ bought, passed }) => [
      ...bought.map(({ occupyCost }) => occupyCost),
      ...passed.map(({ arriveCost }) => arriveCost),
    ]);
    return { candies: spent.reduce((sum, cost) => sum + cost, left) };
  },
  paid(friend) {
    const { tables } = friend.server;
    const bundles = townsOf(friend).flatMap(({ bought, isOver, passed, seat }) => [
      ...passed.flatMap(({ freeReward }) => tables.bundle(freeReward) ?? []),
      ...(isOver && seat.place
        ? candyTown.prizesOf(tables, seat.match, seat.place, { ...seat, place: seat.place })
        : []),
      ...(isOver ? bought.flatMap(({ bigReward }) => tables.bundle(bigReward) ?? []) : []),
    ]);
    return sumUp(bundles);
  },
};

function sumUp(rewards: readonly RewardItem[]): Goods {
  const goods: Goods = {};
  for (const { amount, type } of rewards) {
    const resource = resourceOfReward(type);
    if (resource !== undefined) goods[resource] = (goods[resource] ?? 0) + amount;
  }
  return goods;
}
