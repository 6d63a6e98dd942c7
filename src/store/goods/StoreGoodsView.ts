import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import type { ShopModel } from '#config/generated/models';
import { ShopType } from '#data/enums/ShopType';
import { ScrollEvent, ScrollView } from '#engine/components/ScrollView';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { ServerConfigManager } from '#net/ServerConfigManager';
import { SDKManager } from '#platform/SDKManager';
import { TaskEvent } from '#tasks/TaskInterface';
import { canBePaid, isFree } from './goods';
import { LAYERS } from './layers';
import { StoreItemBtn } from './StoreItemBtn';
import { StoreItemBtnLabel } from './StoreItemBtnLabel';
import { StoreItemModel } from './StoreItemModel';
import { StoreItemBg, StoreItemImg, StoreItemLabel } from './StoreItemParts';
import { StoreTagsModel } from './StoreTagsModel';
import { StoreTagsBg, StoreTagsBtn, StoreTagsLabel } from './StoreTagsParts';

type Layer = (typeof LAYERS)[number];

/** Size and arrangement of the cells. `top` is the distance from the heading to the centre of the first row. */
const CELL = { width: 213, height: 255, columns: 3, top: 126 } as const;
const PICTURE_Y = 20;
const BUTTON_Y = -92;
const HEADING_HEIGHT = 66;
const MARGIN = { top: 14, below: 14, between: 22 } as const;
const CLOCK = { x: 222, besideButton: 66 } as const;
const REFRESH_BUTTON_X = 286;

/**
 * True if the goods can be sold on this device. While an app store reviews the game, only the shop for reviewers sells
 * goods for money. Otherwise, only the other shops do.
 */
function isOffered(row: ShopModel): boolean {
  const { moneyType, type } = row;
  if (moneyType !== ResourceType.Money) return canBePaid(row);
  return SDKManager.Pay.hasPay && ServerConfigManager.isInReview === (type === ShopType.Review);
}

/** The store page with goods. Each shelf shows the goods of one shop. */
export class StoreGoodsView extends ChildView {
  private sections: StoreTagsModel[] = [];
  private pendingShops: (readonly ShopModel[])[] = [];
  /** Shop and number of goods of each shelf, as one text. If this text changes, all shelves are created again. */
  private plan = '';
  private bottom = 0;

  constructor(
    private readonly store: BaseView,
    node: Node,
  ) {
    super(store);
    this.bindNode(node);
  }

  override onInit(): void {
    this.boundNode.on(ScrollEvent.Scrolling, () => this.hideOffscreenSections(), this);
  }

  /**
   * Updates the shelves whose goods have changed. Creates all shelves again if the shops or their numbers of goods have
   * changed.
   */
  refresh(): void {
    const shops = (Entry.getController('StoreViewController')?.shopShowModels ?? [])
      .map((goods) => goods.filter(isOffered))
      .filter((goods) => goods.length > 0);
    const plan = shops.map((goods) => `${goods[0]?.type}:${goods.length}`).join(' ');
    if (plan !== this.plan) {
      this.plan = plan;
      this.createSections(shops);
      return;
    }
    // Compares the rows, not their ids, because new tables can contain the same goods with other prices.
    const changed = this.sections.filter((section, i) => section.showModels.some((row, k) => row !== shops[i]?.[k]));
    for (const section of changed) section.showGoods(shops[this.sections.indexOf(section)] ?? []);
    if (!changed.length) return;
    Entry.getManager(EventManager)?.dispatchEvent(TaskEvent.UpdateTaskSaleTag);
    refreshRedDots(RedDotType.StoreFree, RedDotType.storeEnergyReward, RedDotType.StoreBtn);
  }

  upTime(): void {
    for (const section of this.sections) section.upTime();
  }

  /** Scrolls to the shelf of this shop. If the shop has no shelf, scrolls to the top. */
  scrollTo(type: ShopType): void {
    while (this.pendingShops.length) this.addNextSection();
    const section = this.sections.find((each) => each.type === type);
    void this.scroll?.scrollTo({ y: section ? -section.orgY - MARGIN.top : 0 }, section ? 0.3 : 0, 'circOut');
  }

  /** World position of the buy button of the free goods. undefined if no goods are free. */
  get freeButton(): Point | undefined {
    const items = this.sections.flatMap((section) => section.items);
    return items.findLast(({ model }) => model && isFree(model))?.itemBtn.boundNode.worldPosition;
  }

  private get scroll(): ScrollView | undefined {
    return this.boundNode.getComponent(ScrollView);
  }

  /** Creates the first shelf now. The others follow in the next frames, or when `scrollTo` needs them. */
  private createSections(shops: readonly (readonly ShopModel[])[]): void {
    for (const section of this.sections) section.destroy();
    this.sections = [];
    this.pendingShops = [...shops];
    this.bottom = -MARGIN.top;
    this.addNextSection();
    this.addSectionNextFrame();
  }

  private addSectionNextFrame(): void {
    if (!this.pendingShops.length) return;
    this.nextFrameCall(() => {
      this.addNextSection();
      this.addSectionNextFrame();
    });
  }

  private addNextSection(): void {
    const goods = this.pendingShops.shift();
    if (!goods) return;
    this.sections.push(this.createSection(goods));
    for (const name of ['move_bar', ...LAYERS]) {
      const layer = this.boundNode.find(name);
      if (layer) layer.height = -this.bottom;
    }
    this.hideOffscreenSections();
  }

  private createSection(goods: readonly ShopModel[]): StoreTagsModel {
    const { store } = this;
    const top = this.bottom;
    const first = top - HEADING_HEIGHT - CELL.top;
    const items = goods.map((_, i) => {
      const x = CELL.width * ((i % CELL.columns) - 1);
      return this.createItem(x, first - CELL.height * Math.floor(i / CELL.columns));
    });
    const end = top - HEADING_HEIGHT - CELL.height * Math.ceil(goods.length / CELL.columns) - MARGIN.below;
    const ground = this.createPart('store_section_bg', 'section_bg_layer', 0, (top + end) / 2);
    ground.height = top - end;
    const line = top - HEADING_HEIGHT / 2;
    const tagBtn = new StoreTagsBtn(store, this.createPart('store_tags_btn', 'button_layer', REFRESH_BUTTON_X, line));
    const tagLabel = new StoreTagsLabel(store, this.createPart('store_tags_label', 'label_layer', CLOCK.x, line));
    const tagsBg = new StoreTagsBg(store, this.createPart('store_tags_bg', 'item_bg_layer', 0, line));
    const section = new StoreTagsModel({ tagsBg, tagLabel, tagBtn, ground, items }, top, top - end);
    section.showGoods(goods);
    if (tagBtn.canShow) tagLabel.boundNode.x = CLOCK.besideButton;
    tagBtn.clickEvent = () => {
      const { type } = section;
      const rules = Entry.getController('StoreViewController');
      rules?.resetGoodByModelArray(rules.getAllModelArrBuyType(type), rules.getShowModelByType(type));
      this.refresh();
      section.upTime();
    };
    this.bottom = end - MARGIN.between;
    return section;
  }

  private createItem(x: number, y: number): StoreItemModel {
    const { store } = this;
    const label = new StoreItemLabel(store, this.createPart('store_item_label', 'label_layer', x, y));
    const words = this.createPart('store_item_btn_label', 'button_label_box', x, y + BUTTON_Y);
    const button = this.createPart('store_item_btn', 'button_box', x, y + BUTTON_Y);
    return new StoreItemModel(
      new StoreItemBg(store, this.createPart('store_item_bg', 'item_bg_layer', x, y)),
      new StoreItemImg(store, this.createPart('store_item_img', 'prop_img_layer', x, y + PICTURE_Y)),
      label,
      new StoreItemBtn(store, button, new StoreItemBtnLabel(store, words), () => label.resetShow()),
    );
  }

  private createPart(template: string, layer: Layer, x: number, y: number): Node {
    const prefab = this.store.getPrefabWithName(template);
    const place = this.boundNode.find(layer);
    if (!prefab || !place)
      throw new Error(`The store has no ${prefab ? 'layer' : 'prefab'} "${prefab ? layer : template}" for its goods.`);
    const node = instantiate(prefab);
    node.position = { x, y };
    place.addChild(node);
    return node;
  }

  private hideOffscreenSections(): void {
    const { scroll } = this;
    if (!scroll) return;
    const from = scroll.offset.y;
    const to = from + (scroll.view?.height ?? 0);
    for (const section of this.sections) section.active = -section.orgY + section.height >= from && -section.orgY <= to;
  }
}
