import type { BoardType } from '#framework/constants/BoardType';

/** Kinds of order rewards. Some are unused. */
export enum TaskRewardType {
  /** An item. */
  RewardGood = 0,
  RewardStar = 1,
  RewardExp = 2,
  RewardLike = 3,
  ActivityItem = 4,
  ActivityGood = 5,
  NationalItem = 6,
  /** An item that gives points for the rose pass. */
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

/** Names of `EventManager` events about orders. */
export const TaskEvent = {
  RefreshSingleComplete: 'com.task.eventname.refreshSingleComplete',
  RemoveSingleItem: 'com.task.eventname.removeSingleItem',
  /**
   * Dispatched with the board type when the orders may have changed. The board then marks the items that the orders
   * need.
   */
  AddTaskItem: 'com.task.eventname.addTaskItem',
  /** Dispatched with a `TaskViewUpdate` when the order bar must update its cells. */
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

/** Animations of an order cell. */
export enum TaskAnimType {
  MOVE = 0,
  HIDE = 1,
  SHOW = 2,
}

/** Names of the customer's animations in the skeleton. */
export const TaskNPCAnim = {
  show: 'NormalIdle1',
  stay: 'NormalIdle1',
  blink: 'NormalIdle1',
  grimace: 'NormalIdle2',
  complete: 'NormalIdle3',
} as const;

/** Distance between the centers of two rewards of an order cell. Rewards are below each other. */
export const SingleRewardHeight = 27;

/**
 * Maximum number of accepted orders at the same time, for each kind except the main orders. Their maximum is the
 * setting `maxMainOrders`.
 */
export const MAX_ORDERS = { side: 1, small: 3, smart: 2 } as const;

/** Id of the order that gives the bag, which is a producer. */
export const BagTaskId = '49999';
export const BagItemId = '10241';

/** Id of the item line of the cats. Not used: the tables contain no such line. */
export const CatLineId = '20008';

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [TaskEvent.UpdateTaskView]: TaskViewUpdate;
    [TaskEvent.UpdateTaskSaleTag]: undefined;
    [TaskEvent.RosePassAdRefresh]: undefined;
    [TaskEvent.MainCardTaskAdRefresh]: undefined;
    [TaskEvent.CheckMatchCardTaskKeep]: undefined;
  }
}
