import { Entry } from '#framework/Entry';
import { services } from '#net/ports';
import { ServerConfigManager } from '#net/ServerConfigManager';
import type { GameVersionConfig, PayTagRecord } from '#net/SingleRoomState';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PlatformManager } from '#platform/PlatformManager';

/** Turns features on or off, as the data of the login says. */
export function applyServerSwitches(config: GameVersionConfig | undefined): void {
  if (services.purchases) {
    services.purchases.serverPayFlag = config?.enableIap === true;
    services.purchases.hasFirstFree = config?.enableFirstBuyPowerFree === true;
  }
  const rooms = Entry.getController('RoomViewController');
  if (rooms) rooms.roomPuzzleEnable = config?.enableRoomPuzzle === true;
  const { platform } = PlatformManager.instance;
  if (platform?.os() === 'iOS' && platform.enableReview()) platform.hasLogout = ServerConfigManager.isInReview;
}

/** Stores the player's pay tag and the amount that the player has paid until now. */
export function applyPayTag(record: PayTagRecord | undefined): void {
  const payTags = Entry.getStatic('PlayerPayTagManager');
  if (!record || !payTags) return;
  payTags.userPayTag = String(record.tag ?? '');
  payTags.initUserRechargeAmount(record.rechargeAmount ?? 0);
  if (PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.MiniWechat) payTags.markVipUserTag();
}
