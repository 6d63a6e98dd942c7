import { loadItemSprite } from '#board/items/itemPictures';
import { itemConfigForId } from '#board/items/itemRows';
import { getModelOnMenuById } from '#board/items/recipes';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';

/** Shows the recipe of a dish: two ingredients and a machine. */
@registerClass('ChefDescView')
export class ChefDescView extends BaseView<'remote/-activity/-chef/guide/prefab/chef_desc_view'> {
  private materials: readonly [first: string, second: string] = ['', ''];

  override onInit(): void {
    this.addClickEventListenerByName('first_Item', () => this.showLine(0));
    this.addClickEventListenerByName('sec_Item', () => this.showLine(1));
  }

  override onOpen(dish = ''): void {
    const recipe = getModelOnMenuById(dish)?.[0];
    if (!recipe) return;
    this.materials = [recipe.materialOne, recipe.materialTwo];
    this.setText('dish_name', i18nManager.getLabel(itemConfigForId(dish)?.name ?? ''));
    this.showItem('icon', dish);
    this.showItem('first_item_icon', recipe.materialOne);
    this.showItem('sec_item_icon', recipe.materialTwo);
    const machine = this.getComponentWithName('box', Sprite);
    if (machine) machine.spriteFrame = this.getSpriteFrameWithName(`icon${recipe.cookTool}`);
  }

  private showItem(name: 'icon' | 'first_item_icon' | 'sec_item_icon', itemId: string): void {
    const picture = this.getComponentWithName(name, Sprite);
    if (picture) void showPictureWhenLoaded(picture, () => loadItemSprite(itemId));
  }

  private showLine(which: 0 | 1): void {
    const itemId = this.materials[which];
    this.viewController?.hideView(() => Entry.getController('MergeLineViewController')?.showView(itemId));
  }
}
