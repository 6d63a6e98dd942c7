import type { Activity } from '#activity/Activity';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import type { ReminderKind } from './kinds';

/** Value for reminders whose time only the server knows. */
const KNOWN_TO_SERVER = 1;
const NO_REMINDER = 0;

const save = () => PlayerManager.instance?.userData;
const isAnyEvent = (matches: (run: Activity) => boolean): boolean => {
  const runs = Entry.getManager('ActivityManager')?.getAllActivities() ?? [];
  return runs.some((run) => run.activityName !== '' && run.activityDesc !== '' && matches(run));
};

/**
 * For each kind of reminder, a function that returns when the reminder is due: a Unix time in seconds,
 * `KNOWN_TO_SERVER` or `NO_REMINDER`.
 */
export const dueTimes: Readonly<Record<ReminderKind, () => number>> = {
  powerRemind: () => save()?.resData.getFullPowerTime() ?? NO_REMINDER,
  giftRemind: () => KNOWN_TO_SERVER,
  boxRemind: () => save()?.boardData?.gameBoard.unlockingBoxTimeStamp ?? NO_REMINDER,
  activityOpenNotice: () => (isAnyEvent((run) => run.isOnlineButNotOpen()) ? KNOWN_TO_SERVER : NO_REMINDER),
  activityCloseNotice: () => (isAnyEvent((run) => !run.isOnlineButClose()) ? KNOWN_TO_SERVER : NO_REMINDER),
  versionNotice: () => KNOWN_TO_SERVER,
};
