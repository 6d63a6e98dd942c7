import { RedDotType } from '#common/redDots/RedDotType';
import { energyPrices } from '#config/packNumber';
import type { Point } from '#engine/math';
import { viewController } from '#framework/classes/decorators';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { EnergyShop } from '#store/energy/EnergyShop';
import { LimitGiftOpening } from '#store/weekly/LimitGiftViewController';
import type {} from './ChefController';
import type { ChefPowerView } from './ChefPowerView';

/** Sells power for the kitchen. */
@viewController('ChefPowerViewController')
export class ChefPowerViewController extends EnergyShop<ChefPowerView> {
  readonly goods = {
    type: ResourceType.ChefPower,
    diamondGoodsId: '1090115',
    videoGoodsId: '1090116',
    prices: energyPrices.kitchen,
    redDot: RedDotType.ChefFreePower,
    spot: RewardAdSpot.ChefVideoGetPower,
  };

  override buy(from: Point | undefined): boolean {
    const { amount } = this;
    return super.buy(from) && this.countLatePower(amount);
  }

  override grantForVideo(from: Point | undefined): boolean {
    const { videoAmount } = this;
    return super.grantForVideo(from) && this.countLatePower(videoAmount);
  }

  /**
   * Called when the player has got power. After the end of the event, the player gets stars for the power that is left,
   * so the new power is added to it.
   */
  private countLatePower(power: number): true {
    Entry.getController('ChefController')?.countLatePower(power);
    return true;
  }

  protected async offerEnergy(): Promise<void> {
    const gift = Entry.getController('LimitGiftViewController');
    if (!(await this.offerPurchase()) && gift?.canShowBtn()) gift.showViewWithResource(LimitGiftOpening.Automatic);
  }
}
