import { expect, test, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { openEvent } from '#activity/testing/openEvent';
import { NetworkManager } from '#net/NetworkManager';
import { CardController } from '../CardController';
import '../UserCardDataModel';
import { CardHistoryViewController } from './CardHistoryViewController';

test('past seasons stand newest first, with the covers of their own atlas, and are asked for until they came', async () => {
  const { stage, rules } = openEvent(CardController);
  ActivityManager.data = ActivityManager.data?.map((run) => ({ ...run, activityParam: 's0003' }));
  stage.entry.getManager(ActivityManager)?.onInit();
  rules.setupCurMatchData();
  const history = stage.controller(CardHistoryViewController);
  expect(history.historyMatchDatas.map(({ matchId }) => matchId)).toEqual(['s0002', 's0001']);
  expect([history.cellMatchDatas(0).length, history.cellMatchDatas(1).length]).toEqual([2, 0]);
  expect(history.historyMatchDatas.map((season) => history.getMatchCellIndex(season))).toEqual([0, 0]);

  const list = [{ matchId: 's0001', hadJoin: true, isSettle: true, cardGroupDatas: [] }];
  const answer = { takeResponsePart: () => ({ isSuccess: true, content: { list } }) };
  const sendAsync = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue({ response: answer });
  vi.spyOn(NetworkManager.session, 'POST').mockReturnValue({ sendAsync } as never);
  for (let opening = 0; opening < 3; opening++) await history.requestCardHistoryDatas();
  expect([sendAsync.mock.calls.length, rules.getMatchData('s0001')?.isSettled]).toEqual([2, true]);
});
