import { type HandInResult, MiniBoardPage, type MiniBoardStyle } from '#activity/kit/board/MiniBoardPage';
import { countDown } from '#activity/kit/widgets/countDown';
import { getFestivalItems } from '#board/items/festivalItems';
import { loadItemSprite } from '#board/items/itemPictures';
import type { MergeResult } from '#board/rules/MergeResult';
import { CustomBGType } from '#board/view/cells/CustomBGType';
import { guideManager, startGuide } from '#common/guides';
import { showRewards } from '#common/rewards/showRewards';
import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Rect } from '#engine/math';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { blockInput } from '#framework/views/blockInput';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { TipsManager } from '#framework/views/TipsManager';
import { Clock } from '#framework/widgets/Clock';
import { RewardManager } from '#shell/rewards/RewardManager';
import { Celebration } from './Celebration';
import { FirecrackerAnimation } from './FirecrackerAnimation';
import { BOARD_TUTORIALS } from './guides';
import { ItemLevelRow } from './ItemLevelRow';
import type { MidAutumnActivityViewController } from './MidAutumnActivityViewController';
import type { MidAutumnController } from './MidAutumnController';

/** Item level at which the packs are offered. */
const GIFT_ITEM_LEVEL = 8;
/**
 * Delay before the top item is handed in after a move without full-screen animation. During a burst, the page waits for
 * this time and tries again.
 */
const HAND_IN_DELAY_SECONDS = 0.3;
const FLOAT_DISTANCE = 10;

/**
 * The page with the mini board. The player takes items from the bag and merges them. The top item is handed in for a
 * reward.
 */
@registerClass('MidAutumnActivityView')
export class MidAutumnActivityView extends MiniBoardPage<'remote/-activity/-midautumn/activity/prefab/mid_autumn_activity_view'> {
  protected readonly style: MiniBoardStyle = { cells: CustomBGType.AUTUMN };
  private itemLevelRow: ItemLevelRow | undefined;
  private celebration: Celebration | undefined;
  private cracker: FirecrackerAnimation | undefined;
  /** Highest item level that the page has shown since it opened or since the last reward. */
  private level = 0;
  /**
   * Value of `getRewardCount` when the page last animated the reward, so that it is not animated twice. undefined until
   * the first animation after the page has opened.
   */
  private shownCount: number | undefined;
  private giftClock: Clock | undefined;

  override onInit(): void {
    super.onInit();
    const { rules } = this;
    if (!rules) return;
    this.itemLevelRow = new ItemLevelRow(
      this.getNodeWithName('progress_bar'),
      this.getNodeWithName('icon_list')?.children ?? [],
    );
    this.celebration = new Celebration(this);
    this.cracker = new FirecrackerAnimation(
      this,
      rules.firecracker,
      () => this.board,
      () => this.showLevel(),
    );
    countDown(this, rules.activity);
    this.addEventListener(EventName.NEWYEAR_BANGER_BOOM, () => this.isActive() && this.cracker?.burstIfPossible());
    this.addEventListener(EventName.MID_AUTUMN_JOIN_BOARD, () => this.showBag());
    this.addClickEventListenerByName('add', () => this.joinToBoard());
    this.addClickEventListenerByName('goto_collect', () => this.page?.goToBoard());
    this.addClickEventListenerByName('close_btn2', () => this.page?.hideView());
    this.addClickEventListenerByName('rule_btn', () =>
      Entry.getController('NewYearPassRuleViewController')?.showView(),
    );
    this.addClickEventListenerByName('rank_button', () => this.page?.openRanking());
    this.addClickEventListenerByName('holiday_button', () =>
      Entry.getController('NewYearPassCardViewController')?.showView(),
    );
    this.addClickEventListenerByName('gift_button', () => {
      trackEvent('bubble_gift_click');
      Entry.getController('MidAutumnActivityGiftViewController')?.showView();
    });
    const time = this.getNodeWithName('gift_time');
    if (time) {
      this.giftClock = new Clock(this);
      this.giftClock.bindNode(time);
      this.giftClock.timeOverCall = () => this.setNodeActive('gift_button', false);
    }
    this.addEventListener(EventName.GIFT_PACK_UP, () => this.showGift());
  }

  override onOpen(): void {
    if (!this.isOpening) return;
    super.onOpen();
    this.level = this.rules?.level ?? 0;
    this.itemLevelRow?.show(this.level);
    this.cracker?.open(packNumber('crackerHintAfter'));
    this.refresh();
  }

  override onOpenAnimationComplete(): void {
    this.handInTopItem();
    const count = this.rules?.record?.bag.count ?? 0;
    const tour = this.isNewBoard ? BOARD_TUTORIALS[count - 1] : undefined;
    const isNew = BOARD_TUTORIALS.every((each) => !guideManager()?.isGuideCheckerExecuted(each));
    if (!isNew) return;
    if (tour) this.afterGuide(() => startGuide(tour));
    // If neither tutorial fits the board, marks one as finished. This also prevents the other one in later event runs.
    else guideManager()?.finishGuide(BOARD_TUTORIALS[0]);
  }

  override onClose(): void {
    super.onClose();
    this.shownCount = undefined;
    this.celebration?.close();
    PlayerManager.sync();
  }

  /** Moves the next item from the bag to the board. Called by the button and by the tutorial. */
  joinToBoard(): void {
    const add = this.getNodeWithName('add');
    if (!add) return;
    if (this.board?.isBoardFull) TipsManager.instance?.show('tishi_qpfull');
    else if (this.addNextItem(add.worldPosition)) void this.showLevel();
  }

  closeAnimation(): void {
    this.celebration?.close();
  }

  // World bounds of a node that a tutorial points at.

  rectOf(name: 'add' | 'continue' | 'progress_layer' | 'goto_collect' | 'gift_button'): Rect | undefined {
    return this.getNodeWithName(name)?.visibleWorldBounds;
  }

  protected onMerged({ dragItem, targetGrid }: MergeResult): void {
    const { rules, board, cracker } = this;
    if (!rules || !board || !targetGrid) return;
    if (rules.firecracker.shortenFuse(dragItem?.itemId)) void cracker?.animateFlame(board.toWorld(targetGrid.center));
    else cracker?.burstIfPossible();
    void this.showLevel();
  }

  private get page(): MidAutumnActivityViewController | undefined {
    return Entry.getController('MidAutumnActivityViewController');
  }

  protected get rules(): MidAutumnController | undefined {
    return Entry.getController('MidAutumnController');
  }

  /** True if the board has only two items, both of level 1, as at the start. */
  private get isNewBoard(): boolean {
    const first = getFestivalItems()[0]?.id;
    const itemIds = this.boardData?.gameBoard.boardGrids.flatMap(({ item }) => item?.itemId ?? []) ?? [];
    return itemIds.length === 2 && itemIds.every((id) => id === first);
  }

  /** Shows the highest item level. Until the first reward is claimed, each new level has a full-screen animation. */
  private async showLevel(): Promise<void> {
    const { rules, itemLevelRow, level: before } = this;
    const level = rules?.level ?? 0;
    this.level = Math.max(level, before);
    const light = getFestivalItems()[level - 1];
    const isNew = level > before && before > 0 && rules?.record?.getRewardCount === 0;
    if (!isNew || !light) {
      itemLevelRow?.show(level);
      this.showGift();
      this.delayCall(HAND_IN_DELAY_SECONDS, () => this.handInTopItem());
      return;
    }
    await blockInput(async () => itemLevelRow?.animateTo(level));
    if (!this.isActive()) return;
    await this.celebration?.show(light.id, light.name, light.id === rules.topItemId);
    if (!this.isActive()) return;
    if (level === GIFT_ITEM_LEVEL) {
      this.showGift();
      if (this.getNodeWithName('gift_button')?.active) startGuide('MidAtumnBubbleChecker');
    }
    this.handInTopItem();
  }

  /** Hands in the top item, if there is one. Its reward is saved before the animation. */
  private handInTopItem(): void {
    if (this.cracker?.isBusy) {
      this.delayCall(HAND_IN_DELAY_SECONDS, () => this.handInTopItem());
      return;
    }
    const place = this.getNodeWithName('award_container');
    const handInResult = place && this.handIn(place.worldPosition);
    if (handInResult) void this.showReward(handInResult);
  }

  private async showReward({ rewards, animationEnd }: HandInResult): Promise<void> {
    await animationEnd;
    await showRewards(rewards);
    if (!this.isActive()) return;
    this.level = this.rules?.level ?? 0;
    this.itemLevelRow?.show(this.level);
    this.refresh();
  }

  private refresh(): void {
    this.showBag();
    this.showGift();
    const rewards = this.rules?.nextRewards ?? [];
    this.getNodeWithName('award_container')?.children.forEach((node, place) => {
      const reward = rewards[place];
      node.active = reward !== undefined;
      if (!reward) return;
      RewardManager.showReward(node.child('icon')?.getComponent(Sprite), reward);
      const count = node.child('count')?.getComponent(Label);
      if (count) count.text = `×${reward.amount}`;
    });
    this.animateNextReward();
  }

  /** Animates the reward if the page has not shown it yet. */
  private animateNextReward(): void {
    const [place, count] = [this.getNodeWithName('award_container'), this.rules?.record?.getRewardCount];
    if (!place || count === this.shownCount) return;
    this.shownCount = count;
    engine.tweens.stopAllByTarget(place);
    place.scale = 0;
    tween(place).to(0.5, { scale: 1.2 }).to(0.5, { scale: 1 }).start();
  }

  private showBag(): void {
    const { bag } = this.rules?.record ?? {};
    const id = bag?.firstItemId;
    this.setNodeActive('add', id !== undefined);
    this.showButtonLater('goto_collect', id === undefined);
    this.setText('number', bag?.count ?? 0);
    const sprite = this.getComponentWithName('add_icon', Sprite);
    if (id && sprite) void showPictureWhenLoaded(sprite, () => loadItemSprite(id));
  }

  private showGift(): void {
    const gift = Entry.getController('MidAtumnBubbleGiftController');
    const isShown = gift?.isShowingGift() ?? false;
    const wasShown = this.getNodeWithName('gift_button')?.active;
    this.setNodeActive('gift_button', isShown);
    if (!isShown || wasShown) return;
    const button = this.getNodeWithName('gift_button');
    if (button) {
      engine.tweens.stopAllByTarget(button);
      tween(button)
        .by(1, { y: FLOAT_DISTANCE }, { easing: 'sineInOut' })
        .by(1, { y: -FLOAT_DISTANCE }, { easing: 'sineInOut' })
        .repeatForever()
        .start();
    }
    trackEvent('bubble_gift_show');
    this.giftClock?.setTimeOutByWhatTime(gift?.endTime ?? 0);
  }
}
