import { registerEntrance } from '#activity/entrances/Entrance';
import type { GiftModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/PrefUtils';
import { TimerManager } from '#framework/TimerManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { GuideManager } from '#guide/GuideManager';
import type { EventPackController } from './EventPackController';
import type { EventPackView } from './EventPackView';

const USUAL_OFFERS = 3;
const FROM_ENTRANCE = 1;

export interface PackOpening {
  /** What opened the window, for the reports. */
  readonly triggerType: number;
}

/** Sells a live event's packs in a window, with an entrance and a few offers a day. */
export abstract class EventPackViewController extends BaseViewController<EventPackView> {
  /** The last of the table first. */
  giftPacks: readonly GiftModel[] = [];
  /** Masks that may lie on the screen when the offer comes: those of the event itself. */
  protected readonly ownMasks: number = 0;
  private delay = 0;

  abstract get rules(): EventPackController | undefined;

  get showCount(): number {
    return PrefUtils.getInt(this.rules?.packs.offersLeft ?? '', USUAL_OFFERS);
  }

  set showCount(count: number) {
    if (this.rules) PrefUtils.setInt(this.rules.packs.offersLeft, count);
  }

  get countTime(): number {
    return this.rules ? packNumber(...this.rules.packs.delay) : 0;
  }

  override onGameStart(): void {
    const { rules } = this;
    if (!rules) return;
    this.giftPacks = rules.rows().toReversed();
    registerEntrance(rules.packs.entrance, {
      canShow: () => this.isShowActivityBtn(),
      onClick: () => {
        this.showView({ triggerType: FROM_ENTRANCE });
        return true;
      },
      countDown: () => rules.activity?.intervalToClose() ?? 0,
    });
  }

  override showView(opening: PackOpening): void {
    super.showView(opening);
  }

  /** The event's first pack. */
  getNormalGiftpack(): GiftModel | undefined {
    return this.giftPacks.at(-1);
  }

  isShowActivityBtn(): boolean {
    return this.giftPacks.length > 0 && (this.rules?.isShowActivityButton() ?? false);
  }

  /** Whoever stays with the event for a while is offered its packs, a few times a day. */
  onStartCountTime(): void {
    this.onStopCountTime();
    if (!this.isShowActivityBtn() || this.showCount <= 0) return;
    this.delay = Entry.getManager(TimerManager)?.delayCall(this.countTime, () => this.offer()) ?? 0;
  }

  onStopCountTime(): void {
    Entry.getManager(TimerManager)?.cancel(this.delay);
    this.delay = 0;
  }

  /** The moment suits: no other window, no guide. */
  protected mayOffer(): boolean {
    const masks = this.viewManager?.showingMaskCount ?? 0;
    return masks <= this.ownMasks && !Entry.getManager(GuideManager)?.isExecuting();
  }

  private offer(): void {
    this.delay = 0;
    if (!this.isShowActivityBtn() || !this.mayOffer()) return;
    this.showCount--;
    this.showView({ triggerType: this.rules?.packs.offerType ?? 0 });
  }
}
