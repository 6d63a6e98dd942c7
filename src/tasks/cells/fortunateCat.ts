import { LuckyCatModel } from '#config/generated/models';
import { TaskType } from '#data/TaskType';
import type { Node } from '#engine/Node';
import type { EventName } from '#framework/GameEnum';
import { Question } from '#framework/Question';
import type { ChildView } from '#framework/views/ChildView';
import type { RewardItem } from '#schema/pb';
import type { BaseTask } from '../orders/BaseTask';

/** The cat on the cell of an order, for as long as its right runs. Its event brings these three parts. */
export interface CatIcon extends ChildView {
  /** Shows what orders of this level may bring. */
  updateView(starLevel: number): void;
  /** Turns into what it has brought. */
  playShakingAnim(reward: RewardItem): Promise<void>;
  readonly targetItemTrans: Node | undefined;
  hideTips(): void;
}

export interface CatSpine extends ChildView {
  playCatSpine(): void;
}

export interface CatTime extends ChildView {
  updateTime(): void;
}

/** Orders bring a reward more while this is so; its event answers, and tells by `UP_FORTUNATE_CAT` when that changes. */
export const isCatWorking = new Question<[], boolean>(false);

/** What the cat adds to an order of this level that is handed in now; each answer is drawn anew. */
export const drawCatReward = new Question<[starLevel: number], RewardItem | undefined>(undefined);

/** Orders of other boards, and those against the clock, never have the cat. */
const KINDS_WITHOUT_CAT: readonly TaskType[] = [
  TaskType.CupLimitTask,
  TaskType.CupTask,
  TaskType.CupSmartTask,
  TaskType.ChefTask,
  TaskType.ChefSmartTask,
  TaskType.ChefLimitedTask,
  TaskType.WorkshopTask,
];

export const mayHaveCat = ({ taskType }: BaseTask): boolean => !KINDS_WITHOUT_CAT.includes(taskType);

/** The more stars an order pays, the better the cat's reward; 1 for the least. */
export function starLevelOf(order: BaseTask | undefined): number {
  const stars = order?.configModel.rewardMagicnum ?? 0;
  const row = LuckyCatModel.modelsArray.findIndex(
    ({ taskStarNum: [least = 0, most = 0] }) => stars >= least && stars <= most,
  );
  return stars ? Math.max(row, 0) + 1 : 1;
}

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.UP_FORTUNATE_CAT]: undefined;
  }
}
