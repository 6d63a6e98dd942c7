/*
 * Fills the support window when it is created and shows the code at each opening. The switch for
 * not showing the window again reads and writes `neverShow` of the controller, which keeps the
 * value in the player data.
 */
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { Switch } from '#framework/widgets/Switch';
import { PlatformManager } from '#platform/PlatformManager';
import { WxRemoteSpriteChildView } from '#social/WxRemoteSpriteChildView';
import type { VipServiceViewController } from './VipServiceViewController';

/**
 * Shows a QR code that leads to customer support. Only the WeChat game has one. On other hosts the picture is missing.
 */
@registerClass('VipServiceView')
export class VipServiceView extends BaseView<'remote/-views/vip/vip_service_view'> {
  private code: WxRemoteSpriteChildView | undefined;

  override onInit(): void {
    const place = this.getNodeWithName('bg');
    if (place) {
      // Without a platform the picture is undefined, but the child view is still created.
      this.code = new WxRemoteSpriteChildView(this, PlatformManager.instance.platform?.qrCodePicture('vip'));
      this.code.bindNode(place);
    }
    const never = this.getComponentWithName('switch', Switch);
    const controller = this.viewController as VipServiceViewController | undefined;
    if (!never || !controller) return;
    never.switchOn = controller.neverShow;
    // Set after `switchOn`, so that the stored value is in place before changes are written back.
    never.onSwitchStateChanged = (isOn) => {
      controller.neverShow = isOn;
    };
  }

  override onOpen(): void {
    this.code?.show();
  }
}
