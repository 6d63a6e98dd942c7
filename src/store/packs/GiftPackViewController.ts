import { GiftModel } from '#config/generated/models';
import { registerClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';
import { trackEvent } from '#framework/trackEvent';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import { SDKManager } from '#platform/SDKManager';
import type { GiftPackView } from './GiftPackView';

/** Offered when diamonds run short. */
const DIAMOND_PACK = '180018';

export interface OfferedPack {
  readonly id: string;
  readonly closeCall?: ((bought: boolean) => void) | undefined;
}

/** Offers one pack in a window of its own. */
@registerClass('GiftPackViewController')
export class GiftPackViewController extends BaseViewController<GiftPackView> {
  /** When each offer of this run was made: those that have come, and the one on its way. */
  private readonly offers = new Map<OfferedPack, number>();

  /** `closeCall` hears once whether the pack was bought; at once when it is too early to offer it again. */
  showGiftPack(id: string, closeCall?: (bought: boolean) => void): void {
    void this.tryOffer(id).then(closeCall);
  }

  showSYLB(): void {
    this.showGiftPack(DIAMOND_PACK);
  }

  /** Opens it in any case. Resolves when it has closed, true when the pack was bought meanwhile. */
  async offer(id: string, time?: number): Promise<boolean> {
    let isBought = false;
    const closeCall = (bought: boolean): void => {
      isBought = bought;
    };
    const offered: OfferedPack = { id, closeCall };
    if (time !== undefined) this.offers.set(offered, time);
    await showAndWait(this, offered);
    return isBought;
  }

  /** Nobody has seen it, so it counts as never made. */
  override viewNeverCame(offered: OfferedPack): void {
    this.offers.delete(offered);
  }

  private async tryOffer(id: string): Promise<boolean> {
    if (!SDKManager.Pay.hasPay) return false;
    trackEvent('GiftOpenBegin', { gift_id: id });
    const row = GiftModel.getModelById(id);
    const now = TickManager.timestamp;
    if (!row || (row.winTime > 0 && now - this.lastOffer(id) < row.winTime)) return false;
    return this.offer(id, now);
  }

  /** Any offer is one for the moment: the one for diamonds waits as well. */
  private lastOffer(pack: string): number {
    const times = [...this.offers].flatMap(([{ id }, time]) => (id === pack || pack === DIAMOND_PACK ? time : []));
    return Math.max(0, ...times);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    GiftPackViewController: GiftPackViewController;
  }
}
