import { isBuilding, isMasked } from '#activity/playerLocation';
import { PlayerManager } from '#data/PlayerManager';
import { viewController } from '#framework/classes/decorators';
import { TickManager } from '#framework/time/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { SDKManager } from '#platform/SDKManager';
import type { VipServiceView } from './VipServiceView';

/** Minimum number of days between two automatic openings. */
const PAUSE_DAYS = 3;
/** Seconds after the start of the game before the window may open automatically. */
const MIN_ONLINE_SECONDS = 600;

const record = () => PlayerManager.instance?.userData.playerData.vipUserData;

/** Shows players who have paid much money how to contact customer support. */
@viewController('VipServiceViewController')
export class VipServiceViewController extends BaseViewController<VipServiceView> {
  private loginTime = 0;
  private isShowed = false;

  override onGameStart(): void {
    this.loginTime = TickManager.timestamp;
  }

  get neverShow(): boolean {
    return record()?.neverShow ?? false;
  }

  set neverShow(never: boolean) {
    const mark = record();
    if (mark) mark.neverShow = never;
  }

  canAutoPopup(): boolean {
    const now = TickManager.timestamp;
    if (!SDKManager.Pay.hasPay || this.neverShow || !record()?.isVip || isBuilding()) return false;
    if (TickManager.dateBetweenInDays(now, record()?.autoPopupTimestamp ?? 0) < PAUSE_DAYS) return false;
    return !this.isShowed && now - this.loginTime >= MIN_ONLINE_SECONDS && !isMasked();
  }

  override viewDidAppear(): void {
    this.isShowed = true;
    const mark = record();
    if (mark) mark.autoPopupTimestamp = TickManager.timestamp;
  }
}
