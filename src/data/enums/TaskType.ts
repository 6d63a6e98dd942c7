/** The types of orders. The numbers are stored in the save. */
export enum TaskType {
  MainTask = 1,
  SublineTask = 2,
  RandomLowlyTask = 3,
  SmartTask = 4,
  MainCardTask = 5,
  MatchCardTask = 6,
  RosePassTask = 7,
  CupLimitTask = 8,
  CupTask = 9,
  CupSmartTask = 10,
  ChefTask = 11,
  ChefSmartTask = 12,
  PetLimitTask = 13,
  WorkshopTask = 14,
  ChefLimitedTask = 15,
  EntrustTask = 16,
}

export const TASK_TYPES: readonly TaskType[] = Object.values(TaskType).filter((value) => typeof value === 'number');
