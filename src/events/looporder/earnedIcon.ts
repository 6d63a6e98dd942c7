import { TaskRewardType } from '#tasks/TaskInterface';

const ICONS: Readonly<Partial<Record<TaskRewardType, string>>> = {
  [TaskRewardType.RewardStar]: 'icon_star',
  [TaskRewardType.WorkshopPassValue]: 'res_icon',
  [TaskRewardType.ChefPassValue]: 'icon_hat',
};

/** What timed orders pay, as the windows of their runs show it. */
export const earnedIcon = (type: TaskRewardType | undefined): string => (type === undefined ? '' : (ICONS[type] ?? ''));
