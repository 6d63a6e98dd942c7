import { viewController } from '#framework/classes/decorators';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { DoubleBetTipsViewController } from '#shell/doublebet/DoubleBetTipsViewController';

@viewController('ChefDoubleBetTipsViewController')
export class ChefDoubleBetTipsViewController extends DoubleBetTipsViewController {
  protected override readonly powerType = ResourceType.ChefPower;
}
