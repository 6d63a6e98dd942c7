/*
 * Shows the amount of a purchase and copies its payment link to the clipboard when the player taps
 * the button. `onOpen` stores the link that `copyLink` uses later.
 */
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PlatformManager } from '#platform/PlatformManager';
import type { PurchaseLinkInfo } from './IosPurchaseViewController';

@registerClass('IosPurchaseView')
export class IosPurchaseView extends BaseView<'remote/-qqPopUp/iosPurchase/ios_purchase_view'> {
  private link: PurchaseLinkInfo | undefined;

  override onInit(): void {
    this.addClickEventListenerByName('to_buy_btn', () => void this.copyLink());
  }

  override onOpen(link: PurchaseLinkInfo): void {
    this.link = link;
    this.setText('amount', link.amount);
    // Every platform other than QQ gets the second picture.
    const picture = this.getSpriteFrameWithName(link.platformType === PLATFORM_TYPE.QQ ? 'bg_qq' : 'bg_dy');
    const place = this.getComponentWithName('PopBG', Sprite);
    if (place && picture) place.spriteFrame = picture;
  }

  private async copyLink(): Promise<void> {
    const { payUrl = '', platformType } = this.link ?? {};
    // A missing platform counts as a failed copy. The window then stays open, so the player can
    // tap again, and `onCopy` is not called.
    if (!(await PlatformManager.instance.platform?.copyToClipboard(payUrl))) {
      TipsManager.instance?.show('not_copied');
      return;
    }
    this.link?.onCopy();
    // Only QQ players get this message; on other platforms the window just closes.
    if (platformType === PLATFORM_TYPE.QQ) TipsManager.instance?.show('pay_link_copied');
    this.viewController?.hideView();
  }
}
