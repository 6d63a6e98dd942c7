/*
 * Builds one area per incomplete card group when the window is created, stacks the areas by height
 * in two tabs, and activates those that the scroll position brings into view. A selected card
 * arrives as an event, which stores the card and updates the confirm button and the marks.
 * Confirming hands the stored card to the controller, which saves its id and closes the window.
 * The areas are not rebuilt on opening, so the controller checks `isOutdated` first and destroys
 * the view if a listed card is no longer locked.
 */
import { ScrollEvent, ScrollView } from '#engine/components/ScrollView';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { paintButton } from '#framework/widgets/paintButton';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { CardController } from '../CardController';
import { CardGroupSelectType as Tab } from '../CardDefine';
import type { CardData } from '../records/CardData';
import type { CardGroupData } from '../records/CardGroupData';
import { CardAreaView } from './CardAreaView';
import type { CardSelectViewController } from './CardSelectViewController';

const TAB_ROOTS = { [Tab.MATCH]: 'match', [Tab.MAIN]: 'main' } as const;

/** Window in which the player selects the card to wish for. It lists missing cards. */
@registerClass('CardSelectView')
export class CardSelectView extends BaseView<'remote/-card/divination/cardselect/prefab/card_select_view'> {
  curSelectedCard: CardData | undefined;
  curPanelIndex = Tab.MATCH;
  /**
   * Areas from top to bottom. The content height, the scroll target and the visibility check all
   * add up heights in this order.
   */
  private areas: Readonly<Record<Tab, readonly CardAreaView[]>> = { [Tab.MATCH]: [], [Tab.MAIN]: [] };

  override onInit(): void {
    const cards = CardController.instance;
    const main = cards?.getAllUnlockMainGroupData().filter((group) => group.belongBoxValid()) ?? [];
    this.areas = {
      [Tab.MAIN]: this.createAreas(Tab.MAIN, main),
      [Tab.MATCH]: this.createAreas(Tab.MATCH, cards?.curMatchData?.groupDatas ?? []),
    };
    const { curMatchId: season = '' } = cards ?? {};
    // Without a current season this node is hidden, and the main tab opens instead.
    this.setNodeActive('matchSelectNode', season !== '');
    // Must come before `showTab`, which marks this card and paints the confirm button accordingly.
    this.curSelectedCard = this.panel.wishedCard;
    this.showTab(season ? Tab.MATCH : Tab.MAIN);

    this.scroll?.node.on(ScrollEvent.Scrolling, () => this.updateVisibleGroups(), this);
    this.addEventListener(EventName.CARD_DIVINATION_SELECT_TARGETCARD, (card) => this.selectCard(card));
    this.addClickEventListenerByName('confirmBtn', () => this.confirm());
    this.addClickEventListenerByName('btn_close', () => this.panel.hideView());
    const tabs = this.tabs;
    if (tabs) tabs.selectIndexChanged = (_, index) => this.showTab(index, true);
  }

  override onOpen(): void {
    trackEvent('tap_ball_wishcard');
    const { curSelectedCard: card } = this;
    if (!card) return;
    const tab = card.isMatchCard() ? Tab.MATCH : Tab.MAIN;
    this.showTab(tab);
    const area = this.areas[tab].findIndex(({ data }) => data.id === card.groupId);
    // Index 0 needs no scrolling because `showTab` has just gone to the top, and -1 means that the
    // group has no area. If the first two areas are 300 and 500 high, a card in the third scrolls
    // to y = 800.
    if (area > 0) void this.scroll?.scrollTo({ y: heightOf(this.areas[tab].slice(0, area)) }, 0.4);
  }

  /** True if the player has got one of the listed cards since the window was created. */
  get isOutdated(): boolean {
    return Object.values(this.areas).some((areas) =>
      areas.some(({ cards }) => !cards.every((card) => card.isLocked())),
    );
  }

  /** Shows the groups of a tab. If the player has tapped the tab, the confirm button becomes grey. */
  private showTab(tab: Tab, isTapped = false): void {
    const areas = this.areas[tab];
    this.curPanelIndex = tab;
    if (this.tabs) this.tabs.selectedIndex = tab;
    for (const each of [Tab.MATCH, Tab.MAIN]) this.setNodeActive(TAB_ROOTS[each], each === tab);
    const content = this.getNodeWithName('content');
    if (content) content.height = heightOf(areas);
    // Ends a scroll that is still running, which could otherwise carry on in the new tab.
    this.scroll?.stop();
    void this.scroll?.scrollTo({ y: 0 });
    this.setNodeActive('no_card', areas.length === 0);
    this.setNodeActive('confirmBtn', areas.length > 0);
    this.markCard(isTapped ? undefined : this.curSelectedCard);
    // Comes last because it reads the tab index and the scroll offset set above.
    this.updateVisibleGroups();
  }

  private selectCard(card: CardData | undefined): void {
    this.curSelectedCard = card;
    this.setNodeActive('confirmBtn', true);
    this.markCard(card);
  }

  private markCard(card: CardData | undefined): void {
    paintButton(this.getNodeWithName('confirmBtn'), card ? 'green' : 'grey');
    // Covers both tabs, so that a mark in the hidden tab does not go stale.
    for (const area of Object.values(this.areas).flat()) {
      for (const select of area.allCardSelects) select.handleSelectVisual(card);
    }
  }

  private confirm(): void {
    if (this.curSelectedCard) this.panel.confirm(this.curSelectedCard);
    else TipsManager.instance?.show('select_luck_card');
  }

  /** Shows the groups in the visible area, and hides the others. */
  private updateVisibleGroups(): void {
    const { scroll } = this;
    if (!scroll) return;
    const top = scroll.offset.y;
    const bottom = top + (scroll.view?.height ?? 0);
    // Adds up heights instead of reading positions. With areas 400 high, an offset of 500 and a
    // view height of 600, the visible range is 500 to 1100: the first area ends at 400 and is
    // hidden, the second and third are shown, and the fourth starts at 1200 and is hidden.
    let above = 0;
    for (const area of this.areas[this.curPanelIndex]) {
      const end = above + area.wholeHeight;
      const isSeen = end > top && above < bottom;
      area.boundNode.active = isSeen;
      // Runs again on each scroll event while the area is in view, so `showCards` must tolerate
      // repeated calls.
      if (isSeen) area.showCards(this.curSelectedCard);
      above = end;
    }
  }

  private createAreas(tab: Tab, groups: readonly CardGroupData[]): readonly CardAreaView[] {
    const template = this.getPrefabWithName('card_area_view');
    const root = this.getNodeWithName(TAB_ROOTS[tab]);
    if (!template || !root) return [];
    let above = 0;
    return groups
      .filter((group) => !group.isComplete())
      .map((group) => {
        const area = new CardAreaView(this, group);
        area.bindNode(instantiate(template));
        // Areas extend downwards: heights of 300 and 500 give y = 0, -300 and -800.
        // `updateVisibleGroups` reads the heights again later, so `wholeHeight` must not change
        // after this, or the wrong areas would be hidden.
        area.boundNode.y = -above;
        area.boundNode.active = false;
        root.addChild(area.boundNode);
        above += area.wholeHeight;
        return area;
      });
  }

  private get scroll(): ScrollView | undefined {
    return this.getComponentWithName('ScrollView', ScrollView);
  }

  private get tabs(): SelectGroup | undefined {
    return this.getComponentWithName('selectRoot', SelectGroup);
  }

  private get panel(): CardSelectViewController {
    return this.viewController as CardSelectViewController;
  }
}

const heightOf = (areas: readonly CardAreaView[]): number =>
  areas.reduce((height, area) => height + area.wholeHeight, 0);
