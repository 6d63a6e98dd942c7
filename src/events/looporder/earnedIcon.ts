import { TaskRewardType } from '#tasks/TaskInterface';

const ICONS: Readonly<Partial<Record<TaskRewardType, string>>> = {
  [TaskRewardType.RewardStar]: 'icon_star',
  [TaskRewardType.WorkshopPassValue]: 'res_icon',
  [TaskRewardType.ChefPassValue]: 'icon_hat',
};

/** Returns the name of the picture for a reward type of a timed order, or '' if it has none. */
export const earnedIcon = (type: TaskRewardType | undefined): string => (type === undefined ? '' : (ICONS[type] ?? ''));
