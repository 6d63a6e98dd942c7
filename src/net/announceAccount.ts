/*
 * Sends the channel data of a logged-in account to the analytics first, then the uid to the start
 * screen and, with the collected identity, to `SDKManager`. Unreadable channel data counts as
 * empty, so the uid is still announced.
 */
import { Logger } from '#framework/host/Logger';
import type { AnalyticsIdentity } from '#platform/analytics/AnalyticsSDKAgent';
import { SDKManager } from '#platform/SDKManager';
import { services } from './ports';
import type { AccountRecord } from './SingleRoomState';

/** Tells the start screen, the analytics and the store's SDK which account has logged in. */
export function announceAccount({ uid, openId, unionId, channelData }: AccountRecord): void {
  let identity: AnalyticsIdentity = { openId, unionId };
  for (const [name, value] of Object.entries(parseChannelData(channelData))) {
    SDKManager.Analytics.userSetOnce(`first_${name}`, value);
    // The last name wins: `{"a":1,"b":2}` sets `first_a` and `first_b`, but `channel` becomes `b`.
    identity = { ...identity, channel: name };
  }
  services.startScene?.setUID(uid);
  SDKManager.setUserId(uid, identity);
}

function parseChannelData(text: string | undefined): Record<string, string | number> {
  if (!text) return {};
  try {
    const data: unknown = JSON.parse(text);
    // `null` needs its own check because its `typeof` is also `object`.
    return typeof data === 'object' && data !== null ? (data as Record<string, string | number>) : {};
  } catch (error) {
    Logger.warn('The channel data of the account cannot be read.', error);
    return {};
  }
}
