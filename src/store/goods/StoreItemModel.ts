import type { ShopModel } from '#config/generated/models';
import type { StoreItemBtn } from './StoreItemBtn';
import type { StoreItemBg, StoreItemImg, StoreItemLabel } from './StoreItemParts';

/** One cell of a shelf. Its background, picture, labels and button are in different layers. */
export class StoreItemModel {
  model: ShopModel | undefined;

  constructor(
    readonly itemBg: StoreItemBg,
    readonly itemImg: StoreItemImg,
    readonly itemImgLabel: StoreItemLabel,
    readonly itemBtn: StoreItemBtn,
  ) {}

  /**
   * Shows these goods. `index` is the number of goods before them on the shelf that give the same item or resource. A
   * higher index shows a larger heap of coins, diamonds or energy.
   */
  upModel(row: ShopModel, index: number): void {
    this.model = row;
    this.itemImg.index = index;
    for (const part of this.parts) part.upModel(row);
  }

  upTime(): void {
    this.itemBtn.upBtnUI();
    this.itemImgLabel.resetShow();
  }

  /** Shows or hides the cell. `QXButton` shows and hides the button's label together with the button. */
  set active(active: boolean) {
    for (const part of this.parts) part.boundNode.active = active;
  }

  destroy(): void {
    for (const part of [...this.parts, this.itemBtn.btnLabel]) part.destroy();
  }

  private get parts() {
    return [this.itemBg, this.itemImg, this.itemImgLabel, this.itemBtn] as const;
  }
}
