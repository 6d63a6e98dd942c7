/*
 * Shows the merge board of the dumpling event, where dough becomes dumplings, finished dumplings
 * count toward milestones, and the reached milestone is exchanged for its reward. The counts
 * belong to the event controller; the page remembers only what is on display and what is still
 * being animated. Finished dumplings are handed in at once, while their animations wait in a queue
 * and bring the milestone row from the old state to the new one. `showSavedState` draws everything
 * from the saved data without animation, and therefore must run before new dumplings are handed
 * in.
 */
import { MiniBoardPage, type MiniBoardStyle } from '#activity/kit/board/MiniBoardPage';
import { eventPack } from '#activity/kit/eventPack';
import { countDown } from '#activity/kit/widgets/countDown';
import type { MergeResult } from '#board/rules/MergeResult';
import { CustomBGType } from '#board/view/cells/CustomBGType';
import { cheerOnce } from '#common/cheerOnce';
import { guideManager, startGuide } from '#common/guides';
import { showRewards } from '#common/rewards/showRewards';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import type { Rect } from '#engine/math';
import { TouchEvent } from '#engine/Touches';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import { playSound } from '#framework/sound/playSound';
import { playSkippable } from '#framework/views/playSkippable';
import { TipsManager } from '#framework/views/TipsManager';
import { LabelChangeAnimation } from '#framework/widgets/LabelChangeAnimation';
import { paintButton } from '#framework/widgets/paintButton';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { EnActivityType } from '#schema/pb';
import { MilestoneRow } from './MilestoneRow';
import type { YuanXiaoBoardViewController } from './YuanXiaoBoardViewController';
import { FINISHED_DUMPLING, type YuanXiaoController } from './YuanXiaoController';

const EVENT = EnActivityType.ACTIVITY_TYPE_YUAN_XIAO;
/** Key of a stored number: how many times this page can still open the event's pack automatically today. */
const PACK_OFFERS_KEY = 'yuan_xiao_pop_gift_counts';
/** Seconds for counting up to the new reward, and then for hiding the light effect. */
const [COUNT_SECONDS, FADE_SECONDS] = [1, 0.5];

/** The page of the dumpling event, with its merge board. */
@registerClass('YuanXiaoBoardView')
export class YuanXiaoBoardView extends MiniBoardPage<'remote/-activity/-yuanxiao/board/prefab/yuan_xiao_board_view'> {
  protected readonly style: MiniBoardStyle = {
    cells: CustomBGType.YUANXIAO,
    gap: 4,
    // Both tweens run at the same time. Growing and shrinking takes 1 second and the flight 1.2
    // seconds, so the item is back at its normal size shortly before it lands.
    animateItem(thing, { x, y }) {
      playSound(AudioPath.XIAOYUAN_FLY);
      return tween(thing).parallel(
        tween(thing).to(0.5, { scale: 1.41 }, { easing: 'sineOut' }).to(0.5, { scale: 1 }, { easing: 'sineIn' }),
        tween(thing).to(1.2, { x, y }, { easing: 'sineOut' }),
      );
    },
  };
  /**
   * Stays undefined if `onInit` finds no controller or no row node. The rest of the page then
   * works without milestone animations.
   */
  private row: MilestoneRow | undefined;
  /** Resolves when the animations for all handed-in dumplings have ended. */
  private runningAnimations: Promise<unknown> = Promise.resolve();
  /** Counts the seconds on this page, to open the pack automatically after a while. */
  private secondsSinceOffer = 0;
  /**
   * Energy of the reached milestone as it was last drawn. Only `showSavedState` sets it, so during
   * the animations it still holds the old amount, from which `animateReward` counts up.
   */
  private shownReward = 0;

  override onInit(): void {
    super.onInit();
    const [{ rules }, row] = [this, this.getNodeWithName('reward_layout')];
    if (rules && row) this.row = new MilestoneRow(row, rules.milestones);
    countDown(this, rules?.activity);
    this.addEventListener(EventName.UP_STUFF_VALUE, () => this.showDough());
    this.loopCall(1, 1, () => this.offerPack());
    // Registered with the page as its owner, so that `onDestroy` can remove it. A touch anywhere
    // on the screen hides the hint about dough.
    engine.touches.screen.on(TouchEvent.Start, () => this.setNodeActive('stuff_tip', false), this);
    this.addClickEventListenerByName('make_btn', () => this.makeDumpling());
    this.addClickEventListenerByName('collect_btn', () => {
      PlatformManager.instance.platform?.vibrate(VibrateType.Light);
      this.page?.goToBoard();
    });
    this.addClickEventListenerByName('exchange', () => void this.exchange());
    this.addClickEventListenerByName('tip_button', () => this.showDoughHint());
    this.addClickEventListenerByName('gift_btn', () => eventPack.open(EVENT));
    this.addClickEventListenerByName('close_btn2', () => this.page?.hideView());
    this.addClickEventListenerByName('rule_btn', () => Entry.getController('YuanXiaoRuleViewController')?.showView());
    this.addClickEventListenerByName('pass_btn', () => Entry.getController('YuanxiaoPassViewController')?.showView());
    this.addClickEventListenerByName('rank_btn', () => this.page?.openRanking());
  }

  override onOpen(): void {
    // `onOpen` is also called if the page is already open.
    if (!this.isOpening) return;
    super.onOpen();
    trackEvent('miniboard_page_open', { dumpling_num: this.rules?.dough ?? 0 });
    this.setNodeActive('gift_btn', eventPack.isOnSale(EVENT));
    this.setNodeActive('stuff_tip', true);
    // Draws the milestones before the dumplings left on the board are handed in. That happens
    // after the opening animation, so the player sees the progress move.
    this.showSavedState();
  }

  /** Hands in finished dumplings that are still on the board. */
  override onOpenAnimationComplete(): void {
    this.handInFinished();
    // The help window is considered only if the tutorial did not start, so the two do not open on
    // top of each other.
    this.afterGuide(() => startGuide('checkYuanXiaoPanelGuide') || this.page?.showHelpOnce());
  }

  override onClose(): void {
    super.onClose();
    PlayerManager.sync();
    this.rules?.dispatchDoughChange();
  }

  override onDestroy(): void {
    // The screen's touch source belongs to the engine and outlives this page. Without this call,
    // it would keep calling a destroyed page.
    engine.touches.screen.offAll(this);
  }

  /** Uses dough to place a new dumpling on the board. If the board is full, only shows a message. */
  makeDumpling(): void {
    const bowl = this.getNodeWithName('icon_tanyan');
    if (!bowl) return;
    // A full board is checked first, so the player gets the message and `addNextItem` is not
    // called. The sound plays only if an item was really added.
    if (this.board?.isBoardFull) TipsManager.instance?.show('miniboard_is_full_tips');
    else if (this.addNextItem(bowl.worldPosition)) playSound(AudioPath.MAKE_YUANXIAO);
  }

  /** Resolves when the animations for all handed-in dumplings have ended. */
  get allAnimationsEnded(): Promise<unknown> {
    // This is the queue as it is now. A later hand-in replaces the promise, so a caller that wants
    // to wait for that one too must read the property again.
    return this.runningAnimations;
  }

  /** Returns the area of a node in world coordinates, for tutorials. */
  rectOf(name: 'make_btn' | 'progress_layer'): Rect | undefined {
    return this.getNodeWithName(name)?.visibleWorldBounds;
  }

  protected onMerged({ nextItemId }: MergeResult): void {
    // Other merges only make a higher item that stays on the board, so there is nothing to hand
    // in.
    if (nextItemId === FINISHED_DUMPLING) this.handInFinished();
  }

  private get page(): YuanXiaoBoardViewController | undefined {
    return Entry.getController('YuanXiaoBoardViewController');
  }

  protected get rules(): YuanXiaoController | undefined {
    return Entry.getController('YuanXiaoController');
  }

  private handInFinished(): void {
    const pot = this.getNodeWithName('big_icon');
    // The dumplings are handed in immediately and not as part of the queue, so the saved count can
    // be ahead of the row while earlier animations still play. Without a pot node or a result, the
    // queue stays as it is.
    const handInResult = pot && this.handIn(pot.worldPosition);
    if (!handInResult) return;
    // Each hand-in is appended to the previous ones, so two quick merges never animate the same
    // row at once. The `catch` at the end keeps the promise fulfilled after an error; otherwise
    // one failed animation would make the queue skip all later ones.
    this.runningAnimations = this.runningAnimations
      .then(() => this.showHandedIn(handInResult.animationEnd))
      .catch((error: unknown) => Logger.error('The animation of a finished dumpling failed.', error));
  }

  private async showHandedIn(flights: Promise<unknown>): Promise<void> {
    await flights;
    const { row } = this;
    // The player may have closed the page during the flight. Nothing has to be made up for then,
    // because the next opening draws the saved state.
    if (!row || !this.isActive()) return;
    this.animateCook();
    // Without a new milestone, only the progress bars have to move, and they end at the saved
    // values.
    if (!row.isOutdated) {
      await row.animateBars();
      return;
    }
    // These are functions and not promises, so that a step does not begin before it is called. The
    // order matters: the bars fill up, the reached milestone lights up, its reward is counted, and
    // only then the row moves. `showSavedState` resets the row to x = 0 with the reached milestone
    // in first place, which is the same picture as at the end of the slide.
    const steps = [
      () => row.animateBars(),
      () => row.highlightReached(),
      () => this.animateReward(),
      () => row.slideToReached(),
    ];
    await playSkippable(this, steps, () => this.showSavedState());
  }

  private animateCook(): void {
    const dumpling = this.getComponentWithName('big_icon', Skeleton);
    dumpling?.setAnimation('catch');
    dumpling?.addAnimation('idle', true);
    cheerOnce(this.getComponentWithName('cook', Skeleton));
  }

  private async animateReward(): Promise<void> {
    // Counts from the amount on display to the one just reached. If 20 was shown and the new
    // milestone gives 50, the label runs from +20 to +50.
    const [from, to] = [this.shownReward, this.rules?.milestones.lastReached?.rewardCount ?? 0];
    const [light, value] = [this.getNodeWithName('light'), this.getNodeWithName('reward_value')];
    if (!light || !value) return;
    value.active = true;
    this.setNodeActive('no_reward', false);
    light.active = true;
    // The previous run shrank the light to 0, so its scale must be restored before it is shown
    // again.
    light.scale = 1;
    this.getComponentWithName('light', Skeleton)?.setAnimation('Hit3', true);
    playSound(AudioPath.YUANXIAO_REWARD);
    const label = value.getComponent(LabelChangeAnimation);
    // Not awaited, because the light waits for the same second below. The count and the wait run
    // side by side, and the light then shrinks for half a second, so the step takes 1.5 seconds.
    void label?.playAnimationWithInfo({ from, to, duration: COUNT_SECONDS, formatter: (energy) => `+${energy}` });
    await tween(light).delay(COUNT_SECONDS).to(FADE_SECONDS, { scale: 0 }).finished();
    light.active = false;
  }

  private async exchange(): Promise<void> {
    // The exchange is done before the rewards are shown, so closing the page during `showRewards`
    // does not undo it. An empty list means that there was nothing to exchange, or no controller.
    const rewards = this.rules?.exchange() ?? [];
    if (!rewards.length) {
      TipsManager.instance?.show('no_dumpling_tips');
      return;
    }
    await showRewards(rewards);
    // The page may have been closed while the rewards were on display.
    if (this.isActive()) this.showSavedState();
  }

  private showSavedState(): void {
    const { milestones } = this.rules ?? {};
    this.row?.show();
    this.setText('goal_value', `+${milestones?.goal?.rewardCount ?? 0}`);
    this.setText('goal_level', milestones?.goal?.dumplingNum ?? 0);
    this.setNodeActive('light', false);
    // A count that is still running would overwrite the text set below, for example when the
    // animations are skipped.
    this.getComponentWithName('reward_value', LabelChangeAnimation)?.stop();
    this.shownReward = milestones?.lastReached?.rewardCount ?? 0;
    this.setText('reward_value', `+${this.shownReward}`);
    this.setNodeActive('reward_value', this.shownReward > 0);
    this.setNodeActive('no_reward', !this.shownReward);
    paintButton(this.getNodeWithName('exchange'), this.shownReward ? 'gold' : 'grey');
    this.showDough();
  }

  private showDough(): void {
    const { dough = 0, price = 0 } = this.rules ?? {};
    this.setText('tang_yuan_value', dough);
    this.setText('price', price);
    // Exactly one of the two buttons applies: at a price of 5, a player with 5 dough can make a
    // dumpling, and a player with 4 is sent to collect more.
    this.setNodeActive('make_btn', dough >= price);
    this.showButtonLater('collect_btn', dough < price);
  }

  private showDoughHint(): void {
    // The pack is offered only if there is no dough at all. With some dough, even less than the
    // price, the player gets the hint.
    if (!this.rules?.dough && eventPack.isOnSale(EVENT)) eventPack.open(EVENT);
    else this.setNodeActive('stuff_tip', true);
  }

  /** Opens the event's pack automatically after some time on this page, but only a limited number of times each day. */
  private offerPack(): void {
    // Until a number is stored, the daily limit from the configuration applies.
    const left = PrefUtils.getInt(PACK_OFFERS_KEY, packNumber('dumplingPacksADay'));
    if (!this.isActive() || left <= 0 || !eventPack.isOnSale(EVENT)) return;
    // Counts only while the page is active, offers are left and the pack is on sale.
    this.secondsSinceOffer++;
    // A running tutorial delays the offer but does not stop the counter. If the limit passes
    // during a tutorial, the pack opens at the first call after it.
    if (this.secondsSinceOffer < packNumber('dumplingPackAfter') || guideManager()?.isExecuting()) return;
    // Reset before opening, so the next offer needs the full waiting time again.
    this.secondsSinceOffer = 0;
    PrefUtils.setInt(PACK_OFFERS_KEY, left - 1);
    eventPack.open(EVENT);
  }
}
