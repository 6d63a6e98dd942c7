import { countDown } from '#activity/kit/widgets/countDown';
import { startGuide } from '#common/guides';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { showRewards } from '#common/rewards/showRewards';
import { ProgressBar } from '#engine/components/ProgressBar';
import { ScrollView } from '#engine/components/ScrollView';
import { Sprite } from '#engine/components/Sprite';
import type { Rect } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { isCloseButton } from '#framework/views/isCloseButton';
import { playSkippable } from '#framework/views/playSkippable';
import { RewardManager } from '#shell/rewards/RewardManager';
import { type DreamActivityController, isLargeGift } from './DreamActivityController';
import type { DreamActivityViewController, DreamOpening } from './DreamActivityViewController';
import { DreamNode } from './DreamNode';
import { Horse, STEP_SECONDS } from './Horse';

/** Distance between a gift and the upper edge of the scroll view after scrolling to the gift. */
const SCROLL_MARGIN = 150;
/** Duration of the scrolling from the end of the path to the next large gift. */
const TOUR_SECONDS = 7;

/**
 * The page of the dream path. A horse walks to the gifts that the player has newly reached. The gifts are saved before
 * it starts, so the page can close at any moment.
 */
@registerClass('DreamActivityView')
export class DreamActivityView extends BaseView<'remote/-activity/-dream/main/prefab/dream_activity_view'> {
  private readonly horse = new Horse(this);
  /** The gifts, from the beginning of the path to its end. */
  private nodes: readonly DreamNode[] = [];
  private inGuide = false;

  override onInit(): void {
    const { rules } = this;
    const slots = this.getNodeWithName('node_base_container')?.children ?? [];
    this.nodes = (rules?.nodes ?? []).flatMap((row, i) => {
      const slot = slots[i];
      return slot
        ? [new DreamNode(this, row, slot, rules?.rewardsOf(row)[0], (node) => this.showNeededStars(node))]
        : [];
    });
    countDown(this, rules?.activity);
    this.addClickEventListenerByName('go_btn', () => this.page?.goToBoard());
    this.addClickEventListenerByName('close_btn2', () => this.page?.hideView());
  }

  override onOpen({ showViewType, inGuide = false }: DreamOpening = { showViewType: 'a' }): void {
    if (!this.isOpening) return;
    this.inGuide = inGuide;
    this.horse.stand(this.nodeOf(this.rules?.lastClaimedGift?.id)?.position);
    this.refresh();
    void this.scrollToGift();
    trackEvent('lifecycle_open', { lifecycle_open_type: showViewType });
  }

  override onOpenAnimationComplete(): void {
    void this.showNewGifts();
  }

  getGoBoardBtnRect(): Rect | undefined {
    return this.getNodeWithName('go_btn')?.visibleWorldBounds;
  }

  /** Adds an instance of one of the page's prefabs. */
  addInstance(template: string, parent: Node | undefined): Node | undefined {
    const prefab = this.getPrefabWithName(template);
    if (!prefab || !parent) return undefined;
    const node = instantiate(prefab);
    parent.addChild(node);
    return node;
  }

  private get page(): DreamActivityViewController | undefined {
    return Entry.getController('DreamActivityViewController');
  }

  private get rules(): DreamActivityController | undefined {
    return Entry.getController('DreamActivityController');
  }

  private nodeOf(id: string | undefined): DreamNode | undefined {
    return this.nodes.find(({ row }) => row.id === id);
  }

  private async showNewGifts(): Promise<void> {
    await this.collectGifts();
    if (this.inGuide && this.isActive()) await this.showWholePath();
  }

  /**
   * Grants the newly reached gifts and lets the horse walk to them. Small gifts are shown one by one. If a large one is
   * among them, all are shown together at the end.
   */
  private async collectGifts(): Promise<void> {
    const taken = this.rules?.claimDueGifts().flatMap(({ id }) => this.nodeOf(id) ?? []) ?? [];
    if (!taken.length) return;
    const hasBig = taken.some(({ row }) => isLargeGift(row));
    await blockInput(async () => {
      for (const node of taken) {
        if (!this.isActive()) return;
        await Promise.all([this.horse.walkTo(node.position), this.keepInSight(node)]);
        if (!hasBig) this.showGift(node);
      }
    });
    if (!this.isActive()) return;
    this.horse.stand();
    this.refresh();
    if (!hasBig) return;
    await showRewards(taken.flatMap(({ row }) => this.rules?.rewardsOf(row) ?? []));
    if (this.isActive()) await this.scrollToGift(1);
  }

  private showGift(node: DreamNode): void {
    if (!this.isActive()) return;
    FunctionsUtils.playGetRewardAnimation(node.reward, node.slot.worldPosition);
    node.show('taken', true);
  }

  /** Scrolls from the end of the path to the next large gift. A touch skips the animation. */
  private async showWholePath(): Promise<void> {
    const wait = () => delayPromise(0.5);
    const path = this.getComponentWithName('scroll_view', ScrollView);
    await playSkippable(
      this,
      [() => path?.scrollTo({ y: 0 }), wait, () => this.scrollToGift(TOUR_SECONDS), wait],
      () => void this.scrollToGift(),
      isCloseButton,
    );
    if (this.isActive()) startGuide('checkDreamToBoardGuide');
  }

  private refresh(): void {
    const { rules } = this;
    if (!rules) return;
    const { lastClaimedGift, due, giftProgress, data } = rules;
    for (const node of this.nodes) {
      const { id } = node.row;
      const state = rules.isTaken(id) ? 'taken' : due.some((each) => each.id === id) ? 'reached' : 'locked';
      node.show(state, lastClaimedGift?.id === id);
    }
    const bar = this.getComponentWithName('progress_bg', ProgressBar);
    if (bar) bar.progress = giftProgress.bar;
    this.setText('progress_text', `${giftProgress.done}/${giftProgress.total}`);
    this.setText('value', data?.value ?? 0);
    RewardManager.showReward(
      this.getComponentWithName('reward', Sprite),
      giftProgress.gift && rules.rewardsOf(giftProgress.gift)[0],
    );
  }

  private async scrollToGift(seconds = 0): Promise<void> {
    const gift = this.nodeOf(this.rules?.giftProgress.gift?.id);
    if (gift) await this.scrollTo(gift, seconds);
  }

  private async scrollTo({ position, height }: DreamNode, seconds: number): Promise<void> {
    const path = this.getComponentWithName('scroll_view', ScrollView);
    const whole = path?.content?.height ?? 0;
    await path?.scrollTo({ y: whole - (position.y + height / 2 + SCROLL_MARGIN) }, seconds, 'linear');
  }

  /** Scrolls to the gift if it is above the visible part of the path, or close to the upper edge. */
  private async keepInSight(node: DreamNode): Promise<void> {
    const path = this.getComponentWithName('scroll_view', ScrollView);
    if (!path?.content) return;
    const top = path.content.height - path.offset.y;
    if (node.position.y + SCROLL_MARGIN > top) await this.scrollTo(node, STEP_SECONDS);
  }

  private showNeededStars({ row, buttonBounds }: DreamNode): void {
    if (buttonBounds)
      Entry.getController('DreamValuePromptViewController')?.showView({ value: row.score, box: buttonBounds });
  }
}
