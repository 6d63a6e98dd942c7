/*
 * Shows the gift of a commission with the character who gives it, and grants it on a tap. onOpen
 * draws the pictures of the rewards, and showGiver releases the button once the character and the
 * pop-up are ready. The grant itself lies in the controller, which marks the gift as given, so its
 * own call to take after the window has closed adds nothing to a tap here.
 */
import { amountText } from '#common/rewards/amountText';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { EntrustData } from '#data/parts/EntrustData';
import type { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { setLabelText } from '#framework/views/setLabelText';
import { i18nRichText } from '#framework/widgets/i18nRichText';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { EntrustGiftViewController } from './EntrustGiftViewController';
import { picturesIn } from './pictures';
import { popUp, showCharacter } from './showCharacter';

const PICTURE_SIZE = 120;

@registerClass('EntrustGiftView')
export class EntrustGiftView extends BaseView<'remote/-entrust/gift/entrust_gift_view'> {
  private entrust: EntrustData | undefined;
  private pictures: readonly Sprite[] = [];

  override onInit(): void {
    this.addClickEventListenerByName('big_btn', () => this.take());
  }

  override onOpen(entrust: EntrustData): void {
    const row = entrust.configModel;
    const rewards = this.giftController.giftOf(entrust);
    this.entrust = entrust;
    // Picture i belongs to reward i, and take relies on this order to start an animation from the
    // right place.
    this.pictures = picturesIn(this.getNodeWithName('item_container'), rewards.length, PICTURE_SIZE);
    this.pictures.forEach((sprite, i) => {
      RewardManager.showReward(sprite, rewards[i]);
      setLabelText(sprite.node.find('amount'), amountText(rewards[i]));
    });
    const words = this.getComponentWithName('content_label', i18nRichText);
    if (words) words.string = row?.giftDescribe ?? '';
    void this.showGiver(row?.npc ?? '');
  }

  private get giftController(): EntrustGiftViewController {
    return this.viewController as EntrustGiftViewController;
  }

  private async showGiver(characterName: string): Promise<void> {
    // Off until the end of this method, so a tap cannot take the gift before the giver has
    // appeared.
    this.setNodeActive('big_btn', false);
    this.setNodeActive('npc_spine', false);
    if (characterName) await showCharacter(this.getNodeWithName('npc_spine'), characterName);
    if (!this.isValid()) return;
    this.setNodeActive('npc_spine', characterName !== '');
    await popUp(this.getNodeWithName('bg'));
    this.setNodeActive('big_btn', true);
  }

  private take(): void {
    // Empty if the gift was granted before, and then the window closes without an animation.
    const rewards = this.entrust ? this.giftController.take(this.entrust) : [];
    rewards.forEach((reward, i) => {
      // A reward without a picture is granted all the same, and just its animation is left out.
      const from = this.pictures[i]?.node.worldPosition;
      if (from) FunctionsUtils.playGetRewardAnimation(reward, from);
    });
    this.viewController?.hideView();
  }
}
