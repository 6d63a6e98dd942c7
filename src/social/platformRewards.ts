/**
 * Rewards for using features of a platform, such as reminders. The values are ids of reward bundles. The server grants
 * these rewards.
 */
export const PLATFORM_REWARDS = {
  wechatReminders: '230210',
  douyinReminders: '230215',
  douyinSidebar: '230213',
  coupons: '230903',
  qqDesktop: '230212',
  qqSign: '230213',
  qqShare: '230214',
  qqMessages: '230215',
} as const;

export type PlatformReward = keyof typeof PLATFORM_REWARDS;

/** Returns the id with which the reward of a game club task is claimed. */
export const clubReward = (taskId: string): string => `club:${taskId}`;
