import type { Activity } from '#activity/Activity';
import { savedRecord } from '#data/models/savedRecord';
import { PlayerManager } from '#data/PlayerManager';
import { saveModel } from '#data/UserDataModel';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';

/**
 * Purchases of packs in one event run. The save still contains this record, but the game uses only `ActivityGiftDatas`.
 */
export class ActivityGiftData extends savedRecord(pb.ActivityGiftPackSchema, {
  activitId: '',
  models: [],
  payTagId: '',
  groupId: '',
}) {}

/** Purchases of event packs, with one record for each event run. */
export class ActivityGiftDatas extends savedRecord(pb.ActivityGiftPacksSchema, { packs: [] }) {}

declare module '#data/UserDataModel' {
  interface SaveModels {
    activityGiftData: ActivityGiftData;
    activityGiftDatas: ActivityGiftDatas;
  }
}
saveModel('activityGiftData', () => new ActivityGiftData());
saveModel('activityGiftDatas', () => new ActivityGiftDatas());

/**
 * Returns the purchases in an event run, and creates the record if it is missing. undefined if the event run is not
 * online.
 */
export function packRecordOf(run: Activity | undefined): pb.ActivityGiftPack | undefined {
  const save = PlayerManager.instance?.userData.activityGiftDatas;
  if (!save || !run?.isOnline()) return undefined;
  const activitId = String(run.id);
  const known = save.packs.find((pack) => pack.activitId === activitId);
  if (known) return known;
  const pack = make(pb.ActivityGiftPackSchema, { activitId });
  save.packs.push(pack);
  return pack;
}
