/** Rewards for what players do around the game, with the bundles that the server pays for them. */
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

/** How the reward of a task of the game's club is asked for. */
export const clubReward = (taskId: string): string => `club:${taskId}`;
