import { GiftModel } from '#config/generated/models';
import { viewController } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { formatTimeToMinAndSec } from '#framework/time/formatTime';
import { dayNumber, startOfDay as startOfDayNumber } from '#framework/time/GameDate';
import { TickManager } from '#framework/time/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { SDKManager } from '#platform/SDKManager';
import { startOfDay } from '../packs/quotas';
import type { SeckillView } from './SeckillView';

const SEEN_KEY = 'showSeckillPack';
/** Start of the flash sale at 11:41 in the game's time zone, in seconds since midnight. */
const START_SECONDS = (11 * 60 + 41) * 60;
/** Seconds before the start at which the countdown opens. */
const COUNTDOWN_SECONDS = 5;
const TWO_DAYS = 172_800;

/**
 * The flash sale: a pack that is sold on certain days, for a short time from 11:41 on.
 * The game does not start it at the moment. An event that sells such a pack must call `tryTriggerSeckillGift` and
 * `showSeckillPack`.
 */
@viewController('SeckillViewController')
export class SeckillViewController extends BaseViewController<SeckillView> {
  readonly seckillGiftId = '180019';

  get seckillGiftModel(): GiftModel | undefined {
    return GiftModel.getModelById(this.seckillGiftId);
  }

  /** Does nothing if the pack is missing in the table. */
  override showView(arg?: unknown, callback?: (controller: this) => void): void {
    if (this.seckillGiftModel) super.showView(arg, callback);
  }

  /**
   * Offers the pack during the sale, and in the last seconds before it. Opens the countdown if the sale has not started
   * yet.
   */
  tryTriggerSeckillGift(): void {
    const left = this.getTriggerTime() - TickManager.timestamp;
    const lasts = Math.round(60 * (this.seckillGiftModel?.countdown ?? 0));
    if (left > COUNTDOWN_SECONDS || Math.abs(left) >= lasts) return;
    const isOffered = Entry.getController('GiftPackController')?.pushGiftModel(
      this.seckillGiftId,
      this.getTriggerTime(),
    );
    if (isOffered && left >= 0) this.showCountDown();
  }

  /** Opens the window automatically, once on each device. */
  showSeckillPack(): void {
    if (!this.isValidNow || PrefUtils.getBool(SEEN_KEY)) return;
    this.showView();
    PrefUtils.setBool(SEEN_KEY, true);
  }

  /**
   * True from two days before the first day of the sale until the sale ends. Always false if the player can't buy
   * anything on this device.
   */
  isShowSeckillBtn(): boolean {
    if (!this.seckillGiftModel || this.getStartTime() > TWO_DAYS || this.endTime <= 0) return false;
    return SDKManager.Pay.hasPay;
  }

  isBeginBuy(): boolean {
    return this.getStartTime() <= 0;
  }

  get isValidNow(): boolean {
    return Entry.getController('GiftPackController')?.getGitfIsValidById(this.seckillGiftId) ?? false;
  }

  /** Unix time in seconds at which today's sale starts. */
  getTriggerTime(): number {
    return startOfDayNumber(dayNumber(TickManager.timestamp)) + START_SECONDS;
  }

  /** Seconds until the first day of the sale begins. Negative after this moment. 0 if the pack has no first day. */
  getStartTime(): number {
    const day = this.seckillGiftModel?.starday;
    return day ? startOfDay(day) - TickManager.timestamp : 0;
  }

  getStartTimeToString(): string {
    return this.sceondToString(this.getStartTime());
  }

  getEndTimeToString(): string {
    return this.sceondToString(this.endTime);
  }

  sceondToString(seconds: number): string {
    if (seconds <= 0 || seconds === Number.POSITIVE_INFINITY) return 'No';
    const hours = String(Math.floor(seconds / 3600)).padStart(2, '0');
    return `${hours}:${formatTimeToMinAndSec(seconds % 3600)}`;
  }

  showCountDown(): void {
    Entry.getController('CountDownViewController')?.showView();
  }

  /**
   * Seconds until the sale ends. It ends at the start of the day in the column `endday`. Infinite if this column is
   * empty.
   */
  private get endTime(): number {
    const day = this.seckillGiftModel?.endday;
    return day ? startOfDay(day) - TickManager.timestamp : Number.POSITIVE_INFINITY;
  }
}
