import { viewController } from '#framework/decorators';
import { ResourceType } from '#framework/ResourceDefine';
import { DoubleBetTipsViewController } from '#shell/doublebet/DoubleBetTipsViewController';

@viewController('ChefDoubleBetTipsViewController')
export class ChefDoubleBetTipsViewController extends DoubleBetTipsViewController {
  protected override readonly powerType = ResourceType.ChefPower;
}
