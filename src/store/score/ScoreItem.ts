/*
 * Builds one shelf as a grid of cells and keeps its clock and buttons up to date. The first row of
 * the list sets the style and the tags for the entire shelf, so the rows must share one type, as
 * `ScoreStoreView` ensures by filtering. After the cells are placed, the heights are computed from
 * their number, and a loop then refreshes the shelf once a second.
 */
import { rewardOfGoods } from '#common/rewards/bundles';
import type { ShopModel } from '#config/generated/models';
import { ShopType } from '#data/enums/ShopType';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { RewardImage } from '#shell/rewards/RewardImage';
import { StoreItemBtn } from '../goods/StoreItemBtn';
import { StoreItemBtnLabel } from '../goods/StoreItemBtnLabel';
import { StoreItemBg } from '../goods/StoreItemParts';
import { StoreTagsBg, StoreTagsLabel } from '../goods/StoreTagsParts';

interface CellStyle {
  readonly ground: 'store_item_bg' | 'long_item';
  readonly columns: number;
  readonly cell: { readonly width: number; readonly height: number };
  readonly bigScale: number;
  /** Offsets of the picture and of the button from the centre of the cell's background. */
  readonly picture: Point;
  readonly button: Point;
}

/**
 * Three columns of 213 are 639 wide, which nearly matches the single business card of 640.
 */
const FRAME_STYLE: CellStyle = {
  ground: 'store_item_bg',
  columns: 3,
  cell: { width: 213, height: 255 },
  bigScale: 0.7,
  picture: { x: 0, y: 35 },
  button: { x: 0, y: -80 },
};
const CARD_STYLE: CellStyle = {
  ground: 'long_item',
  columns: 1,
  cell: { width: 640, height: 200 },
  bigScale: 0.9,
  picture: { x: -100, y: -5 },
  button: { x: 232, y: 0 },
};

/** A shelf with avatar frames or business cards for the profile. */
export class ScoreItem extends ChildView<'remote/-views/store/score/score_item'> {
  private readonly buttons: StoreItemBtn[] = [];

  constructor(
    page: BaseView,
    node: Node,
    private readonly model: readonly ShopModel[],
  ) {
    // `buttons` and `model` get their values only after `super` returns, so the node is bound
    // here, when both are ready.
    super(page);
    this.bindNode(node);
  }

  override onInit(): void {
    const [first] = this.model;
    const [title, clock] = [this.getNodeWithName('store_tags_bg'), this.getNodeWithName('store_tags_label')];
    const layer = this.getNodeWithName('item_layer');
    // With no goods or a missing node, the shelf gets no cells and no loop, and its height stays
    // as it is in the prefab.
    if (!first || !title || !clock || !layer) return;
    new StoreTagsBg(this, title).upModel(first);
    const time = new StoreTagsLabel(this, clock);
    time.upModel(first);
    const style = first.type === ShopType.BusinessCard ? CARD_STYLE : FRAME_STYLE;
    for (const [i, row] of this.model.entries()) this.addCell(row, i, style);
    // A started row counts in full: 5 frames need ceil(5 / 3) = 2 rows, which makes 510.
    layer.height = style.cell.height * Math.ceil(this.model.length / style.columns);
    // The space above the cells counts too. With the layer at y = -60 and cells of 510, the shelf
    // is 570 high.
    this.boundNode.height = layer.height - layer.y;
    this.loopCall(1, 1, () => {
      time.upTime();
      for (const button of this.buttons) button.upBtnUI();
    });
  }

  private addCell(
    row: ShopModel,
    index: number,
    { ground, columns, cell, bigScale, picture, button }: CellStyle,
  ): void {
    // Centres the columns around 0: three columns of 213 lie at -213, 0 and 213, and a single
    // column lies at 0.
    const x = cell.width * ((index % columns) - (columns - 1) / 2);
    // Rows go downwards, and the half moves from the edge of a row to its centre: index 4 in three
    // columns is in row 1, at -255 * 1.5 = -382.5.
    const y = -cell.height * (Math.floor(index / columns) + 0.5);
    const createPart = (template: string, layer: Parameters<typeof this.getNodeWithName>[0], by: Point): Node => {
      const prefab = this.getPrefabWithName(template);
      if (!prefab) throw new Error(`The profile shelf has no prefab "${template}".`);
      const node = instantiate(prefab);
      node.position = { x: x + by.x, y: y + by.y };
      this.getNodeWithName(layer)?.addChild(node);
      return node;
    };
    const card = createPart(ground, 'item_bg_layer', { x: 0, y: 0 });
    if (ground === 'store_item_bg') new StoreItemBg(this, card).upModel(row);
    const reward = rewardOfGoods(row.items, Number(row.itemsnum));
    createPart('prop_img', 'item_img_layer', picture).getComponent(RewardImage)?.upImage(reward, true, bigScale);
    // The label comes first because the button takes it as an argument. Both use the same offset
    // but lie in different layers.
    const label = new StoreItemBtnLabel(this, createPart('store_item_btn_label', 'item_btn_label_layer', button));
    const storeButton = new StoreItemBtn(this, createPart('store_item_btn', 'item_btn_layer', button), label, () => {});
    storeButton.upModel(row);
    this.buttons.push(storeButton);
  }
}
