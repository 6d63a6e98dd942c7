import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { EnergyView } from '#store/energy/EnergyView';
import type {} from './ChefController';
import type {} from './ChefDoubleBetViewController';
import type { ChefPowerViewController } from './ChefPowerViewController';

@registerClass('ChefPowerView')
export class ChefPowerView extends EnergyView {
  override viewPrefabDirectory(): string {
    return 'remote/-activity/-chef/power/prefab';
  }

  protected get shop(): ChefPowerViewController {
    return this.viewController as ChefPowerViewController;
  }

  protected get doubleBet(): BaseViewController | undefined {
    return Entry.getController('ChefDoubleBetViewController');
  }

  /** Closes the window when the event can no longer be played. */
  protected override everySecond(): void {
    if (Entry.getController('ChefController')?.isPlayable) super.everySecond();
    else this.shop.hideView();
  }
}
