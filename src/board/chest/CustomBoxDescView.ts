/*
 * Shows the name and picture of one of two chests, with a button that closes the window. The type
 * passed to `onOpen()` selects an item id, and that id gives both the title text and the sprite.
 */
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { ItemHelper } from '../items/ItemHelper';
import { CustomBoxType, NORMAL_CHEST, RARE_CHEST } from './CustomBoxDescViewController';

@registerClass('CustomBoxDescView')
export class CustomBoxDescView extends BaseView {
  override viewPrefabDirectory(): string {
    return 'gameassets/-views/custombox';
  }

  override onInit(): void {
    this.addClickEventListenerByName('no_btn', () => this.viewController?.hideView());
  }

  override onOpen(type: CustomBoxType): void {
    // Every type except `NORMAL` ends up at the rare chest. `RARE` gives '10250', so the title
    // uses the text key `item_10250`.
    const chest = type === CustomBoxType.NORMAL ? NORMAL_CHEST : RARE_CHEST;
    this.setText('title', i18nManager.getLabel(`item_${chest}`));
    const icon = this.getComponentWithName('icon', Sprite);
    if (icon) void showPictureWhenLoaded(icon, () => ItemHelper.loadItemSprite(chest));
  }
}
