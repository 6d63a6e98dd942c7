import { itemsMerged } from '#board/boardMoments';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { resourceSpent } from '#data/saveMoments';
import type { Point } from '#engine/math';
import { BaseController } from '#framework/classes/BaseController';
import { controller } from '#framework/classes/decorators';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { orderRewarded } from '#tasks/orderMoments';
import { type CupAchieveData, CupAchieveTaskType } from './CupAchieveData';
import type { UserCupDataModel } from './UserCupDataModel';

/** The achievements whose progress has changed. Sent with `EventName.CUP_ACHIEVE_TASK_VALUE_UPDATE`. */
export interface AchieveProgress {
  readonly datas: readonly CupAchieveData[];
  /** The amount that was added to each of these achievements. */
  readonly count: number;
}

/** Counts what the player does in the event's cup, and grants the rewards of its achievements. */
@controller('CupAchieveTaskController')
export class CupAchieveTaskController extends BaseController {
  get userCupData(): UserCupDataModel | undefined {
    return PlayerManager.instance?.userData.cupData;
  }

  get achieveDatas(): readonly CupAchieveData[] {
    return this.userCupData?.achieveDatas ?? [];
  }

  getAchieveDataById(id: string): CupAchieveData | undefined {
    return this.userCupData?.achieveDataMap.get(id);
  }

  getAchieveDatasByType(type: CupAchieveTaskType): readonly CupAchieveData[] {
    return this.achieveDatas.filter((each) => each.type === type);
  }

  /** Returns the achievements in the order of the list: those that can be claimed come first. */
  getSortAchieveDatas(): readonly CupAchieveData[] {
    return this.achieveDatas.toSorted((a, b) => a.getSortWeight() - b.getSortWeight());
  }

  /**
   * Adds `amount` to all unfinished achievements of this type. Does nothing if the player is not in the event's cup.
   */
  tryAddValue(type: CupAchieveTaskType, amount: number): void {
    const cups = Entry.getController('CupController');
    if (amount <= 0 || !cups?.inLimitCupActivity || !cups.isInLimitCupScene()) return;
    const datas = this.getAchieveDatasByType(type).filter((each) => !each.isCompleted());
    if (!datas.length) return;
    for (const each of datas) each.addValue(amount);
    const progress: AchieveProgress = { datas, count: amount };
    Entry.getManager(EventManager)?.dispatchEvent(EventName.CUP_ACHIEVE_TASK_VALUE_UPDATE, progress);
  }

  /** Grants the reward. Returns false if the achievement is not complete, or if its reward was already claimed. */
  claim(achievement: CupAchieveData, from?: Point): boolean {
    const resources = PlayerManager.instance?.userResData;
    if (!resources || !achievement.canReward()) return false;
    achievement.setReward();
    const source = { getType: GetType.CupAchieve, price: -1, ...(from && { startWorldPoint: from }) };
    resources.addResource(ResourceType.CupStar, achievement.bonus, source);
    PlayerManager.sync();
    return true;
  }
}

resourceSpent.attach('CupAchieveTaskController', (type, amount) => {
  if (type === ResourceType.Power) count(CupAchieveTaskType.CONSUME_POWER, amount);
});
itemsMerged.attach('CupAchieveTaskController', () => count(CupAchieveTaskType.MERGE_COUNT, 1));
orderRewarded.attach('CupAchieveTaskController', () => count(CupAchieveTaskType.COMPLETE_TASK, 1));

const count = (type: CupAchieveTaskType, amount: number): void =>
  Entry.getController('CupAchieveTaskController')?.tryAddValue(type, amount);

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.CUP_ACHIEVE_TASK_VALUE_UPDATE]: AchieveProgress;
  }
}
