/*
 * Attaches handlers to `newDay` that put a player's daily values back to their starting state.
 * Some write into the save data of `PlayerManager`, some write stored preferences through
 * `setCounters`, and the others hand over to a manager or dispatch an event. The module exports
 * nothing, so importing it is what attaches the handlers.
 */
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/hooks/EventManager';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { TaskEvent } from '#tasks/TaskInterface';
import { newDay } from './newDay';

/* Resets daily counters, such as the number of completed orders. */

const DAILY_CAPSULES = 100_000;

/**
 * Looked up on each call, because the handlers run long after this module is loaded. Without a
 * player manager the result is undefined, and the handlers that use it then change nothing.
 */
const save = () => PlayerManager.instance?.userData;
const setCounters = (counts: Readonly<Record<string, number>>) => {
  for (const [key, count] of Object.entries(counts)) PrefUtils.setInt(key, count);
};

// Overwrites both values, so whatever was left from the day before is not added to the new amount.
newDay.attach('capsules', () => {
  const resources = save()?.resData;
  if (resources) Object.assign(resources, { freeGashapon: 1, maxGashapon: DAILY_CAPSULES });
});
newDay.attach('producers', () => save()?.boardData?.beginDay());
newDay.attach('adBubble', () => setCounters({ user_ad_bubble_count: 0 }));
newDay.attach('orderCount', () => {
  const statistic = save()?.statisticData;
  if (statistic) statistic.dayCompleteMainTaskCount = 0;
});
newDay.attach('TaskManager', () => Entry.getManager('TaskManager')?.onDayChange());
// `packNumber` is called inside the handler, so the numbers are read when the day changes and not
// when the module loads.
newDay.attach('offers', () =>
  setCounters({ ActivityPackageShowTime: packNumber('pagePacksADay'), subscribePopCount: packNumber('remindersADay') }),
);
newDay.attach('saleTags', () => dispatch(TaskEvent.UpdateTaskSaleTag));
newDay.attach('GameAdManager', () => Entry.getManager('GameAdManager')?.onDayChange());
newDay.attach('loginTime', () => {
  const resources = save()?.resData;
  if (resources) Object.assign(resources, { loginTime: TickManager.timestamp, dailyTaskMaxAdSkipNumber: 0 });
});
newDay.attach('laterOffers', () => {
  for (const flag of ['lifelongFund', 'WEEKLY_PASS_RED']) PrefUtils.setBool(flag, false);
  // One number serves three separate counters. If it is 3, the balloon, candy and Christmas keys
  // each start the day at 3.
  const packs = packNumber('eventPacksADay');
  setCounters({
    ActivityGiftPackShowTime: packNumber('gamePacksADay'),
    BalloonGiftPackShowTime: packs,
    CandyGiftPackShowTime: packs,
    ChristmasGiftPackShowTime: packs,
    ShortVideoTimeStaisfyShowCountKey: 1,
    ShortVideoPowerStaisfyShowCountKey: 2,
    DailyConsumePower: 0,
  });
});
newDay.attach('dumplingOffers', () => setCounters({ yuan_xiao_pop_gift_counts: packNumber('dumplingPacksADay') }));
// `GiftPackLayer` listens to this event and updates its entrances after it.
newDay.attach('refresh', () => dispatch(EventName.ACTIVITY_ONLINE_STATUS_CHANGE));
