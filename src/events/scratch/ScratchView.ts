import { countDown } from '#activity/kit/widgets/countDown';
import { guideManager, startGuide } from '#common/guides';
import { playGetRewardAnimation } from '#common/rewards/itemTargets';
import { showRewards } from '#common/rewards/showRewards';
import { Rect } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { FrameworkEvent } from '#framework/constants/FrameworkDefine';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { delayPromise } from '#framework/utils/GameUtils';
import { pick, shuffle } from '#framework/utils/lists';
import { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { TipsManager } from '#framework/views/TipsManager';
import { getVideoManager } from '#platform/ad/rewardedVideos';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import type {} from '#store/eventPacks/register';
import { CardBoard } from './CardBoard';
import { CardEffects } from './CardEffects';
import { CardInfo } from './CardInfo';
import { CommonViewType } from './CommonInfoViewController';
import { finishOrDoubleTap } from './finishOrDoubleTap';
import { offerCoins } from './offerCoins';
import type { ScratchCell } from './ScratchCell';
import { rewardsOfRow, type ScratchController } from './ScratchController';
import { isBig } from './ScratchData';
import { ScratchViewOpenType } from './ScratchDefine';

/** Seconds until a hint points at a covered cell. */
const HINT_DELAY_SECONDS = 3;
/** Pause in which the player can see the open cells. */
const REWARD_PAUSE_SECONDS = 1;
const NOWHERE = new Rect(0, 0, 0, 0);
/** Values for reports that say from where the packs were opened. */
const PackTrigger = { Package: 1, Counter: 2, NoCoins: 3 } as const;

const packs = () => Entry.getController('ActivityGiftpackViewController');
const ask = async (type: CommonViewType, ...parameters: readonly string[]): Promise<boolean> =>
  (await Entry.getController('CommonInfoViewController')?.ask(type, ...parameters)) ?? false;

/**
 * The page with the scratch card. Rewards and new cards are saved before they are animated, so the page can close at
 * any time.
 */
@registerClass('ScratchView')
export class ScratchView extends BaseView<'remote/-activity/-scratch/main/prefab/scratch_view'> {
  /**
   * True while the page opens all remaining cells, replaces the card, or shows a big prize. The event's packs are not
   * offered automatically then.
   */
  isBusy = false;
  private card: CardBoard | undefined;
  private readonly cardInfo = new CardInfo(this);
  private readonly effects = new CardEffects(this);
  private hintTimer = 0;
  private hintCell: ScratchCell | undefined;

  override onInit(): void {
    this.card = new CardBoard(this, (cell) => void this.open(cell));
    countDown(this, this.rules?.activity);
    this.addEventListener(EventName.UP_RES, () => this.cardInfo.showCoins());
    this.addEventListener(EventName.USER_DATA_UPDATE, () => this.cardInfo.showCoins());
    this.addEventListener(FrameworkEvent.HideView, () => this.startHintTimer());
    this.addEventListener(FrameworkEvent.OpenView, (view) => view === 'ActivityGiftpackView' && this.stopHint());
    this.addClickEventListenerByName('all_reward', () => void this.openAll());
    this.addClickEventListenerByName('refresh', () => void this.requestNewCard());
    this.addClickEventListenerByName('coin_res', () => offerCoins(PackTrigger.Counter));
    this.addClickEventListenerByName('package', () => packs()?.showView({ triggerType: PackTrigger.Package }));
    this.addClickEventListenerByName('rule_btn', () => Entry.getController('ScratchRuleViewController')?.showView());
    this.addClickEventListenerByName('record', () =>
      Entry.getController('ScratchGetRewardInfoViewController')?.showView(),
    );
    this.addClickEventListenerByName('pass_card', () =>
      Entry.getController('ScratchPassCardViewController')?.showView(),
    );
    this.addClickEventListenerByName('close_btn2', () => this.viewController?.hideView());
  }

  override onOpen(openedBy = ScratchViewOpenType.MAIN): void {
    // Does nothing if the page was already open, because `onOpen` is called in this case, too.
    if (!this.isOpening) return;
    this.isBusy = false;
    packs()?.onStartCountTime();
    this.rules?.checkRefreshData();
    this.showCard();
    this.setNodeActive('package', packs()?.isShowActivityBtn() ?? false);
    trackEvent('scratch_activity_open', {
      open_type: openedBy,
      current_resource_num: this.rules?.scratchCoinCount ?? 0,
    });
  }

  override onOpenAnimationComplete(): void {
    this.startHintTimer();
    if (!startGuide('checkScratchGuide')) this.showNewLevels();
  }

  override onClose(): void {
    packs()?.onStopCountTime();
    this.stopHint();
    this.card?.stopAnimations();
    this.effects.stopAnimations();
  }

  override onDestroy(): void {
    this.card?.clear();
  }

  // World bounds of the first cell, for the tutorial.

  getFirstGridRect(): Rect {
    return this.card?.cells[0]?.boundNode.visibleWorldBounds ?? NOWHERE;
  }

  /**
   * World bounds of the cell that the hint points at, or empty bounds while the page is not visible. The hint points at
   * the same cell until the cell is open.
   */
  getAnyScratchGridRect(): Rect {
    if (!this.isActive()) return NOWHERE;
    if (!this.hintCell || this.hintCell.rewardId) this.hintCell = pick(this.card?.coveredCells ?? [])[0];
    return this.hintCell?.boundNode.worldBounds ?? NOWHERE;
  }

  /** Opens the first cell for the tutorial, and then the help window. */
  scratchFirstGrid(): void {
    const [first] = this.card?.cells ?? [];
    if (first) void this.open(first, () => Entry.getController('ScratchRuleViewController')?.showView());
  }

  private get rules(): ScratchController | undefined {
    return Entry.getController('ScratchController');
  }

  private showCard(): void {
    const data = this.rules?.scratchData;
    if (data) this.card?.show(data);
    this.cardInfo.show();
  }

  /** Opens one cell for one coin. */
  private async open(cell: ScratchCell, then?: () => void): Promise<void> {
    const { rules, card } = this;
    if (!rules || !card || cell.rewardId) return;
    if (!rules.scratchCoinCount) return this.showNoCoins();
    const found = rules.takeReward(cell.x, cell.y);
    if (!found) return;
    const isLast = !rules.canReward;
    this.stopHint();
    if (await blockInput(() => finishOrDoubleTap(card.open(cell, found)))) card.stopAnimations();
    this.cardInfo.showPrice();
    if (isBig(found)) await this.showBigPrize(found);
    else {
      playGetRewardAnimation(cell.reward, cell.boundNode.worldPosition);
      if (isLast || then) await blockInput(() => delayPromise(REWARD_PAUSE_SECONDS));
    }
    if (!this.isActive()) return;
    then?.();
    if (isLast) await this.changeCard();
    else this.startHintTimer();
    if (isBig(found) && !isLast && (await ask(CommonViewType.GET_REWARD_AND_REFRESH))) await this.takeNewCard();
  }

  private async showBigPrize(found: string): Promise<void> {
    this.isBusy = true;
    await blockInput(() => this.effects.showPrize());
    this.isBusy = false;
    if (this.isActive()) await showRewards(rewardsOfRow(found));
  }

  /** Opens all remaining cells at once, after a prompt. */
  private async openAll(): Promise<void> {
    const { rules, card } = this;
    if (!rules || !card) return;
    const price = rules.allTakeConsume;
    if (rules.scratchCoinCount < price) return this.showNoCoins();
    const isFound = rules.scratchData?.hadGotPrize;
    const question = isFound ? CommonViewType.GET_REWARD_AND_SCRATCH : CommonViewType.SCREATCH;
    if (!(await ask(question, String(price)))) return;
    const opened = shuffle(rules.takeAllReward());
    if (!opened.length) return;
    const cells = opened.flatMap(({ x, y, configId = '' }) =>
      card.cells.filter((cell) => cell.x === x && cell.y === y).map((cell) => [cell, configId] as const),
    );
    this.isBusy = true;
    this.stopHint();
    await blockInput(async () => {
      let isOver = false;
      isOver = await finishOrDoubleTap(card.openAll(cells, () => isOver));
      card.stopAnimations();
      for (const [cell, found] of cells) cell.setReward(found);
      if (cells.some(([, found]) => isBig(found))) await this.effects.showPrize();
    });
    if (this.isActive()) await showRewards(cells.flatMap(([, found]) => rewardsOfRow(found)));
    if (this.isActive()) await blockInput(() => delayPromise(REWARD_PAUSE_SECONDS));
    if (this.isActive()) await this.changeCard();
    this.isBusy = false;
  }

  /** Gets a new card. If it is not free, asks the player first. */
  private async requestNewCard(): Promise<void> {
    const { rules } = this;
    if (!rules) return;
    // Read before the prompt. Otherwise the price could change from a video to diamonds while the prompt is open.
    const price = rules.cardPrice;
    if (price !== 'free' && !(await ask(CommonViewType.GET_NOREWARD_AND_REFRESH))) return;
    if (price === 'free') await this.takeNewCard();
    else if (price === 'video') this.watchVideoForCard();
    else if (rules.buyCard(price)) await this.changeCard();
    else {
      Entry.getController('GiftPackViewController')?.showSYLB();
      TipsManager.instance?.show('tishi_nodiamond');
    }
  }

  private watchVideoForCard(): void {
    getVideoManager()?.showRewardAd(RewardAdSpot.ScratchRefresh, (watched) => {
      if (watched) void this.takeNewCard();
      else TipsManager.instance?.show('ad_loading_01');
    });
  }

  private async takeNewCard(): Promise<void> {
    this.rules?.refreshScratchData();
    await this.changeCard();
  }

  /** Plays the transition to the new card. If no new card has been drawn yet, draws it first. */
  private async changeCard(): Promise<void> {
    this.rules?.checkRefreshData();
    if (!this.isActive()) return;
    this.isBusy = true;
    this.stopHint();
    await blockInput(() => this.effects.changeCard(() => this.showCard()));
    this.isBusy = false;
    this.startHintTimer();
  }

  private async showNoCoins(): Promise<void> {
    if (await ask(CommonViewType.NO_COIN)) offerCoins(PackTrigger.NoCoins);
  }

  /**
   * Opens the page of the pass if the player has reached more than two of its levels and has unclaimed rewards there.
   */
  private showNewLevels(): void {
    const pass = Entry.getController('ScratchPassCardViewController');
    if (pass?.isOnline && pass.isHasUnGeted() && pass.reachedLevels > 2) pass.showView();
  }

  private startHintTimer(): void {
    this.stopHint();
    if (this.isBusy || !this.isActive()) return;
    this.hintTimer = this.delayCall(HINT_DELAY_SECONDS, () => startGuide('checkScratchPromptGuide'));
  }

  private stopHint(): void {
    this.timerManager?.cancel(this.hintTimer);
    guideManager()?.finishGuideById('220011');
  }
}
