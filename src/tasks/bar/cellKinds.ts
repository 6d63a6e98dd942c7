import { TaskType } from '#data/enums/TaskType';

const DEFAULT_CELL = 'TaskBottom';

/** Class names of order cells that differ from `DEFAULT_CELL`. The features of these orders register the classes. */
const CELL_BY_KIND: Readonly<Partial<Record<TaskType, string>>> = {
  [TaskType.MainCardTask]: 'MainCardTaskBottom',
  [TaskType.MatchCardTask]: 'MatchCardTaskBottom',
  [TaskType.RosePassTask]: 'RosePassTaskBottom',
  [TaskType.CupLimitTask]: 'CupLimitTaskBottom',
  [TaskType.ChefTask]: 'ChefTaskBottom',
  [TaskType.ChefSmartTask]: 'ChefTaskBottom',
  [TaskType.PetLimitTask]: 'PetLimitTaskBottom',
  [TaskType.WorkshopTask]: 'WorkshopTaskBottom',
  [TaskType.ChefLimitedTask]: 'ChefLimitedOrderTaskBottom',
  [TaskType.EntrustTask]: 'EntrustTaskBottom',
};

export const cellClassOf = (type: TaskType): string => CELL_BY_KIND[type] ?? DEFAULT_CELL;
