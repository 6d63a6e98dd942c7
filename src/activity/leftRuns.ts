import { PlayerManager } from '#data/PlayerManager';
import type { UserDataModel } from '#data/UserDataModel';

/* Which runs of live events were left: the save notes it, so that each is settled once, on whatever device. */

/** A record that has seen no run has "" or "0" here. */
const isRun = (run: string | undefined): run is string => Number(run) > 0;

/** The event that this run belongs to still has something to clear up, if the run is over. */
export const isUnsettled = (save: UserDataModel, run: string | undefined): boolean =>
  isRun(run) && !save.activityData.leftRuns.includes(run);

/** False when it was left before, or is none. */
export function markAsLeft(run: string): boolean {
  const save = PlayerManager.instance?.userData;
  if (!save || !isUnsettled(save, run)) return false;
  save.activityData.leftRuns.push(run);
  return true;
}

/** What only this run spends was taken, though the run itself is not left yet. False when that was done before. */
export function markAsSpent(run: string): boolean {
  const runs = PlayerManager.instance?.userData.activityData.leftRuns;
  if (!runs || !isRun(run) || runs.includes(spent(run))) return false;
  runs.push(spent(run));
  return true;
}

/** The record tells of another run now. */
export function forgetLeft(run: string): void {
  const data = PlayerManager.instance?.userData.activityData;
  if (data) data.leftRuns = data.leftRuns.filter((each) => each !== run && each !== spent(run));
}

const spent = (run: string): string => `${run}:spent`;
