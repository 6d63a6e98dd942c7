/*
 * Sends ranking records to RankAwards, first as login data and then as server states, and reads
 * what reaches the league's controller. Emptying rankBalance plays the part of the player who
 * claims.
 */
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
/**
 * Each call sends the complete list of records, so an id that is left out is gone from the server.
 */
const tell = (...ids: readonly string[]) =>
  Socket.stateSignal.next({ player: { rankSettleRecordList: ids.map(chest) } });

beforeEach(() => {
  league = new Stage().controller(TabRankRewardViewController);
  tell('first');
});

test('shows the reward of a ranking that ends during play, and does not offer a claimed one again', () => {
  // The same chest is returned for whichever key is asked, but only the league's controller is
  // checked.
  new RankAwards().start(() => [chest('first')]);
  expect(held()).toEqual(['first']);
  league.rankBalance = [];
  // The server keeps listing a claimed reward until the save confirms it.
  for (let answer = 0; answer < 2; answer++) tell('first', 'second');
  expect(held()).toEqual(['second']);
  // Another device has claimed the second reward.
  tell('third');
  expect(held()).toEqual(['third']);
});
