/*
 * Spreads the goods of one shop over the parts of a shelf. showGoods() gives the heading parts the
 * first row and each cell its own row, and upTime() later rewrites the times without choosing
 * other goods. The shelf receives its parts ready-made, but destroy() also destroys them, so they
 * must not be used after it.
 */
import type { ShopModel } from '#config/generated/models';
import { ShopType } from '#data/enums/ShopType';
import type { Node } from '#engine/Node';
import type { StoreItemModel } from './StoreItemModel';
import type { StoreTagsBg, StoreTagsBtn, StoreTagsLabel } from './StoreTagsParts';

interface SectionParts {
  readonly tagsBg: StoreTagsBg;
  readonly tagLabel: StoreTagsLabel;
  readonly tagBtn: StoreTagsBtn;
  readonly ground: Node;
  readonly items: readonly StoreItemModel[];
}

/** One shelf of the store: a heading, and the goods of one shop. */
export class StoreTagsModel {
  showModels: readonly ShopModel[] = [];
  private isShown = true;

  constructor(
    readonly parts: SectionParts,
    /** Y position of the shelf's upper edge on the page. */
    readonly orgY: number,
    readonly height: number,
  ) {}

  get items(): readonly StoreItemModel[] {
    return this.parts.items;
  }

  get model(): ShopModel | undefined {
    return this.showModels[0];
  }

  get type(): ShopType {
    return this.model?.type ?? ShopType.None;
  }

  showGoods(goods: readonly ShopModel[]): void {
    this.showModels = goods;
    const [first] = goods;
    // With an empty list the parts keep their old content, but `model` is then undefined and
    // `type` is ShopType.None.
    if (!first) return;
    const { tagsBg, tagLabel, tagBtn } = this.parts;
    for (const part of [tagsBg, tagLabel, tagBtn]) part.upModel(first);
    // Goods without a cell are skipped. For goods with the items A, B, A the indexes are 0, 0 and
    // 1.
    goods.forEach((row, i) => {
      this.items[i]?.upModel(row, goods.slice(0, i).filter(({ items }) => items === row.items).length);
    });
  }

  upTime(): void {
    this.parts.tagLabel.upTime();
    for (const item of this.items) item.upTime();
  }

  /** Shows or hides the shelf. Shelves outside of the visible area are hidden. */
  set active(active: boolean) {
    // `isShown` starts as true, so the nodes must be active when the shelf is created.
    if (active === this.isShown) return;
    this.isShown = active;
    const { tagsBg, tagLabel, tagBtn, ground } = this.parts;
    for (const node of [ground, tagsBg.boundNode, tagLabel.boundNode]) node.active = active;
    // When the shelf comes back into view, the button stays hidden unless the shop can be
    // refreshed by hand.
    tagBtn.boundNode.active = active && tagBtn.canShow;
    for (const item of this.items) item.active = active;
  }

  destroy(): void {
    const { tagsBg, tagLabel, tagBtn, ground } = this.parts;
    for (const part of [tagsBg, tagLabel, tagBtn]) part.destroy();
    for (const item of this.items) item.destroy();
    ground.destroy();
  }
}
