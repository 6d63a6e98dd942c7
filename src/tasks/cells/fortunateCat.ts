import { LuckyCatModel } from '#config/generated/models';
import { TaskType } from '#data/enums/TaskType';
import type { Node } from '#engine/Node';
import { Question } from '#framework/hooks/Question';
import type { ChildView } from '#framework/views/ChildView';
import type { RewardItem } from '#schema/pb';
import type { BaseTask } from '../orders/BaseTask';

/**
 * The cat itself: one of the three parts of the fortunate cat on an order cell. The event of the cat registers a class
 * for each part.
 */
export interface CatIcon extends ChildView {
  /** Shows the cat for this reward level. */
  updateView(starLevel: number): void;
  /** Animates how the cat changes into its reward. */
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

/** True while the fortunate cat adds a reward to orders. When this changes, its event dispatches `UP_FORTUNATE_CAT`. */
export const isCatWorking = new Question<[], boolean>(false);

/**
 * Chooses a reward of the fortunate cat for this level. Each call can choose a different one. Returns undefined if the
 * cat gives no reward now.
 */
export const drawCatReward = new Question<[starLevel: number], RewardItem | undefined>(undefined);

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

/** Level of the fortunate cat's reward, from 1. It depends on the stars that the order gives. */
export function starLevelOf(order: BaseTask | undefined): number {
  const stars = order?.configModel.rewardMagicnum ?? 0;
  const row = LuckyCatModel.modelsArray.findIndex(
    ({ taskStarNum: [least = 0, most = 0] }) => stars >= least && stars <= most,
  );
  return stars ? Math.max(row, 0) + 1 : 1;
}
