/*
 * Draws one warehouse slot and keeps the separate view of its item in step with it. The owner sets
 * `wareData`, `wareItem` and `onClick`, and calls `showView` again after the data changes. Showing
 * and hiding must be passed on to `wareItem`, as it isn't inside this node.
 */
import type { WareObject } from '#data/parts/WareObject';
import { hasVipRights } from '#data/saveMoments';
import { Button } from '#engine/components/Button';
import { Sprite } from '#engine/components/Sprite';
import { ChildView } from '#framework/views/ChildView';
import type { WareItem } from './WareItem';

const BACKGROUNDS = { normal: { name: 'item_shadow', side: 104 }, vip: { name: 'storage_bg03', side: 109 } };

/** A slot in the warehouse window. The view of its item is in a layer above. */
export class WareGrid extends ChildView {
  wareData: WareObject | undefined;
  wareItem: WareItem | undefined;
  onClick: ((grid: WareGrid) => void) | undefined;

  override onInit(): void {
    this.addClickEventListener(this.boundNode, () => this.onClick?.(this));
  }

  get unlocked(): boolean {
    return this.wareData?.unlocked ?? false;
  }

  get isEmpty(): boolean {
    return !this.wareData?.itemData;
  }

  showView(): void {
    const isVip = this.wareData?.isVip ?? false;
    // An item marked `cantShow` stays invisible, but the slot isn't empty, so its button remains
    // enabled.
    const hasItem = !this.isEmpty && !this.wareData?.cantShow;
    this.show();
    if (hasItem) this.wareItem?.show();
    else this.wareItem?.hide();
    // A tap on an empty slot does nothing.
    const button = this.boundNode.getComponent(Button);
    if (button) button.enabled = !this.isEmpty;
    // A VIP slot that shows an item looks open even without VIP rights. Normal slots depend only
    // on `unlocked`.
    const isLocked = isVip ? !hasItem && !hasVipRights.ask() : !this.unlocked;
    this.setNodeActive('storage_lockbg', isLocked);
    this.setNodeActive('bg', !isLocked);
    this.setBackground(isVip ? BACKGROUNDS.vip : BACKGROUNDS.normal);
  }

  hideView(): void {
    this.hide();
    this.wareItem?.hide();
  }

  private setBackground({ name, side }: { readonly name: string; readonly side: number }): void {
    const background = this.getNodeWithName('bg');
    const sprite = background?.getComponent(Sprite);
    const frame = this.parentView?.getSpriteFrameWithName(name);
    // Picture and size change together or not at all, because each picture has its own side
    // length.
    if (!background || !sprite || !frame) return;
    sprite.spriteFrame = frame;
    background.size = { width: side, height: side };
  }
}
