import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import type {} from '#shell/status/StatusBarViewController';
import type {} from './ChefController';

const rules = () => Entry.getController('ChefController');

@registerClass('ChefOverView')
export class ChefOverView extends BaseView<'remote/-activity/-chef/over/prefab/chef_over_view'> {
  override onInit(): void {
    this.addClickEventListenerByName('get_reward', () => this.take());
  }

  override onOpen(): void {
    this.setText('power_Label', `×${rules()?.unexchangedPower ?? 0}`);
    this.setText('num_Label', `×${rules()?.unclaimedStars ?? 0}`);
  }

  private take(): void {
    const from = this.getNodeWithName('star_icon')?.worldPosition;
    const [stars] = rules()?.claimStars() ?? [];
    if (stars && from) {
      Entry.getController('StatusBarViewController')?.showResAnimation({
        resourceType: ResourceType.Star,
        addValue: stars.amount,
        isNotShowAnimation: false,
        animationPoint: from,
      });
    }
    this.viewController?.hideView();
  }
}
