import { EnWxSubscribeMessageType as Type } from '#schema/pb';

/** Kinds of reminders with their numbers. The game and the server use the same numbers. */
export const REMINDERS = {
  powerRemind: Type.WX_SUBSCRIBE_MESSAGE_RECOVERY_POWER,
  giftRemind: Type.WX_SUBSCRIBE_MESSAGE_GIFT_GET,
  boxRemind: Type.WX_SUBSCRIBE_MESSAGE_BOX_OPEN,
  activityOpenNotice: Type.WX_SUBSCRIBE_MESSAGE_ACTIVITY_OPEN,
  activityCloseNotice: Type.WX_SUBSCRIBE_MESSAGE_ACTIVITY_END,
  versionNotice: Type.WX_SUBSCRIBE_MESSAGE_GAME_UPDATE,
} as const;

export type ReminderKind = keyof typeof REMINDERS;

export const WECHAT_REMINDERS = Object.keys(REMINDERS) as readonly ReminderKind[];
export const DOUYIN_REMINDERS: readonly ReminderKind[] = ['powerRemind', 'activityOpenNotice', 'versionNotice'];
