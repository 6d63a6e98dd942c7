import type { Activity } from '#activity/Activity';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import type { ReminderKind } from './kinds';

/** The server knows the time of the reminder. */
const OCCASION = 1;
const NONE = 0;

const save = () => PlayerManager.instance?.userData;
const isAnyEvent = (fits: (run: Activity) => boolean): boolean => {
  const runs = Entry.getManager('ActivityManager')?.getAllActivities() ?? [];
  return runs.some((run) => run.activityName !== '' && run.activityDesc !== '' && fits(run));
};

/** Times at which a player who leaves now gets each kind of reminder. */
export const dueTimes: Readonly<Record<ReminderKind, () => number>> = {
  powerRemind: () => save()?.resData.getFullPowerTime() ?? NONE,
  giftRemind: () => OCCASION,
  boxRemind: () => save()?.boardData?.gameBoard.unlockingBoxTimeStamp ?? NONE,
  activityOpenNotice: () => (isAnyEvent((run) => run.isOnlineButNotOpen()) ? OCCASION : NONE),
  activityCloseNotice: () => (isAnyEvent((run) => !run.isOnlineButClose()) ? OCCASION : NONE),
  versionNotice: () => OCCASION,
};
