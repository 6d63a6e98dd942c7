import { PlayerManager } from '#data/PlayerManager';
import type { UserDataModel } from '#data/UserDataModel';

/*
 * The save lists the event runs that were left: they are over, and their unclaimed rewards were granted. So this
 * happens only once, on all devices.
 */

/** True for the ID of an event run. A record that had no event run yet contains "" or "0". */
const isRun = (run: string | undefined): run is string => Number(run) > 0;

/**
 * True if this is the ID of an event run that was not left yet. Its event may still have to grant unclaimed rewards.
 */
export const isUnsettled = (save: UserDataModel, run: string | undefined): boolean =>
  isRun(run) && !save.activityData.leftRuns.includes(run);

/** Records that an event run was left. Returns false if it was left before, or if the ID belongs to no event run. */
export function markAsLeft(run: string): boolean {
  const save = PlayerManager.instance?.userData;
  if (!save || !isUnsettled(save, run)) return false;
  save.activityData.leftRuns.push(run);
  return true;
}

/**
 * Records that the resources of an event run were removed, even if the run is not left yet. Returns false if this was
 * recorded before, or if the ID belongs to no event run.
 */
export function markAsSpent(run: string): boolean {
  const runs = PlayerManager.instance?.userData.activityData.leftRuns;
  if (!runs || !isRun(run) || runs.includes(spent(run))) return false;
  runs.push(spent(run));
  return true;
}

/**
 * Removes the event run from the list. Call it when the event's record changes to another run, or when the run
 * continues.
 */
export function forgetLeft(run: string): void {
  const data = PlayerManager.instance?.userData.activityData;
  if (data) data.leftRuns = data.leftRuns.filter((each) => each !== run && each !== spent(run));
}

const spent = (run: string): string => `${run}:spent`;
