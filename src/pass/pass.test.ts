/*
 * Tests the pass of the main board on a fresh game before each test: levels, prices, claims,
 * bought tracks and the last offer. Points and purchases go in through the rules and the registry,
 * and the results are read from the saved record, the player's resources and the return values.
 * Season changes come from `at`, which moves the clock, and `begin`, which starts a numbered event
 * run. The helpers read the shared `event` variable when they are called, so a test can swap in
 * another game halfway.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { popupByName } from '#activity/popups/Popup';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { BattlePassModel } from '#config/generated/models';
import { unsentPlay } from '#data/sync/unsentPlay';
import { sendTables } from '#data/testing/sendTables';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { EventManager } from '#framework/hooks/EventManager';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import { Socket } from '#net/Socket';
import { PayFailCode } from '#platform/pay/PayOrderInfo';
import { payments } from '#platform/pay/payments';
import { SDKManager } from '#platform/SDKManager';
import { make } from '#schema/codec';
import { EnRewardType, PayOrderSchema, RewardItemSchema } from '#schema/pb';
import { PassLevels } from './PassLevels';
import { PassReward } from './PassReward';
import { type OpenPass, openPass } from './testing/openPass';

let event: OpenPass;
const pass = () => event.rules;
const diamonds = () => event.save.resData.getResourceByType(ResourceType.Diamond);
/**
 * Unclaimed rewards are included, so a comparison notices a grant whether it went straight to the
 * player or is still waiting to be collected.
 */
const ownedResources = () => [
  diamonds(),
  event.save.resData.getResourceByType(ResourceType.Power),
  event.save.unclaimedData.serialization(),
];
/**
 * Builds a delivered purchase, in which the item id carries the id of the payment.
 */
const bought = (payId: string) =>
  make(RewardItemSchema, { type: EnRewardType.REWARD_TYPE_NATIONAL_PASS, itemId: payId, amount: 1 });

/**
 * Levels are looked up by their id in the table, not by their position. An unknown id gives an
 * empty list.
 */
const rewardsOfHighTrack = (level: number) => {
  const row = pass().showModels.find(({ id }) => id === String(level));
  return row ? pass().rewardsOf(row, PassReward.High) : [];
};

beforeEach(() => {
  event = openPass();
});

afterEach(() => {
  vi.restoreAllMocks();
});

it("has a red dot only if the player's level is high enough to open it", () => {
  const isCalling = () => RedDotManager.showFactor(RedDotType.MainPasscard);
  expect(isCalling()).toBe(true);
  event.save.playerData.level = 9;
  expect(isCalling()).toBe(false);
});

it('keeps its levels and claimed rewards while its event run is missing in the list of the server', async () => {
  event.reach(3);
  await pass().getAllRewards();
  // Needs a deep copy: the live record could change in place, and comparing it with itself would
  // prove nothing.
  const before = structuredClone(pass().passCardData);
  const listed = ActivityManager.data;
  // First the run disappears from the list, then it comes back. The record must survive both
  // steps, including the cleanup in between.
  for (const activityList of [[], listed]) {
    Socket.stateSignal.next({ activityList });
    await event.stage.seconds(2);
    event.registry.deleteObsoleteData();
    expect(pass().passCardData).toEqual(before);
  }
  // The contrast to the loop above: a run with another id does replace the current one, and the
  // level starts at 1 again.
  Socket.stateSignal.next({ activityList: listed?.map((run) => ({ ...run, activityId: '2' })) });
  expect([pass().runId, pass().reachedLevels]).toEqual(['2', 1]);
});

it('keeps its record until the server has sent its list of event runs', () => {
  event.reach(3);
  // Puts the manager back into the state before the first list has arrived. The cleanup must not
  // take an unknown list for an empty one.
  ActivityManager.data = undefined;
  event.stage.entry.getManager(ActivityManager)?.onInit();
  event.registry.deleteObsoleteData();
  expect(event.save.passCardData.passCardDatas).toMatchObject([{ activityId: '1', levels: 3 }]);
});

it('uses the new levels after the server has sent new tables', async () => {
  // 25 points pass the thresholds 0, 10 and 20 but not 30, which makes level 3 of 4. The points
  // are added before the tables change, so the level has to be worked out again from the new rows.
  const levels = [0, 10, 20, 30].map((bpPoint) => ({ id: `${bpPoint}`, bpPoint }));
  pass().addPoints(25);
  await sendTables({ battlePasss: levels });
  expect([pass().showModels.length, pass().reachedLevels]).toEqual([4, 3]);
});

describe('levels', () => {
  // The id repeats the points, so expected rows are easy to recognise. A `pointLoop` of 1 on the
  // last row lets the levels continue past the table.
  const row = (bpPoint: number, pointLoop = 0) =>
    Object.assign(new BattlePassModel(), { id: `${bpPoint}`, bpPoint, pointLoop });

  it('continue after the end of the table, with the same distance as the last one', () => {
    // The last distance is 600 - 300 = 300, so the added levels need 900 and 1200 points. Level 1
    // needs no extra rows, while level 3 is close enough to the end to add two.
    const levels = new PassLevels([row(0), row(100), row(300), row(600, 1)]);
    expect(levels.extendFor(1)).toBe(false);
    expect(levels.extendFor(3)).toBe(true);
    expect(levels.shown.slice(3).map(({ id, bpPoint }) => [id, bpPoint])).toEqual([
      ['600', 600],
      ['440007_4', 900],
      ['440007_5', 1200],
    ]);
    // Here the last distance would be 50 - 100 = -50, which can't serve as a step, so the step is
    // 300.
    expect(new PassLevels([row(0), row(100), row(50, 1)]).step).toBe(300);
  });

  const listenForLevels = () => {
    const listener = vi.fn();
    event.stage.entry.getManager(EventManager)?.addListener(EventName.PASS_CARD_UP_LEVEL, listener);
    return listener;
  };

  it('are reached with points, also several at once, and the next one is shown', () => {
    const listener = listenForLevels();
    // The mock must be in place before `onGameStart`, which takes over the levels of the pass.
    vi.spyOn(pass().pass, 'levels').mockReturnValue([row(0), row(10), row(24), row(44), row(70, 1)]);
    pass().onGameStart();
    expect(pass().passCardDisplayData).toEqual({ progress: 0, level: 2, currentExp: 0, needExp: 10 });
    // 30 points pass 0, 10 and 24, so the level jumps from 1 to 3 with a single event. Of the 44 -
    // 24 = 20 points to the next level, 30 - 24 = 6 are there, hence "6/20".
    pass().passCardData.exp = 30;
    pass().passCardUpLevel();
    expect([pass().reachedLevels, listener.mock.calls.length, pass().getCardHasValue()]).toEqual([3, 1, '6/20']);
    // Bought points count together with earned ones: 30 + 14 = 44, and exactly meeting a threshold
    // is enough. The second call finds nothing new and returns false.
    pass().passCardData.buyScore = 14;
    expect([pass().passCardUpLevel(), pass().reachedLevels, pass().passCardUpLevel()]).toEqual([true, 4, false]);
  });

  it('stay at the last one if the pass has an end, and dispatch no event', () => {
    const listener = listenForLevels();
    // No row has a `pointLoop`, so level 3 is the end. The 69 points beyond 30 are ignored and the
    // progress stays full at 1.
    vi.spyOn(pass().pass, 'levels').mockReturnValue([row(0), row(10), row(30)]);
    pass().onGameStart();
    pass().passCardData.exp = 99;
    pass().passCardUpLevel();
    expect([pass().reachedLevels, pass().passCardDisplayData.level, pass().passCardDisplayData.progress]).toEqual([
      3, 3, 1,
    ]);
    expect(listener).not.toHaveBeenCalled();
  });

  it('start again with each event run, and ignore points between event runs', async () => {
    event.reach(18);
    const points = pass().passCardValue;
    await event.at(49);
    // The season is over but the record still exists, so the points can be compared before and
    // after the refused call.
    expect([pass().addExpAndUplevel(10), pass().passCardValue]).toEqual([false, points]);
    await event.at(73);
    expect([pass().reachedLevels, event.save.passCardData.passCardDatas]).toEqual([1, []]);
    event.begin(2);
    expect(pass().passCardData).toMatchObject({ activityId: '2', levels: 1, exp: 0, participate: true });
  });
});

it('sells each level for 300 diamonds, even if the table has another price', () => {
  const { resData } = event.save;
  // Makes sure that the table does hold a price, so that the fixed one is really tested against
  // it.
  expect(pass().showModels[1]?.unlockDiamond).toBeGreaterThan(0);
  // One diamond short of two levels: the first purchase leaves 599 - 300 = 299, and the second
  // fails without changing the level or the diamonds.
  resData.setResourceByType(ResourceType.Diamond, 599);
  expect([pass().unlockPrice(1), pass().unlockPrice(3)]).toEqual([300, 900]);
  expect([pass().unlockLevel(1), pass().reachedLevels, diamonds()]).toEqual([true, 2, 299]);
  // Set after the successful purchase, so the single message belongs to the failed one.
  const say = vi.spyOn(TipsManager.prototype, 'show').mockImplementation(() => undefined);
  expect([pass().unlockLevel(2), pass().reachedLevels, diamonds()]).toEqual([false, 2, 299]);
  expect(say).toHaveBeenCalledExactlyOnceWith('tishi_nodiamond');
});

describe('claims', () => {
  it('grant each reward once, even if several buttons are tapped together', async () => {
    event.reach(3);
    // The calls are deliberately not awaited, so they overlap like quick taps.
    void pass().claimReward(1, PassReward.Normal);
    void pass().claimReward(1, PassReward.Normal);
    void pass().getAllRewards();
    void pass().getAllRewards();
    await event.stage.frames(2);
    const after = ownedResources();
    // The order shows who claimed what: index 1 is the second level, claimed first by its own
    // button, and the call for all rewards added the other two.
    expect([pass().getClaimedIdsByType(PassReward.Normal), pass().isHasUnGeted()]).toEqual([
      ['440002', '440001', '440003'],
      false,
    ]);
    await pass().getAllRewards();
    expect(ownedResources()).toEqual(after);

    // A second game claims everything once, without overlapping calls. Equal resources in both
    // games prove that the taps above granted nothing twice.
    const other = openPass();
    other.reach(3);
    await other.rules.getAllRewards();
    // `ownedResources` reads `event`, so the other game has to take its place first.
    event = other;
    expect(ownedResources()).toEqual(after);
  });

  it('ignore levels that are not reached and tracks that are not bought', async () => {
    // A new pass has reached level 1 only, so index 1 is still locked. The next call uses index 0,
    // which is reached, but on a track that is not bought.
    await pass().claimReward(1, PassReward.Normal);
    await pass().claimReward(0, PassReward.High);
    expect([pass().getRewarded(PassReward.Normal, '440002'), pass().getRewarded(PassReward.High, '440001')]).toEqual([
      false,
      false,
    ]);
  });
});

describe('a bought track', () => {
  it.each([
    ['170007', true, false],
    ['170008', false, true],
    ['170024', true, true],
  ])('is unlocked by the purchase %s, with the rewards of all reached levels', (payId, middle, high) => {
    event.reach(3);
    // The array is evaluated from left to right, so `canTake` is asked before the purchase is
    // taken.
    expect([event.registry.canTake(bought(payId)), event.registry.takePassCard(bought(payId))]).toEqual([true, true]);
    // The flags may be absent from the record, which counts as not bought.
    const { middlePaied = false, heightPaied = false } = pass().passCardData;
    expect([middlePaied, heightPaied, pass().findClaimable([PassReward.High]).length]).toEqual([
      middle,
      high,
      high ? 3 : 0,
    ]);
  });

  it("can't be bought again after it was paid, even before it is delivered", async () => {
    SDKManager.Pay.serverPayFlag = true;
    const pay = vi.spyOn(SDKManager.Pay, 'pay');
    // A cancelled payment must leave the track for sale, as the next attempt shows.
    pay.mockImplementation((_order, answer) => answer(PayFailCode.Cancel));
    expect(await pass().buyPassCard('170007')).toBe(false);
    // Records the payment as confirmed before answering, but delivers nothing yet.
    pay.mockImplementation((order, answer) => {
      payments.start(order, 'o');
      payments.confirm('o');
      answer(PayFailCode.None);
    });
    expect(await pass().buyPassCard('170007')).toBe(true);
    // 170024 contains both tracks, so it is blocked along with 170007. The other track alone can
    // still be bought.
    expect([pass().canBuy('170007'), pass().canBuy('170024'), pass().canBuy('170008')]).toEqual([false, false, true]);
    const show = vi.fn();
    vi.spyOn(TipsManager, 'instance', 'get').mockReturnValue({ show } as never);
    expect(await pass().buyPassCard('170007')).toBe(false);
    expect(show).toHaveBeenCalledExactlyOnceWith('pay_on_its_way');
    event.registry.takePassCard(bought('170007'));
    // Delivery does not reopen the sale. `pay` ran for the cancelled and the paid attempt, and the
    // two refused attempts did not reach it.
    expect([await pass().buyPassCard('170007'), pay.mock.calls.length]).toEqual([false, 2]);
  });

  it('is not sold again, also not together with the other track, if its payment has taken long', async () => {
    SDKManager.Pay.serverPayFlag = true;
    // The answer comes before the confirmation, so `buyPassCard` returns false although the
    // payment goes through afterwards.
    vi.spyOn(SDKManager.Pay, 'pay').mockImplementation((order, answer) => {
      payments.start(order, 'late');
      answer(PayFailCode.Elsewhere);
      payments.confirm('late');
    });
    expect(await pass().buyPassCard('170007')).toBe(false);
    const canBuy = () => ['170007', '170024', '170008'].map((id) => pass().canBuy(id));
    expect(canBuy()).toEqual([false, false, true]);
    // The order now also appears in a list of orders, which must not release the track while
    // delivery is pending.
    payments.list(make(PayOrderSchema, { orderId: 'late', pointType: 1, pid: '170007' }));
    expect(canBuy()).toEqual([false, false, true]);
    // Closes the payment without calling `takePassCard`, so no track is owned and everything is
    // for sale again.
    payments.deliver('late');
    expect(canBuy()).toEqual([true, true, true]);
  });

  it('gives its rewards immediately if it is delivered after the end of its season', async () => {
    SDKManager.Pay.serverPayFlag = true;
    // Reports success but delivers nothing, so the delivery can follow in the next season.
    vi.spyOn(SDKManager.Pay, 'pay').mockImplementation((_order, answer) => answer(PayFailCode.None));
    event.reach(3);
    await pass().buyPassCard('170008');
    await event.at(73);
    event.begin(2);
    const before = ownedResources();
    expect(event.registry.takePassCard(bought('170008'))).toBe(true);
    expect(ownedResources()).not.toEqual(before);
    // The purchase belongs to run 1, in which it was made. Its three reached levels are claimed at
    // once, and run 2 gets nothing from it.
    expect(event.save.passCardData.passCardDatas).toMatchObject([
      { activityId: '1', heightPaied: true, highClaimedIds: ['440001', '440002', '440003'] },
      { activityId: '2', highClaimedIds: [] },
    ]);
  });

  it.each([
    ['when its season disappears', () => event.at(73)],
    ['at the next start if the game was closed', () => event.begin(2)],
  ])(
    'grants its unclaimed rewards once, %s, but not those of the free track, and without counting this as play',
    async (_when, end) => {
      event.reach(2);
      event.registry.takePassCard(bought('170008'));
      // Holds on to this record, because `passCardData` no longer leads to it once the season has
      // ended.
      const record = pass().passCardData;
      // Adds points without updating the reached levels.
      record.exp = pass().getNextTargetByLevel(2);
      const before = ownedResources();
      // Clears the mark for unsent play, so that it would show up again if granting the rewards
      // counted as play.
      unsentPlay.markSent();
      await end();
      const after = ownedResources();
      expect(unsentPlay.exists).toBe(false);
      expect(after).not.toEqual(before);
      // `reach(2)` gave two levels, and the points added afterwards are enough for a third. The
      // grant has to bring the level up to date first, or the last reward would be lost.
      expect(record).toMatchObject({ highClaimedIds: ['440001', '440002', '440003'], normalClaimedIds: [] });
      const granted = [440001, 440002, 440003].flatMap(rewardsOfHighTrack);
      // Compares the amounts in order, so a missing, doubled or extra reward would be noticed.
      expect(event.save.resData.notes.untold.map(({ amount }) => amount)).toEqual(granted.map(({ amount }) => amount));
      // Another start must not grant the same rewards again.
      event.begin(3);
      expect(ownedResources()).toEqual(after);
    },
  );

  it('is not delivered if no pass sells it', () => {
    expect([event.registry.canTake(bought('170099')), event.registry.takePassCard(bought('170099'))]).toEqual([
      false,
      false,
    ]);
  });
});

describe('the last offer', () => {
  const isDue = () => popupByName('MainPassCardRemindViewTask')?.isDue();

  it('is due once an hour after the end of the season, if the player has reached level 10 and not bought all tracks', async () => {
    vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
    // Level 10 is enough, but the season is still running, so the offer has to wait.
    event.reach(10);
    expect(isDue()).toBe(false);
    await event.at(49);
    expect(isDue()).toBe(true);
    // Stores the current time as that of the last offer, which blocks it until the clock has moved
    // on to 50.
    PrefUtils.setInt('com.game.remind.main', TickManager.timestamp);
    expect(isDue()).toBe(false);
    await event.at(50);
    expect(isDue()).toBe(true);
    pass().passCardData.levels = 9;
    expect(isDue()).toBe(false);
    // With one track bought the offer is still due, but just for the other one. After that is
    // bought too, nothing is left to offer.
    Object.assign(pass().passCardData, { levels: 10, middlePaied: true });
    expect([isDue(), pass().unboughtTracks]).toEqual([true, PassReward.High]);
    event.registry.takePassCard(bought('170008'));
    expect([isDue(), pass().unboughtTracks]).toEqual([false, PassReward.None]);
  });
});
