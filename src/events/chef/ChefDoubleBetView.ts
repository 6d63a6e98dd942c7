import { registerClass } from '#framework/classes/registry';
import { DoubleBetView } from '#shell/doublebet/DoubleBetView';

@registerClass('ChefDoubleBetView')
export class ChefDoubleBetView extends DoubleBetView {
  override viewPrefabDirectory(): string {
    return 'remote/-activity/-chef/power/prefab';
  }
}
