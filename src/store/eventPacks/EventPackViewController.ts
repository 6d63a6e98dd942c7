import { registerEntrance } from '#activity/entrances/Entrance';
import { isScreenClear } from '#activity/playerLocation';
import { isPlayerIdle } from '#board/registry/automaticWindows';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import type { GiftModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { TimerManager } from '#framework/time/TimerManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { GuideManager } from '#guide/GuideManager';
import type { EventPackController } from './EventPackController';
import type { EventPackView } from './EventPackView';

const DEFAULT_OPENINGS_PER_DAY = 3;
const ENTRANCE_TRIGGER = 1;
/** Number of masks while only the event's page is open. A mask is the dark area behind a window. */
const PAGE_MASK_COUNT = 1;
/** Seconds until the next attempt to open the window if the player was busy. */
const RETRY_SECONDS = 5;

export interface PackOpening {
  /** What opened the window. Used in reports. */
  readonly triggerType: number;
}

/** Sells the packs of a live event in a window. The window can also open automatically. */
export abstract class EventPackViewController extends BaseViewController<EventPackView> {
  private delay = 0;
  private seenAt = 0;

  abstract get rules(): EventPackController | undefined;

  /** Number of times that the window may still open automatically. */
  get showCount(): number {
    return PrefUtils.getInt(this.rules?.packs.offer.left ?? '', DEFAULT_OPENINGS_PER_DAY);
  }

  set showCount(count: number) {
    if (this.rules) PrefUtils.setInt(this.rules.packs.offer.left, count);
  }

  get countTime(): number {
    return this.rules ? packNumber(this.rules.packs.offer.after) : 0;
  }

  /** Seconds since the player last saw the packs or logged in, whichever was later. */
  get secondsSinceSeen(): number {
    return TickManager.timestamp - Math.max(this.seenAt, TickManager.loginTimestamp);
  }

  /** Packs, sorted like the cells of the window. */
  get giftPacks(): readonly GiftModel[] {
    return this.rules?.shownRows() ?? [];
  }

  override onGameStart(): void {
    this.addEntrance();
    if (this.rules?.packs.offer.when === 'withPage') return;
    this.onStartCountTime();
    Entry.getManager(EventManager)?.addListener(
      EventName.ACTIVITY_OPEN_STATUS_CHANGE,
      (change) => change?.type === this.rules?.activityType && this.onStartCountTime(),
      this,
    );
  }

  override showView(opening?: PackOpening): void {
    super.showView(opening);
  }

  /** The event's first pack in the table. */
  getNormalGiftpack(): GiftModel | undefined {
    return this.rules?.rows()[0];
  }

  isShowActivityBtn(): boolean {
    return this.giftPacks.length > 0 && (this.rules?.isShowActivityButton() ?? false);
  }

  /** Starts the timer for the next automatic opening, if the window may still open automatically. */
  onStartCountTime(): void {
    this.onStopCountTime();
    if (this.isShowActivityBtn() && this.showCount > 0) this.offerAfter(this.countTime);
  }

  onStopCountTime(): void {
    Entry.getManager(TimerManager)?.cancel(this.delay);
    this.delay = 0;
  }

  override viewDidAppear(): void {
    this.recodeViewOpen();
    this.seenAt = TickManager.timestamp;
    const { redDot } = this.rules?.packs ?? {};
    if (redDot !== undefined) refreshRedDots(redDot);
  }

  override viewDidDisappear(): void {
    if (this.rules?.packs.offer.when === 'alsoAfterClosing') this.onStartCountTime();
  }

  /** True if nothing on the screen prevents the automatic opening. */
  private get mayOffer(): boolean {
    const { when } = this.rules?.packs.offer ?? {};
    const isAlone = (this.viewManager?.showingMaskCount ?? 0) <= PAGE_MASK_COUNT && !this.viewManager?.isLoadingView;
    const isFree = when === 'withPage' ? isAlone : isScreenClear();
    return isFree && !Entry.getManager(GuideManager)?.isExecuting();
  }

  private offerAfter(seconds: number): void {
    this.delay = Entry.getManager(TimerManager)?.delayCall(seconds, () => this.offer()) ?? 0;
  }

  private offer(): void {
    this.delay = 0;
    const { type = 0, mayOffer } = this.rules?.packs.offer ?? {};
    // If the event refuses the offer with `mayOffer`, the offer is skipped and not delayed.
    if (!this.isShowActivityBtn() || mayOffer?.() === false) return;
    if (!isPlayerIdle()) {
      this.offerAfter(RETRY_SECONDS);
      return;
    }
    if (!this.mayOffer) return;
    this.showCount--;
    this.showView({ triggerType: type });
  }

  private addEntrance(): void {
    const { entrance, redDot } = this.rules?.packs ?? {};
    if (redDot !== undefined) RedDotManager.setCondition(redDot, () => this.isTodayFirstOpen());
    if (entrance === undefined) return;
    registerEntrance(entrance, {
      canShow: () => this.isShowActivityBtn(),
      onClick: () => {
        this.showView({ triggerType: ENTRANCE_TRIGGER });
        return true;
      },
      countDown: () => this.rules?.activity?.intervalToClose() ?? 0,
      ...(redDot !== undefined && { redDot }),
    });
  }
}
