import { beforeEach, expect, test } from 'vitest';
import { Stage } from '#hosts/headless/Stage';
import { TabRankRewardViewController } from '#league/TabRankRewardViewController';
import type { GameRankSettleRecord } from '#net/SingleRoomState';
import { Socket } from '#net/Socket';
import { EnActivityType } from '#schema/pb';
import { RankAwards } from './rankAwards';

const chest = (sRecordId: string): GameRankSettleRecord => ({
  activityType: EnActivityType.ACTIVITY_TYPE_NEW_RANK,
  rankType: 1,
  rank: 3,
  sRecordId,
  propsId: '',
  score: 9,
});

let league: TabRankRewardViewController;
const held = () => league.rankBalance.map(({ sRecordId }) => sRecordId);
const tell = (...ids: readonly string[]) =>
  Socket.stateSignal.next({ player: { rankSettleRecordList: ids.map(chest) } });

beforeEach(() => {
  league = new Stage().controller(TabRankRewardViewController);
  tell('first');
});

test('a week that ends while somebody plays has its chest at once; what was fetched is not offered again', () => {
  new RankAwards().follow(() => [chest('first')]);
  expect(held()).toEqual(['first']);
  league.rankBalance = [];
  // Until the save has told that it arrived, the server goes on listing it.
  for (let answer = 0; answer < 2; answer++) tell('first', 'second');
  expect(held()).toEqual(['second']);
  // Another device has fetched it.
  tell('third');
  expect(held()).toEqual(['third']);
});
