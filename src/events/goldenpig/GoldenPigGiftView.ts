/*
 * Fills the window from its controller, which picks the pack and filters its rewards, and passes a
 * click on the button back to the controller's `buy`.
 */
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { EnRewardType } from '#schema/pb';
import { showContents } from '#shell/rewards/showContents';
import type { GoldenPigGiftViewController } from './GoldenPigGiftViewController';

/** Window that sells a pack in the golden pig event. */
@registerClass('GoldenPigGiftView')
export class GoldenPigGiftView extends BaseView<'remote/-activity/-goldenpig/gift/golden_pig_gift_view'> {
  override onInit(): void {
    this.addClickEventListenerByName('buy_btn', () => void this.shop?.buy());
  }

  override onOpen(): void {
    // Without a pack for the player's tag, `giftModel` is undefined and the texts of the window
    // stay untouched.
    const { giftModel: row, rewards = [] } = this.shop ?? {};
    if (!row) return;
    showContents(this, rewards);
    rewards.forEach(({ type, amount }, i) => {
      // A single merge item gets no number, while two or more keep theirs.
      if (type === EnRewardType.REWARD_TYPE_MERGE_ITEM && amount === 1) this.setText(`value_${i}` as 'value_0', '');
    });
    this.setText('price', `￥${row.price}`);
    this.setText('org_price', `￥${row.Oriprice}`);
  }

  private get shop(): GoldenPigGiftViewController | undefined {
    return this.viewController as GoldenPigGiftViewController | undefined;
  }
}
