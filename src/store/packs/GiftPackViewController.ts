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
  /** When each pack was last offered in this run. */
  private readonly showTime = new Map<string, number>();

  /** `closeCall` hears once whether the pack was bought; at once when it is too early to offer it again. */
  showGiftPack(id: string, closeCall?: (bought: boolean) => void): void {
    void this.tryOffer(id).then(closeCall);
  }

  showSYLB(): void {
    this.showGiftPack(DIAMOND_PACK);
  }

  /** Opens it in any case. Resolves when it has closed, true when the pack was bought meanwhile. */
  async offer(id: string): Promise<boolean> {
    let isBought = false;
    const closeCall = (bought: boolean): void => {
      isBought = bought;
    };
    await showAndWait(this, { id, closeCall } satisfies OfferedPack);
    return isBought;
  }

  /** Nobody has seen the offer, so it may come again. */
  override viewNeverCame({ id }: OfferedPack): void {
    for (const each of [DIAMOND_PACK, id]) this.showTime.delete(each);
  }

  private async tryOffer(id: string): Promise<boolean> {
    if (!SDKManager.Pay.hasPay) return false;
    trackEvent('GiftOpenBegin', { gift_id: id });
    const row = GiftModel.getModelById(id);
    const now = TickManager.timestamp;
    if (!row || (row.winTime > 0 && now - (this.showTime.get(id) ?? 0) < row.winTime)) return false;
    // Any offer is one for the moment: the one for diamonds waits as well.
    for (const each of [DIAMOND_PACK, id]) this.showTime.set(each, now);
    return this.offer(id);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    GiftPackViewController: GiftPackViewController;
  }
}
