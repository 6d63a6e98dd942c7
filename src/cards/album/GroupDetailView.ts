/*
 * Shows one group of cards as a page in a row of groups, together with the reward for completing
 * it. The field `pages` holds the groups and the current index, and the getter `group` derives the
 * current one from it, so opening the view and turning a page both replace `pages` and then call
 * refresh. A tap on a card leads to a claim of energy, to the card market or to the enlarged card.
 * While the view is open, events redraw a single card, the rewards or the whole page.
 */
import { createReward } from '#common/rewards/bundles';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import type { Rect } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { QXTableView } from '#framework/widgets/QXTableView';
import { rectAround } from '#guide/TutorialParams';
import { EnRewardType } from '#schema/pb';
import { CardRewardCountLabelView } from '#shell/rewards/CardRewardCountLabelView';
import { CardRewardIconView } from '#shell/rewards/CardRewardIconView';
import { CardController } from '../CardController';
import { ActCardGroupLevel } from '../CardDefine';
import { CardHelper } from '../CardHelper';
import type { CardData } from '../records/CardData';
import type { CardGroupData } from '../records/CardGroupData';
import {
  ScrollCardBackView,
  ScrollCardCountView,
  ScrollCardIconView,
  ScrollCardIndexView,
  ScrollCardNameView,
  ScrollCardRewardNumView,
} from './cards/faces';
import { ScrollCardBaseView } from './cards/ScrollCardBaseView';
import { ScrollCardContentView } from './cards/ScrollCardContentView';
import { ScrollCardTopView } from './cards/ScrollCardTopView';
import type { GroupPages } from './GroupDetailViewController';
import { type Layer, LayeredList } from './list/LayeredList';

/** Layers of a card, from back to front. */
const LAYERS: readonly Layer<CardData>[] = [
  { template: 'card_back', view: ScrollCardBackView },
  { template: 'card_content', view: ScrollCardContentView },
  { template: 'card_icon', view: ScrollCardIconView },
  { template: 'card_top', view: ScrollCardTopView },
  { template: 'card_name', view: ScrollCardNameView },
  { template: 'card_index', view: ScrollCardIndexView },
  { template: 'card_count', view: ScrollCardCountView },
  { template: 'card_reward_num', view: ScrollCardRewardNumView },
];
/**
 * A card is 294 high, so a row leaves 16 for the gap.
 */
const ROW_HEIGHT = 310;
/** Number of cards that fit into two rows. With more cards, there is no space for the picture below the list. */
const MAX_CARDS_WITH_PICTURE = 6;
/**
 * The rectangle in rectOf is built from this size and not measured, so it has to follow changes to
 * the card's layout.
 */
const CARD_SIZE = { width: 202, height: 294 } as const;
/** For the statistics: the player has opened the card market from the page of a group. */
const MARKET_FROM_GROUP = 2;

/** Shows the cards of one group and the reward for completing it. */
@registerClass('GroupDetailView')
export class GroupDetailView extends BaseView<'remote/-card/groupdetail/prefab/group_detail_view'> {
  /**
   * This class replaces the object and does not change it in place, so the object passed to onOpen
   * keeps its index.
   */
  private pages: GroupPages = { groupDatas: [], index: 0 };
  private list: LayeredList<CardData> | undefined;
  /**
   * Grows to the largest number of rewards shown so far. The cells are reused for later pages.
   */
  private readonly rewards: { icon: CardRewardIconView; count: CardRewardCountLabelView }[] = [];
  /** Ids of the cards whose energy is being requested. */
  private readonly claimingIds = new Set<string>();

  override onInit(): void {
    this.list = new LayeredList(this, {
      table: this.getComponentWithName('card_list', QXTableView),
      row: 'card_list_cell',
      height: ROW_HEIGHT,
      layers: LAYERS,
      // Reads the current group at each call, so a reload after a page turn gets the new cards
      // from the same list.
      items: () => this.group?.cardDatas ?? [],
      onViewCreated: (view) => {
        if (view instanceof ScrollCardBaseView) view.clickHandler = (card) => this.touch(card);
      },
    });
    this.addClickEventListenerByName('left_btn', () => this.turnTo(this.pages.index - 1));
    this.addClickEventListenerByName('right_btn', () => this.turnTo(this.pages.index + 1));
    this.addClickEventListenerByName('return', () => this.viewController?.hideView());
  }

  override onOpen(pages?: GroupPages): void {
    this.pages = pages ?? { groupDatas: [], index: 0 };
    this.refresh();
    // Registered at each opening and removed in onClose. Without that pairing, a view that is
    // opened again would handle each event twice.
    this.addEventListener(EventName.CARD_VIEW_UPDATE, (change) => {
      if (change?.groupId && change.groupId === this.group?.id) this.refreshCard(change.cardId);
    });
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, (change) => {
      const cards = CardController.instance;
      // Only the end of the season matters here: it can turn the group into one of a past season,
      // which changes the background and hides the reward.
      if (change?.type === cards?.activityType && !cards?.cardActivityValid) this.refresh();
    });
  }

  override onClose(): void {
    // 2 is the position of card_icon in LAYERS, counted from 0. If the order of the layers
    // changes, this number must change too, or the instanceof check skips the views and no picture
    // is cleared.
    for (const view of this.list?.viewsIn(2) ?? []) if (view instanceof ScrollCardIconView) view.clearCardIcon();
    this.removeEventListener(EventName.CARD_VIEW_UPDATE);
    this.removeEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE);
    // Sent without a group id, which makes the album page refresh its list without singling out a
    // group.
    this.eventManager?.dispatchEvent(EventName.CARD_VIEW_UPDATE);
  }

  /**
   * Handles a tap on a card. Claims the energy of a new card. For a missing card of the season, opens the card market
   * if it is open. Otherwise enlarges the card.
   */
  touch(card: CardData): void {
    // The order of the cases matters. A locked card of a past season, a locked permanent card and
    // a locked card while the market is closed all fall through to the last case.
    if (card.isUnlocked()) void this.claimEnergy(card);
    else if (card.isLocked() && card.isMatchCard() && !this.isHistory && this.isMarketOpen) {
      Entry.getController('MarketViewController')?.showView({ cardDatas: [card], type: MARKET_FROM_GROUP });
    } else this.showLargeCard(card);
  }

  rectOf(card: CardData | undefined): Rect | undefined {
    // The backmost layer stands for the whole card. Without a node for it there is no position,
    // and the result is undefined.
    const position = card && this.isActive() && this.viewsOf(card)[0]?.node?.worldPosition;
    return position ? rectAround(position, CARD_SIZE.width, CARD_SIZE.height) : undefined;
  }

  private get group(): CardGroupData | undefined {
    return this.pages.groupDatas[this.pages.index];
  }

  /** True if the group belongs to a past season. */
  private get isHistory(): boolean {
    const { group } = this;
    // A permanent group is not history, whatever its matchId. Without a running CardController,
    // curMatchId is undefined, and a season's group with an id counts as past.
    return group?.isMatchGroup() === true && group.matchId !== CardController.instance?.curMatchId;
  }

  private get isMarketOpen(): boolean {
    return Entry.getController('MarketViewController')?.marketIsOpen() ?? false;
  }

  private viewsOf(card: CardData): readonly ScrollCardBaseView[] {
    // indexOf compares objects, not ids, so the card must be the very object held by the group. A
    // card of another page gives -1.
    const views = this.list?.viewsAt(this.group?.cardDatas.indexOf(card) ?? -1) ?? [];
    return views.filter((view) => view instanceof ScrollCardBaseView);
  }

  private turnTo(index: number): void {
    const group = this.pages.groupDatas[index];
    // This is also the range check: the left button on page 0 asks for index -1, and the right
    // button on the last page asks for the length of the list.
    if (!group) return;
    if (group.isLocked()) {
      const isCommission = CardHelper.isEntrustGroupCard(group);
      TipsManager.instance?.show(isCommission ? 'card_group_needs_errand' : 'card_group_next_needs_level');
    } else {
      this.pages = { ...this.pages, index };
      this.refresh();
    }
  }

  private refresh(): void {
    const { group, isHistory, pages } = this;
    const title = this.getComponentWithName('title', i18nLabel);
    if (title) title.string = group?.name ?? '';
    // With three groups, index 0 shows only the right button, index 1 both and index 2 only the
    // left one. With no groups, 0 < -1 is false and both are hidden.
    this.setNodeActive('left_btn', pages.index > 0);
    this.setNodeActive('right_btn', pages.index < pages.groupDatas.length - 1);
    const [background, backgroundFrame] = [this.getComponentWithName('bg', Sprite), isHistory ? 'bg_history' : 'bg'];
    if (background) background.spriteFrame = this.getSpriteFrameWithName(backgroundFrame);
    this.setNodeActive('readers', (group?.cardDatas.length ?? 0) <= MAX_CARDS_WITH_PICTURE);
    this.showRewards();
    this.showPrompt();
    this.list?.reload();
    this.list?.table.scrollToContentOffset({ x: 0, y: 0 });
    // Not awaited: the new content is already in place while the flip plays over it.
    void this.turnPage();
  }

  private refreshCard(cardId: string | undefined): void {
    const card = this.group?.cardDatas.find(({ id }) => id === cardId);
    // A change without a card id, or with one that is not in this group, is taken as a change of
    // the group itself and redraws only the rewards.
    if (card) for (const view of this.viewsOf(card)) view.refresh();
    else this.showRewards();
  }

  private async turnPage(): Promise<void> {
    const page = this.getComponentWithName('page_spine', Skeleton);
    if (!page) return;
    page.node.active = true;
    playSound(AudioPath.CARD_COVER_FLIP);
    // After 'stopped' the node stays active, because a newer call may be playing its own flip on
    // the same node. The validity check covers a page destroyed during the animation.
    if ((await page.play(this.isHistory ? 'idle2' : 'idle')) !== 'stopped' && page.isValid) page.node.active = false;
  }

  private showRewards(): void {
    const { group, isHistory } = this;
    // A past season's group shows neither the reward nor the mark for completion. For other
    // groups, isRewarded decides which of the two is visible.
    const isOpen = group !== undefined && !isHistory;
    const isUnclaimed = isOpen && !group.isRewarded();
    this.setNodeActive('reward_bg', isOpen);
    this.setNodeActive('reward_container', isUnclaimed);
    this.setNodeActive('reward_title', isUnclaimed);
    this.setNodeActive('complete_container', isOpen && group.isRewarded());
    const rewards = isOpen ? FunctionsUtils.convertConfigPropsToPbDatas(group.rewardPropId) : [];
    // Going from a group with three rewards to one with two creates nothing and hides the third
    // cell. Going back shows it again.
    while (this.rewards.length < rewards.length) this.rewards.push(this.createRewardCell());
    for (const [i, { icon, count }] of this.rewards.entries()) {
      for (const view of [icon, count]) {
        if (rewards[i]) view.show();
        else view.hide();
        view.updateView(rewards[i]);
      }
    }
  }

  private createRewardCell() {
    const [icon, count] = [new CardRewardIconView(this), new CardRewardCountLabelView(this)];
    for (const [view, template, position] of [
      [icon, 'reward_icon', 'reward_icon_container'],
      [count, 'reward_count', 'reward_count_label_container'],
    ] as const) {
      const prefab = this.getPrefabWithName(template);
      if (!prefab) throw new Error(`${this.viewClassName} needs a prefab "${template}", but has none.`);
      // Binding comes first because the next line reads boundNode.
      view.bindNode(instantiate(prefab));
      this.getNodeWithName(position)?.addChild(view.boundNode);
    }
    return { icon, count };
  }

  private showPrompt(): void {
    const { group } = this;
    this.setNodeActive('prompt', group?.isActivityGroup() ?? false);
    this.setNodeActive('prompt_chef', group?.groupLevel === ActCardGroupLevel.CHEF);
    this.setNodeActive('prompt_entrust', group?.groupLevel === ActCardGroupLevel.ENTRUST);
  }

  /** Claims the energy of a new card, then animates it to the status bar. */
  private async claimEnergy(card: CardData): Promise<void> {
    // Read before the request, so the animation shows the amount that was on offer at the tap.
    const { id, powerReward } = card;
    // A second tap on the same card is dropped while its request runs, but other cards can be
    // claimed at the same time.
    if (this.claimingIds.has(id)) return;
    this.claimingIds.add(id);
    try {
      // Any other result than the requested id ends the claim without an animation. The id is
      // removed in each case, also after an error, so the player can tap again.
      if ((await CardController.requestCardUnlockReward(id, card.isMainCard())) !== id) return;
    } finally {
      this.claimingIds.delete(id);
    }
    CardController.instance?.refreshRedDot();
    // The red dot is refreshed even if the player has closed the page during the request. The
    // animation needs the open page.
    if (!this.isActive()) return;
    // Looked up after the request, because the player may have scrolled or turned the page in the
    // meantime.
    const views = this.viewsOf(card);
    const from = views[0]?.node?.worldPosition;
    const energy = createReward(EnRewardType.REWARD_TYPE_POWER, '', powerReward);
    if (from) FunctionsUtils.playAddResAnimation(energy, from);
    for (const view of views) view.onReward();
  }

  private showLargeCard(card: CardData): void {
    const large = Entry.getController('GiveCardViewController');
    const views = this.viewsOf(card);
    const from = views[0]?.node?.worldPosition;
    // Leaves before anything is hidden, so the small card stays visible if it cannot be enlarged.
    if (!large || !from) return;
    large.showCard(card, from, () => {
      // The callback brings back the same views that are hidden below. They may have been
      // destroyed by then, hence the check.
      for (const view of views) if (view.isValid()) view.showView();
    });
    for (const view of views) view.hideView();
  }
}
