import { Button } from '#engine/components/Button';
import { Sprite } from '#engine/components/Sprite';
import { BaseView } from '#framework/views/BaseView';
import { showContents } from '#shell/rewards/showContents';
import { enableButton } from '../enableButton';
import type { BaseQqViewController } from './BaseQqViewController';

/**
 * Window that offers a reward for an action on QQ, such as sharing the game. The button is disabled if the player has
 * already done the action.
 */
export abstract class BaseQqView extends BaseView<'remote/-qqPopUp/qqCollection/qq_collection_view'> {
  override onInit(): void {
    showContents(this, this.offer.rewards);
    this.addClickEventListenerByName('btn_01', () => void this.offer.act());
  }

  override onOpen(): void {
    const { isDone } = this.offer;
    enableButton(this.getComponentWithName('btn_01', Button), 'green', !isDone);
    const picture = this.getComponentWithName('btn_desk', Sprite);
    if (picture) picture.grey = isDone;
  }

  private get offer(): BaseQqViewController {
    return this.viewController as BaseQqViewController;
  }
}
