/*
 * Shows the collection book with three tabs that share one scroll view. On creation, it builds an
 * `AtlasItemLayer` for each tab whose node exists, and takes the item lines from the controller.
 * Choosing a tab switches the nodes, resizes the content and lets the layer draw its lines.
 * Claiming a reward updates the tab's red dot and moves the list towards the next reward.
 */
import { Button } from '#engine/components/Button';
import { ScrollEvent, ScrollView } from '#engine/components/ScrollView';
import { Sprite } from '#engine/components/Sprite';
import { Rect } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { AtlasType } from './AtlasDefine';
import { AtlasItemLayer } from './AtlasItemLayer';
import type { AtlasViewController } from './AtlasViewController';

const TABS = [
  { type: AtlasType.ITEM, button: 'btn_item', dot: 'red_item', layer: 'item' },
  { type: AtlasType.CUP, button: 'btn_cup', dot: 'red_cup', layer: 'cup', waiting: 'cup_waiting' },
  { type: AtlasType.CHEF, button: 'btn_chef', dot: 'red_chef', layer: 'chef', waiting: 'chef_waiting' },
] as const;
/** y positions of the tabs' icons. The icon of the selected tab is a little higher. */
const [CHOSEN_ICON_Y, ICON_Y] = [50, 45];

@registerClass('AtlasView')
export class AtlasView extends BaseView<'remote/-views/atlas/atlas_view'> {
  private readonly layers = new Map<AtlasType, AtlasItemLayer>();
  private currentLayer: AtlasItemLayer | undefined;

  override onInit(): void {
    const scroll = this.scroll;
    if (!scroll) throw new Error('The collection book has no node "scroll_view".');
    for (const { type, button, layer } of TABS) {
      this.addClickEventListenerByName(button, () => this.initWithAtlasType(type));
      const node = this.getNodeWithName(layer);
      if (!node) continue;
      // The layer keeps this array, so the controller's `onGameStart` must have run before the
      // view is created.
      const pages = new AtlasItemLayer(this, scroll, this.book.areasOf(type), () => this.onReward(type));
      pages.bindNode(node);
      this.layers.set(type, pages);
    }
    // One listener serves the three tabs, because only the current layer should react to
    // scrolling.
    scroll.node.on(ScrollEvent.Scrolling, () => this.currentLayer?.onScroll(), this);
  }

  /**
   * The default is worked out at each opening, so it follows the rewards that are open at that
   * time.
   */
  override onOpen(type = this.book.getViewInitType()): void {
    this.initWithAtlasType(type);
    for (const tab of TABS) this.updateReddotVisible(tab.type);
  }

  override onClose(): void {
    // While the book is open, claims refresh only the dots on the tabs, so the dot outside is
    // refreshed here.
    this.book.updateReddotVisible();
  }

  initWithAtlasType(type: AtlasType): void {
    const pages = this.layers.get(type);
    if (!pages) return;
    for (const tab of TABS) this.updateTab(tab, tab.type === type);
    this.currentLayer = pages;
    // The order matters: `updateView` may scroll to a reward, and that target is limited by the
    // scroll range. The height must therefore be set and the list moved to the top first.
    this.resizeScrollContent(pages.getLayerHeight());
    void this.scroll?.scrollTo({ x: 0, y: 0 }, 0);
    pages.updateView();
  }

  resizeScrollContent(height: number): void {
    const content = this.getNodeWithName('content');
    // A short list still gets content as high as the scroll view.
    if (content && this.scroll) content.height = Math.max(this.scroll.node.height, height);
  }

  updateReddotVisible(type: AtlasType): void {
    const tab = TABS.find((each) => each.type === type);
    if (tab) this.setNodeActive(tab.dot, this.book.getReddotVisible(type));
  }

  onReward(type: AtlasType): void {
    this.updateReddotVisible(type);
    this.layers.get(type)?.tryScrollToRewardItemView();
  }

  getCloseBtnRect(): Rect {
    return this.getNodeWithName('close_btn')?.visibleWorldBounds ?? new Rect(0, 0, 0, 0);
  }

  private get book(): AtlasViewController {
    return this.viewController as AtlasViewController;
  }

  private get scroll(): ScrollView | undefined {
    return this.getComponentWithName('scroll_view', ScrollView);
  }

  private updateTab(tabInfo: (typeof TABS)[number], isChosen: boolean): void {
    const { button, layer } = tabInfo;
    this.setNodeActive(layer, isChosen);
    // Only the cup and chef tabs have a waiting node. It appears when the tab is selected and has
    // no item lines.
    if ('waiting' in tabInfo) this.setNodeActive(tabInfo.waiting, isChosen && !this.book.areasOf(tabInfo.type).length);
    const tab = this.getNodeWithName(button);
    const [buttonComponent, background] = [tab?.getComponent(Button), tab?.getComponent(Sprite)];
    // The selected tab can't be tapped, so a second tap does not throw the list back to the top.
    if (buttonComponent) buttonComponent.interactable = !isChosen;
    const frame = this.getSpriteFrameWithName(isChosen ? 'label_sel' : 'label_nor');
    // If the frame is not available, the tab keeps its present background.
    if (background && frame) background.spriteFrame = frame;
    const icon = tab?.child('icon');
    if (icon) icon.y = isChosen ? CHOSEN_ICON_Y : ICON_Y;
  }
}
