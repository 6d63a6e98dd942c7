/*
 * Gives a test a running season. It replaces the activity data first, then initialises the
 * manager, and lets the card controller set up its season last.
 */
import { ActivityManager } from '#activity/ActivityManager';
import type { OpenEvent } from '#activity/testing/openEvent';
import { TickManager } from '#framework/time/TickManager';
import { EnActivityType } from '#schema/pb';
import type { CardController } from '../CardController';

const DAY = 86_400;

/** Opens a season that can be played for two days and is visible for three. */
export function openSeason({ stage, rules }: OpenEvent<CardController>, activityParam: string): void {
  const startTime = TickManager.timestamp;
  // DAY is in seconds, as is the timestamp. A start at 1000 gives an end at 173800 and a last
  // visible moment at 260200.
  const [endTime, endShowTime] = [startTime + 2 * DAY, startTime + 3 * DAY];
  const eventTimes = { startShowTime: startTime, startTime, endTime, endShowTime };
  ActivityManager.data = [
    { activityId: '2801', type: EnActivityType.ACTIVITY_TYPE_MATCH_CARD, activityParam, ...eventTimes },
  ];
  stage.entry.getManager(ActivityManager)?.onInit();
  rules.setupCurMatchData();
}
