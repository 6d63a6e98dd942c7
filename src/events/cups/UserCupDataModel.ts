import { create } from '@bufbuild/protobuf';
import type { RunRecord } from '#activity/BaseActivityController';
import { AchieveTaskModel, LevelChallengePassModel } from '#config/generated/models';
import type { ISerializationModel } from '#data/models/ISerializationModel';
import type { UserDataModel } from '#data/UserDataModel';
import { Logger } from '#framework/host/Logger';
import * as pb from '#schema/pb';
import { CupAchieveData } from './CupAchieveData';
import { CupData } from './CupData';

/** Value of the table column `condition` for cups that can be played. */
const PLAYABLE = 1;

/**
 * The saved data of all cups, and the achievements of the event's cup. The data of cups that can't be played any more
 * is saved unchanged, in case they return.
 */
export class UserCupDataModel implements ISerializationModel<pb.UserCupData>, RunRecord {
  /** Id of the cup in which the player is. Empty in the main game. */
  curCupId = '';
  /** Id of the event's cup to which the achievements belong. */
  achieveCupId = '';
  readonly cupDataMap = new Map<string, CupData>();
  readonly achieveDataMap = new Map<string, CupAchieveData>();
  private inactiveCups: readonly pb.CupData[] = [];
  private inactiveAchievements: readonly pb.CupAchieveData[] = [];

  constructor(private readonly save: Pick<UserDataModel, 'resData'>) {}

  /** Id of the event run to which the achievements belong. */
  get activityId(): string {
    return this.save.resData.notes.cupRun;
  }

  /** The cups that can be played, in the order of the table. */
  get cupDatas(): readonly CupData[] {
    return [...this.cupDataMap.values()];
  }

  get currentCupData(): CupData | undefined {
    return this.getCupData(this.curCupId);
  }

  get takenCupIds(): readonly string[] {
    return this.cupDatas.filter(({ isCupTaken }) => isCupTaken).map(({ cupId }) => cupId);
  }

  get achieveDatas(): readonly CupAchieveData[] {
    return [...this.achieveDataMap.values()];
  }

  getCupData(cupId: string): CupData | undefined {
    return this.cupDataMap.get(cupId);
  }

  /** Resets the achievements for a new event run. */
  startAfresh({ activityId }: { readonly activityId: string }): void {
    this.clearAchieveDatas();
    this.save.resData.notes.cupRun = activityId;
  }

  clearAchieveDatas(): void {
    this.achieveCupId = '';
    this.inactiveAchievements = [];
    for (const each of this.achieveDatas) each.clear();
  }

  serialization(): pb.UserCupData {
    const { curCupId, achieveCupId } = this;
    return create(pb.UserCupDataSchema, {
      curCupId,
      achieveCupId,
      cupDatas: [
        ...this.cupDatas.filter((cup) => cup.shouldSave).map((cup) => cup.serialization()),
        ...this.inactiveCups,
      ],
      achieveDatas: [
        ...this.achieveDatas.filter(({ value }) => value > 0).map((each) => each.serialization()),
        ...this.inactiveAchievements,
      ],
    });
  }

  deserialization(record: pb.UserCupData | undefined): this {
    const { cupDatas = [], achieveDatas = [] } = record ?? {};
    for (const row of LevelChallengePassModel.modelsArray) {
      if (row.condition !== PLAYABLE) continue;
      const stored = cupDatas.find(({ cupId }) => cupId === row.id);
      this.cupDataMap.set(row.id, new CupData(row).deserialization(stored));
    }
    for (const row of AchieveTaskModel.modelsArray) {
      const stored = achieveDatas.find(({ id }) => id === row.id);
      this.achieveDataMap.set(row.id, new CupAchieveData(row).deserialization(stored));
    }
    this.inactiveCups = cupDatas.filter(({ cupId = '' }) => !this.cupDataMap.has(cupId));
    this.inactiveAchievements = achieveDatas.filter(({ id = '' }) => !this.achieveDataMap.has(id));
    this.achieveCupId = record?.achieveCupId ?? '';
    this.curCupId = record?.curCupId ?? '';
    if (this.curCupId && !this.currentCupData?.hadOpen()) {
      Logger.info(`The cup ${this.curCupId} cannot be played now. The player returns to the main game.`);
      this.curCupId = '';
    }
    return this;
  }

  recoverProduceItemStore(lastLoginTime: number): void {
    for (const cup of this.cupDatas) cup.recoverProduceItemStore(lastLoginTime);
  }

  leave(): void {
    for (const { boardData } of this.cupDatas) boardData.stop();
  }
}
