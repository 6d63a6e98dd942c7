import type { Activity } from '#activity/Activity';
import { PlayerManager } from '#data/PlayerManager';
import { savedRecord } from '#data/savedRecord';
import { saveModel } from '#data/UserDataModel';
import { make } from '#schema/codec';
import * as pb from '#schema/pb';

/** What was bought of the packs of one event run; of the festival's board, of all its runs. */
export class ActivityGiftData extends savedRecord(pb.ActivityGiftPackSchema, {
  activitId: '',
  models: [],
  payTagId: '',
  groupId: '',
}) {}

/** The same for the other events: a record for each run. */
export class ActivityGiftDatas extends savedRecord(pb.ActivityGiftPacksSchema, { packs: [] }) {}

declare module '#data/UserDataModel' {
  interface SaveModels {
    activityGiftData: ActivityGiftData;
    activityGiftDatas: ActivityGiftDatas;
  }
}
saveModel('activityGiftData', () => new ActivityGiftData());
saveModel('activityGiftDatas', () => new ActivityGiftDatas());

/** The record of a run, made when it is first asked for; none while the run does not show. */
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
