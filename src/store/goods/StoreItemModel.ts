import type { ShopModel } from '#config/generated/models';
import type { StoreItemBtn } from './StoreItemBtn';
import type { StoreItemBg, StoreItemImg, StoreItemLabel } from './StoreItemParts';

/** One goods on a shelf, put together from its parts. */
export class StoreItemModel {
  model: ShopModel | undefined;

  constructor(
    readonly itemBg: StoreItemBg,
    readonly itemImg: StoreItemImg,
    readonly itemImgLabel: StoreItemLabel,
    readonly itemBtn: StoreItemBtn,
  ) {}

  /** `index` counts the goods before it that give the same. */
  upModel(row: ShopModel, index: number): void {
    this.model = row;
    this.itemImg.index = index;
    for (const part of this.parts) part.upModel(row);
  }

  upTime(): void {
    this.itemBtn.upBtnUI();
    this.itemImgLabel.resetShow();
  }

  /** Shown or not; the words of the button follow it. */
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
