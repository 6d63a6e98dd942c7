import { GiftModel } from '#config/generated/models';
import { registerClass } from '#framework/classes/registry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import { SDKManager } from '#platform/SDKManager';
import type { GiftPackView } from './GiftPackView';

/** Id of the pack that is offered if the player has too few diamonds. */
const DIAMOND_PACK_ID = '180018';

export interface OfferedPack {
  readonly id: string;
  readonly closeCall?: ((bought: boolean) => void) | undefined;
}

/** Opens a window that offers one pack. */
@registerClass('GiftPackViewController')
export class GiftPackViewController extends BaseViewController<GiftPackView> {
  /** Unix time of each offer by `showGiftPack`, even if its window is still loading. */
  private readonly offerTimes = new Map<OfferedPack, number>();

  /**
   * Offers a pack, unless it was offered too recently. Calls `closeCall` when the window has closed, or as soon as it
   * is clear that no window opens.
   */
  showGiftPack(id: string, closeCall?: (bought: boolean) => void): void {
    void this.tryOffer(id).then(closeCall);
  }

  showSYLB(): void {
    this.showGiftPack(DIAMOND_PACK_ID);
  }

  /**
   * Opens the window, even if the pack was offered a short time ago. Resolves when the window has closed, with true if
   * a paid purchase was delivered while it was open.
   */
  async offer(id: string, time?: number): Promise<boolean> {
    let isBought = false;
    const closeCall = (bought: boolean): void => {
      isBought = bought;
    };
    const offered: OfferedPack = { id, closeCall };
    if (time !== undefined) this.offerTimes.set(offered, time);
    await showAndWait(this, offered);
    return isBought;
  }

  /** Forgets the offer, because the player has not seen the window. */
  override viewDidNotAppear(offered: OfferedPack): void {
    this.offerTimes.delete(offered);
  }

  private async tryOffer(id: string): Promise<boolean> {
    if (!SDKManager.Pay.hasPay) return false;
    trackEvent('GiftOpenBegin', { gift_id: id });
    const row = GiftModel.getModelById(id);
    const now = TickManager.timestamp;
    if (!row || (row.winTime > 0 && now - this.lastOfferTime(id) < row.winTime)) return false;
    return this.offer(id, now);
  }

  /** Unix time of the last offer of this pack. For the diamond pack, offers of all packs count. */
  private lastOfferTime(packId: string): number {
    const times = [...this.offerTimes].flatMap(([{ id }, time]) =>
      id === packId || packId === DIAMOND_PACK_ID ? time : [],
    );
    return Math.max(0, ...times);
  }
}
