import { GiftModel } from '#config/generated/models';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { formatTimeToMinAndSec } from '#framework/formatTime';
import { dayNumber, startOfDay as startOfDayNumber } from '#framework/GameDate';
import { PrefUtils } from '#framework/PrefUtils';
import { TickManager } from '#framework/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { SDKManager } from '#platform/SDKManager';
import { startOfDay } from '../packs/quotas';
import type { SeckillView } from './SeckillView';

const SEEN = 'showSeckillPack';
/** 11:41 in the game's calendar, in seconds of the day. */
const STRIKES = (11 * 60 + 41) * 60;
/** Seconds before it in which everybody counts along. */
const COUNT_DOWN = 5;
const TWO_DAYS = 172_800;

/** The flash sale: a pack that is sold on its days from one moment on, for a short time. Whoever holds one calls it. */
@viewController('SeckillViewController')
export class SeckillViewController extends BaseViewController<SeckillView> {
  readonly seckillGiftId = '180019';

  get seckillGiftModel(): GiftModel | undefined {
    return GiftModel.getModelById(this.seckillGiftId);
  }

  /** Without its pack there is no sale. */
  override showView(arg?: unknown, callback?: (controller: this) => void): void {
    if (this.seckillGiftModel) super.showView(arg, callback);
  }

  /** Puts the pack on offer when its moment has come, and counts the last seconds before it. */
  tryTriggerSeckillGift(): void {
    const left = this.getTriggerTime() - TickManager.timestamp;
    const lasts = Math.round(60 * (this.seckillGiftModel?.countdown ?? 0));
    if (left > COUNT_DOWN || Math.abs(left) >= lasts) return;
    const isOffered = Entry.getController('GiftPackController')?.pushGiftModel(
      this.seckillGiftId,
      this.getTriggerTime(),
    );
    if (isOffered && left >= 0) this.showCountDown();
  }

  /** Once on each device. */
  showSeckillPack(): void {
    if (!this.isValidNow || PrefUtils.getBool(SEEN)) return;
    this.showView();
    PrefUtils.setBool(SEEN, true);
  }

  /** From two days before the sale until it ends. */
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

  /** Today's moment. */
  getTriggerTime(): number {
    return startOfDayNumber(dayNumber(TickManager.timestamp)) + STRIKES;
  }

  /** Seconds until the first day; below 0 it has begun. */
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

  /** The pack is not sold any more on its end day, like every other one. */
  private get endTime(): number {
    const day = this.seckillGiftModel?.endday;
    return day ? startOfDay(day) - TickManager.timestamp : Number.POSITIVE_INFINITY;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    SeckillViewController: SeckillViewController;
  }
}
