import { savedRecord } from '#data/savedRecord';
import { saveModel } from '#data/UserDataModel';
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
