import { RedDotType } from '#common/redDots/RedDotType';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { ResourceType } from '#framework/ResourceDefine';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { EnergyShop, rowsFrom } from '#store/energy/EnergyShop';
import { LimitGiftOpening } from '#store/weekly/LimitGiftViewController';
import type { ChefPowerView } from './ChefPowerView';

/** Sells power for the kitchen. */
@viewController('ChefPowerViewController')
export class ChefPowerViewController extends EnergyShop<ChefPowerView> {
  readonly sold = {
    type: ResourceType.ChefPower,
    forDiamonds: '1090115',
    forVideo: '1090116',
    prices: rowsFrom(30293, 7),
    redDot: RedDotType.ChefFreePower,
    spot: RewardAdSpot.ChefVideoGetPower,
  };

  protected async offerEnergy(): Promise<void> {
    const gift = Entry.getController('LimitGiftViewController');
    if (!(await this.offerPurchase()) && gift?.canShowBtn()) gift.showViewWithResource(LimitGiftOpening.Itself);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    ChefPowerViewController: ChefPowerViewController;
  }
}
