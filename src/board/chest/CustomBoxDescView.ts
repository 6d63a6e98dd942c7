import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { ItemHelper } from '../items/ItemHelper';
import { CustomBoxType, NORMAL_CHEST, RARE_CHEST } from './CustomBoxDescViewController';

@registerClass('CustomBoxDescView')
export class CustomBoxDescView extends BaseView {
  viewPrefabDirectory(): string {
    return 'gameassets/-views/custombox';
  }

  override onInit(): void {
    this.addClickEventListenerByName('no_btn', () => this.viewController?.hideView());
  }

  override onOpen(type: CustomBoxType): void {
    const title = this.getComponentWithName('title', Label);
    if (title) title.text = type === CustomBoxType.NORMAL ? '普通自选宝箱' : '高级自选宝箱';
    ItemHelper.loadItemSprite(type === CustomBoxType.NORMAL ? NORMAL_CHEST : RARE_CHEST).then(
      (frame) => {
        const icon = this.getComponentWithName('icon', Sprite);
        if (icon) icon.spriteFrame = frame;
      },
      (error: unknown) => Logger.error('The picture of a chest did not come.', error),
    );
  }
}
