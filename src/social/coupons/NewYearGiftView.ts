/*
 * Lists the coupon rewards with their plain amounts and leaves the rest to the controller, whose
 * `take` closes the window first and grants the reward afterwards.
 */
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { showContents } from '#shell/rewards/showContents';
import type { NewYearGiftViewController } from './NewYearGiftViewController';

@registerClass('NewYearGiftView')
export class NewYearGiftView extends BaseView<'remote/-qqPopUp/newYearGift/new_year_gift_view'> {
  override onInit(): void {
    const coupons = this.viewController as NewYearGiftViewController;
    showContents(this, coupons.rewards, ({ amount }) => String(amount));
    this.addClickEventListenerByName('btn_01', () => coupons.take());
  }
}
