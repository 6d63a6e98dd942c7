import { PlayerManager } from '#data/PlayerManager';
import type { UserDataModel } from '#data/UserDataModel';

/*
 * An event run is "left" once it is over and its unclaimed rewards were granted. The save lists the event runs that
 * were left, so that no device grants these rewards again.
 */

/** True for the ID of an event run. A record that had no event run yet contains "" or "0". */
const isRunId = (run: string | undefined): run is string => Number(run) > 0;

/**
 * True if `run` was not left yet, so that its unclaimed rewards may still have to be granted. False if `run` is not the
 * ID of an event run.
 */
export const isUnsettled = (save: UserDataModel, run: string | undefined): boolean =>
  isRunId(run) && !save.resData.notes.leftRuns.includes(run);

/** Records that an event run was left. Returns false if it was left before, or if the ID belongs to no event run. */
export function markAsLeft(run: string): boolean {
  const save = PlayerManager.instance?.userData;
  if (!save || !isUnsettled(save, run)) return false;
  save.resData.notes.leftRuns.push(run);
  return true;
}

/**
 * Records that the resources of an event run were removed, even if the run is not left yet. Returns false if this was
 * recorded before, or if the ID belongs to no event run.
 */
export function markAsSpent(run: string): boolean {
  const runs = PlayerManager.instance?.userResData.notes.leftRuns;
  if (!runs || !isRunId(run) || runs.includes(spentKey(run))) return false;
  runs.push(spentKey(run));
  return true;
}

/**
 * Removes the event run from the list of left event runs. Call this when the event's record changes to another event
 * run, or when this event run continues.
 */
export function removeLeftRun(run: string): void {
  const notes = PlayerManager.instance?.userResData.notes;
  if (notes) notes.leftRuns = notes.leftRuns.filter((each) => each !== run && each !== spentKey(run));
}

const spentKey = (run: string): string => `${run}:spent`;
