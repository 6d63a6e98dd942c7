import { ItemType } from '#board/items/ItemDefine';
import { ItemHelper } from '#board/items/ItemHelper';
import type { MergeItemModel } from '#config/generated/models';
import { Label } from '#engine/components/Label';
import { opacityOf } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { ChildView } from '#framework/views/ChildView';
import { clearPicture, showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { LevelUpDirection } from './LevelUpDirection';

const PRODUCER_TYPES: readonly number[] = [
  ItemType.TapProduce,
  ItemType.AutoProduce,
  ItemType.DisappearProduce,
  ItemType.BoxProduce,
  ItemType.LegacyDisappearProduce,
];
const FAINT_OPACITY = 170;
const FULL_OPACITY = 255;
const ARROW_GAP = 0;

export const isItemCreator = ({ isCreator }: MergeItemModel): boolean => PRODUCER_TYPES.includes(isCreator);

export interface MergeLineItemModel {
  readonly itemData: MergeItemModel;
  /** True for the item that the window was opened for. */
  readonly isTarget: boolean;
  readonly isKnown: boolean;
  readonly direction: LevelUpDirection;
}

/** The cell of an item in the merge line window, and in the window with the products of a producer. */
export class MergeLineItemContainerView extends ChildView {
  onClick: ((itemId: string) => void) | undefined;
  itemConfigData: MergeItemModel | undefined;

  override onInit(): void {
    this.addClickEventListener(this.boundNode, () => {
      if (this.itemConfigData) this.onClick?.(this.itemConfigData.id);
    });
  }

  showLineItem({ itemData, isTarget, isKnown, direction }: MergeLineItemModel): void {
    this.setBackground(isTarget ? 'want-ok' : 'want');
    this.showPicture(isKnown || isTarget ? itemData : undefined, isKnown ? FULL_OPACITY : FAINT_OPACITY);
    this.itemConfigData = itemData;
    this.showLevel(itemData.lv);
    this.setNodeActive('lock', !isKnown && !isTarget);
    this.markProducer(itemData, (isKnown || isTarget) && isItemCreator(itemData));
    this.pointTo(direction);
  }

  /**
   * Shows a producer that gives items of the line, or a product of a producer. The picture is visible even if the
   * player has not discovered the item.
   */
  showSourceItemView(row: MergeItemModel, produces: boolean): void {
    this.setBackground('want');
    this.showPicture(row, FULL_OPACITY);
    // Producers of the line's items show their level. Products of a producer do not.
    this.showLevel(produces ? row.lv : undefined);
    this.setNodeActive('lock', false);
    this.markProducer(row, produces);
    this.pointTo(LevelUpDirection.NONE);
  }

  /** Shows or hides the energy symbol of a producer. Producers of the chef's board have their own symbol. */
  private markProducer({ id }: MergeItemModel, isShown: boolean): void {
    const isOfKitchen = ItemHelper.isChefBoardItem(id);
    this.setNodeActive('produce', isShown && !isOfKitchen);
    this.setNodeActive('produce_fire', isShown && isOfKitchen);
  }

  private showLevel(level: number | undefined): void {
    const label = this.getComponentWithName('level_label', Label);
    if (label && level !== undefined) label.text = String(level);
    this.setNodeActive('level', level !== undefined);
  }

  private setBackground(frame: string): void {
    this.boundNode.getComponent(Sprite)?.setFrameByName(frame);
  }

  private pointTo(direction: LevelUpDirection): void {
    const arrow = this.getNodeWithName('arrow');
    if (!arrow) return;
    arrow.active = direction !== LevelUpDirection.NONE;
    const away = (side: number, own: number) => side / 2 + ARROW_GAP + own / 2;
    const sideways = direction === LevelUpDirection.LEFT ? -1 : 1;
    const down = direction === LevelUpDirection.DOWN;
    arrow.scaleX = Math.abs(arrow.scaleX) * sideways;
    arrow.angle = down ? -90 : 0;
    arrow.position = down
      ? { x: 0, y: -away(this.height, arrow.width) }
      : { x: sideways * away(this.width, arrow.width * Math.abs(arrow.scaleX)), y: 0 };
  }

  private showPicture(row: MergeItemModel | undefined, opacity: number): void {
    this.itemConfigData = row;
    const icon = this.getNodeWithName('icon');
    const sprite = icon?.getComponent(Sprite);
    if (!icon || !sprite) return;
    icon.active = row !== undefined;
    opacityOf(icon).opacity = opacity;
    clearPicture(sprite);
    if (row) void showPictureWhenLoaded(sprite, () => ItemHelper.loadItemSprite(row.id));
  }
}
