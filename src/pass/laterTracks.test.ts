/*
 * Replaces the pass table with three small passes and checks that paid tracks still reach the
 * right record when they are delivered late or for another cup. `open()` starts the registry and
 * the rules of one pass on a new event. The tests then earn points, deliver tracks through the
 * registry by product id, move the clock past the end of the event, and read the result from the
 * saved records.
 */
import { expect, it, onTestFinished, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { openEvent } from '#activity/testing/openEvent';
import { ticketGrant } from '#common/rewards/ticketGrant';
import { classByName, type NewClass } from '#framework/classes/registry';
import { delayPromise } from '#framework/utils/GameUtils';
import { PayFailCode } from '#platform/pay/PayOrderInfo';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import { EnRewardType, RewardItemSchema } from '#schema/pb';
import type { BasePassCardViewController } from './BasePassCardViewController';
import { PassCardController } from './PassCardController';
import { PassReward } from './PassReward';
import './passRules';

/* Tests passes while the code of their events is not loaded. */

vi.mock('../../content/passes.json', () => {
  const common = { reportName: 'test', levels: 'battlePasss', unit: '枚' };
  // The cups sell different sets: summer has a product for both tracks together, winter one for
  // the high track alone.
  const [summer, winter] = [
    { middle: '170021', both: '170023' },
    { middle: '170121', high: '170122' },
  ];
  return {
    default: {
      Test: { ...common, event: 37, sells: { middle: '170007', high: '170008' } },
      TestLover: { ...common, event: 50, levels: 'valentinePasss', sells: { high: '170055' } },
      TestCup: { ...common, event: 30, cups: { summer, winter } },
    },
  };
});

const track = (itemId: string, amount = 1) =>
  make(RewardItemSchema, { type: EnRewardType.REWARD_TYPE_NATIONAL_PASS, itemId, amount });

function open(name: string) {
  const event = openEvent(classByName(`${name}ViewController`) as NewClass<BasePassCardViewController>);
  const registry = event.stage.controller(PassCardController);
  registry.gameStart();
  event.rules.gameStart();
  // `records` is a function, so that each call reads the list as it is saved at that moment.
  return { ...event, registry, records: () => event.save.passCardData.passCardDatas };
}

it('grants the rewards of a track that is delivered after its event has left the calendar', async () => {
  const { rules, registry, records, at, save, stage } = open('Test');
  SDKManager.Pay.serverPayFlag = true;
  // The payment succeeds at once, but the track itself is delivered only by `takePassCard` below.
  vi.spyOn(SDKManager.Pay, 'pay').mockImplementation((_order, answer) => answer(PayFailCode.None));
  rules.addPoints(30);
  rules.passCardUpLevel();
  await rules.buyPassCard('170008');
  await at(73);
  // With an empty calendar, `onInit()` leaves the registry to work without the event. The cleanup
  // that follows must keep the record, since the paid track is still to come.
  ActivityManager.data = [];
  stage.entry.getManager(ActivityManager)?.onInit();
  registry.deleteObsoleteData();
  expect([registry.canTake(track('170008')), registry.takePassCard(track('170008'))]).toEqual([true, true]);
  const [run, ...others] = records();
  expect([run?.activityId, run?.highClaimedIds.length, others]).toEqual(['1', run?.levels, []]);
  // Without this check, the comparison above would also hold for a pass still on its first level.
  expect(run?.levels).toBeGreaterThan(1);

  // 31 days of 24 hours later, 73 + 744 = 817, the record is no longer kept.
  await at(73 + 31 * 24);
  registry.deleteObsoleteData();
  expect(save.passCardData.passCardDatas).toEqual([]);
});

it('requests the raffle tickets of a past event run only once', async () => {
  const { rules, registry, records, at, stage } = open('TestLover');
  // No paid track in the tables contains any tickets.
  Object.assign(rules.showModels[1] ?? {}, { kelaoGift: 1250004 });
  rules.addPoints(300);
  rules.passCardUpLevel();
  registry.takePassCard(track('170055'));
  const asked: unknown[] = [];
  // The grant takes 3 s. The two calls below follow each other without a wait, so a request
  // started by the first is still open when the second runs.
  ticketGrant.attach('test', () => async (levels) => {
    asked.push(levels);
    await delayPromise(3);
  });
  // Detaches the grant even if an expectation fails, because `ticketGrant` is shared beyond this
  // test.
  onTestFinished(() => ticketGrant.detach('test'));
  await at(73);
  rules.onGameStart();
  registry.deleteObsoleteData();
  await stage.seconds(4);
  const [run] = records();
  // The fallback 0 makes a missing record fail, where two undefined values would have matched.
  expect([asked.length, run?.highClaimedIds.length ?? 0]).toEqual([1, run?.levels]);
});

it('has a separate record and separate products for each cup', () => {
  const { rules, registry, records } = open('TestCup');
  expect([rules.middlePayId, rules.getPaiIdByType(PassReward.High, 'winter'), rules.unboughtTracks]).toEqual([
    '170021',
    '170122',
    PassReward.Middle,
  ]);
  rules.addPoints(5);
  // Winter is not the current cup, so its record gets the track but none of the 5 points.
  registry.takePassCard(track('170122'));
  registry.takePassCard(track('170023'));
  const standing = records().map(({ cupId, exp, middlePaied = false, heightPaied = false }) => [
    cupId,
    exp,
    middlePaied,
    heightPaied,
  ]);
  expect(standing).toEqual([
    ['summer', 5, true, true],
    ['winter', 0, false, true],
  ]);
  // Must be the saved object itself, not an equal copy, so that changes made through it are saved.
  expect(registry.getPassCardData('winter')).toBe(records()[1]);
});
