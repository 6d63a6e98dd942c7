import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { Switch } from '#framework/widgets/Switch';
import type { VipServiceViewController } from './VipServiceViewController';

/** The picture leads to somebody who answers. Only the WeChat game has one: elsewhere the place stays empty. */
@registerClass('VipServiceView')
export class VipServiceView extends BaseView<'remote/-views/vip/vip_service_view'> {
  viewPrefabDirectory(): string {
    return 'remote/-views/vip';
  }

  override onInit(): void {
    const never = this.getComponentWithName('switch', Switch);
    const controller = this.viewController as VipServiceViewController | undefined;
    if (!never || !controller) return;
    never.switchOn = controller.neverShow;
    never.onSwitchStateChanged = (isOn) => {
      controller.neverShow = isOn;
    };
  }
}
