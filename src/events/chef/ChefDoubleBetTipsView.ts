import { registerClass } from '#framework/classes/registry';
import { DoubleBetTipsView } from '#shell/doublebet/DoubleBetTipsView';

@registerClass('ChefDoubleBetTipsView')
export class ChefDoubleBetTipsView extends DoubleBetTipsView {
  override viewPrefabDirectory(): string {
    return 'remote/-activity/-chef/power/prefab';
  }
}
