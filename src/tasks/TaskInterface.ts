import type { BoardType } from '#framework/BoardType';

/** What an order pays. */
export enum TaskRewardType {
  /** One merge item. */
  RewardGood = 0,
  RewardStar = 1,
  RewardExp = 2,
  RewardLike = 3,
  ActivityItem = 4,
  ActivityGood = 5,
  NationalItem = 6,
  /** Stones of the main pass. */
  RosePassItem = 9,
  Cup = 10,
  Theme = 11,
  CupPassValue = 12,
  ChefPassValue = 13,
  PetPassValue = 14,
  PetScoreReduce = 15,
  MidAtumPassValue = 16,
  HalloweenHammer = 17,
  WorkshopPassValue = 18,
  ChristmasValue = 19,
  GoldenPigValue = 20,
  LoverValue = 21,
  RewardDiamond = 22,
  RewardCard = 23,
}

/** Events around the orders, sent through the `EventManager`. */
export const TaskEvent = {
  RefreshSingleComplete: 'com.task.eventname.refreshSingleComplete',
  RemoveSingleItem: 'com.task.eventname.removeSingleItem',
  /** (board type) The bar has added or replaced orders. */
  AddTaskItem: 'com.task.eventname.addTaskItem',
  /** ({ hasNewCompleteTask, boardType }) */
  UpdateTaskView: 'com.task.eventname.updateTaskItem',
  UpdateTaskSaleTag: 'com.task.eventname.updateTaskSaleTag',
  RosePassAdRefresh: 'com.task.eventname.rosePassAdRefresh',
  MainCardTaskAdRefresh: 'com.task.eventname.mainCardRaskAdRefresh',
  CheckMatchCardTaskKeep: 'com.task.eventname.checkMatchCardTaskKeep',
} as const;

export interface TaskViewUpdate {
  readonly hasNewCompleteTask: boolean;
  readonly boardType: BoardType | undefined;
}

/** How an order cell moves: to another place, away, in. */
export enum TaskAnimType {
  MOVE = 0,
  HIDE = 1,
  SHOW = 2,
}

/** The animations of whoever gives an order. */
export const TaskNPCAnim = {
  show: 'NormalIdle1',
  stay: 'NormalIdle1',
  blink: 'NormalIdle1',
  grimace: 'NormalIdle2',
  complete: 'NormalIdle3',
} as const;

/** From one reward of a cell to the next one above. */
export const SingleRewardHeight = 27;

/** The order that pays the bag, and the bag itself. */
export const BagTaskId = '49999';
export const BagItemId = '10241';

/** Accepting a commission ends the side orders that ask for items of this line. */
export const CatLineId = '20008';

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [TaskEvent.UpdateTaskView]: TaskViewUpdate;
    [TaskEvent.UpdateTaskSaleTag]: undefined;
    [TaskEvent.RosePassAdRefresh]: undefined;
    [TaskEvent.MainCardTaskAdRefresh]: undefined;
    [TaskEvent.CheckMatchCardTaskKeep]: undefined;
  }
}
