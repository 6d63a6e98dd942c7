import { RedDotType } from '#common/redDots/RedDotType';
import { GiftModel } from '#config/generated/models';
import { energyPrices } from '#config/packNumber';
import { isWeeklyPassValid } from '#data/saveMoments';
import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { EnergyShop } from './EnergyShop';
import type { PlusPowerView } from './PlusPowerView';

const GIFT_ROW = '180012';
/** Additional energy for each video with a valid weekly pass. */
const PASS_BONUS = 5;

/** Sells energy for the main board, and offers other help if the player has run out of it. */
@registerClass('PlusPowerViewController')
export class PlusPowerViewController extends EnergyShop<PlusPowerView> {
  readonly goods = {
    type: ResourceType.Power,
    diamondGoodsId: '1090113',
    videoGoodsId: '1090114',
    prices: energyPrices.board,
    redDot: RedDotType.FreePower,
    spot: RewardAdSpot.VideoGetPower,
  };

  getGiftBoxModel(): GiftModel | undefined {
    return GiftModel.getModelById(GIFT_ROW);
  }

  override get isFirstFree(): boolean {
    return this.isFirstFreeOffered;
  }

  override get videoAmount(): number {
    return super.videoAmount + (isWeeklyPassValid.ask() ? PASS_BONUS : 0);
  }

  /** Offers a pack. If there is none or the player refuses it, opens the energy window. Other windows may follow. */
  protected async offerEnergy(): Promise<void> {
    if (!(await this.offerPack()) && !(await this.offerPurchase())) {
      await Entry.getController('ReturningViewController')?.tryShowViewOnGame();
    }
    Entry.getController('AdGiftBoxViewController')?.tryShowView();
  }

  /**
   * Offers a pack if the player has run out of energy often enough. Returns true if it was bought or its window is
   * still open.
   */
  private async offerPack(): Promise<boolean> {
    const packs = Entry.getController('GiftPackController');
    const page = Entry.getController('GiftPackViewController');
    if (!packs || !page) return false;
    for (const type of packs.allPowerGiftType) packs.triggerGiftBox(type);
    const pack = packs.offeredFor(...packs.allPowerGiftType);
    if (!pack) return false;
    const bought = await new Promise<boolean>((resolve) => page.showGiftPack(pack.id, resolve));
    return bought || page.isViewVisible;
  }
}
