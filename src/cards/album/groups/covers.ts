/*
 * Shows the cover of a group and, until that is loaded, a placeholder. Setting a group on
 * `CardGroupIcon` only prepares it; the picture arrives with `showCover`. `CardGroupDefaultIcon`
 * turns the usual meaning around: `setData` shows the placeholder, and `updateView` hides it.
 */
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { clearPicture, showGroupCover } from '../../art/cardPictures';
import type { CardGroupData } from '../../records/CardGroupData';
import { ScrollCardGroupBase } from './ScrollCardGroupBase';

/** Cover of a group. `showCover` loads it. */
@registerClass('CardGroupIcon')
export class CardGroupIcon extends ScrollCardGroupBase<'remote/-card/cardmain/prefab/card_group_icon'> {
  override setData(group: CardGroupData | undefined): void {
    // Must run before `item` changes. Setting an equal group again keeps its loaded cover, while
    // another group or undefined releases it.
    if (!group?.equal(this.item)) clearPicture(this.icon);
    this.item = group;
    if (group) this.show();
    else this.hide();
  }

  override updateView(): void {}

  /** Resolves with true when the cover is visible. */
  async showCover(): Promise<boolean> {
    if (!this.item) return false;
    // A cover that is already there isn't loaded again.
    return this.icon?.spriteFrame !== undefined || showGroupCover(this.icon, this.item);
  }

  override onClear(): void {
    super.onClear();
    clearPicture(this.icon);
  }

  clear(): void {
    this.item = undefined;
    clearPicture(this.icon);
  }

  private get icon(): Sprite | undefined {
    return this.getComponentWithName('icon', Sprite);
  }
}

/** Placeholder for a cover that is not loaded yet. */
@registerClass('CardGroupDefaultIcon')
export class CardGroupDefaultIcon extends ScrollCardGroupBase<'remote/-card/cardmain/prefab/card_group_icon_default'> {
  override setData(group: CardGroupData | undefined): void {
    this.item = group;
    this.setNodeActive('icon', true);
    if (group) this.show();
    else this.hide();
  }

  override updateView(): void {
    // Call this only when the cover is visible, because it hides the placeholder without checking.
    this.setNodeActive('icon', false);
  }

  clear(): void {
    this.item = undefined;
    this.setNodeActive('icon', true);
  }
}
