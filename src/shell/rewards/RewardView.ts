/*
 * Runs the reward window from the falling box to the moment the rewards leave for their targets.
 * `onOpen` prepares skeletons and cells and starts the box animation. From there the box skeleton
 * sets the pace: its signals run `nextStep`, which is first `showRewards` and, after a tap,
 * `hideRewards`. When the box has disappeared, the cells start towards their targets and the
 * controller hides the window. `animating` blocks taps during these phases, and `onClose` puts the
 * cells aside for the next opening.
 */
import type { PopupOptions } from '#common/rewards/FunctionsUtils';
import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { StencilMask } from '#engine/components/StencilMask';
import { engine } from '#engine/Engine';
import { instantiate } from '#engine/prefab/instantiate';
import { type Touch, TouchEvent } from '#engine/Touches';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import type { RewardItem as Reward } from '#schema/pb';
import { RewardSpineName } from './RewardDefine';
import { RewardItem } from './RewardItem';
import type { RewardViewController } from './RewardViewController';
import { rewardGrid, SHOWN_CELLS } from './rewardGrid';

/**
 * The controller passes this to `showView`, and it arrives in `onOpen`.
 */
interface RewardViewData {
  readonly rewards: readonly Reward[];
  readonly extraInfo?: PopupOptions | undefined;
}

const FRAME_SECONDS = 1 / 30;
/** A touch that moves less than this is a tap. In units of the window. */
const MAX_TAP_TRAVEL = 10;
/** With at most this many rewards, the list is moved up. */
const MAX_RAISED_CELLS = 6;
const LIST_OFFSET = 64;
/**
 * Boxes that open with the two card set sounds instead of the chest sound.
 */
const CARD_BOXES: readonly string[] = [RewardSpineName.BOX_MAIN_CARD, RewardSpineName.BOX_MATCH_CARD];
/** Window with a box, out of which the rewards move. It closes after a tap. */
@registerClass('RewardView')
export class RewardView extends BaseView {
  /**
   * Undefined while the window is closed, which also makes taps ineffective.
   */
  private data: RewardViewData | undefined;
  /**
   * True from opening until the shown cells have landed, and again from the closing tap until
   * `onClose`.
   */
  private animating = false;
  /**
   * The list's own y, read once in `onInit`. `setScrolling` adds its offset to this value, so
   * offsets don't add up over several openings.
   */
  private defaultListY = 0;
  /** Called once, when the box opens or disappears. */
  private nextStep: (() => void) | undefined;
  /**
   * Cells without a reward, ready for the next opening. A cell is either here or in `rewardItems`.
   */
  private readonly unusedItems: RewardItem[] = [];
  /**
   * `createItems` assigns a new array for each opening, and `showRewards` relies on that to notice
   * that it is out of date.
   */
  private rewardItems: RewardItem[] = [];

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/reward-2/prefab/';
  }

  override onInit(): void {
    this.addClickEventListenerByName('click_btn', this.onClickButtonHandle);
    // The list covers the button, so it has to handle taps, too.
    const list = this.getNodeWithName('reward_node');
    list?.on(TouchEvent.End, this.onListTouched, this);
    this.defaultListY = list?.y ?? 0;
  }

  /**
   * The data must be set before `createItems` reads it, and the skeletons need their data before
   * `animShowView` plays anything on them.
   */
  override onOpen(data: RewardViewData): void {
    this.data = data;
    this.fade('reward_node', 0, 0, 0);
    this.fade('hint', 0, 0, 0);
    this.setupSpine();
    this.createItems();
    this.animShowView();
  }

  override onClose(): void {
    this.data = undefined;
    this.animating = false;
    // A late signal of the box must not start a step of a window that has closed.
    this.nextStep = undefined;
    for (const name of ['bg_spine', 'cat_spine', 'box_spine']) {
      const spine = this.getComponentWithName(name, Skeleton);
      // The controller releases the spine files when the box has gone, so the skeletons must let
      // go of them.
      if (spine) spine.data = undefined;
    }
    // `splice(0)` empties the array in place. A `showRewards` that is still waiting holds the same
    // array and then finds no cells in it.
    for (const item of this.rewardItems.splice(0)) {
      item.doClean();
      item.boundNode.removeFromParent();
      this.unusedItems.push(item);
    }
  }

  override onDestroy(): void {
    // Cells get into this list through `onClose`, so that has to run first for the cells on
    // display.
    for (const item of this.unusedItems) item.destroy();
  }

  private get box(): RewardViewController {
    return this.viewController as RewardViewController;
  }

  private setupSpine(): void {
    const { boxSpineName, spineDataMap } = this.box;
    const names = { bg_spine: RewardSpineName.BG, cat_spine: RewardSpineName.CAT, box_spine: boxSpineName };
    for (const [node, name] of Object.entries(names)) {
      const spine = this.getComponentWithName(node, Skeleton);
      // The controller has filled the map before it shows the view. A name without loaded data
      // leaves the skeleton empty.
      if (spine) spine.data = spineDataMap.get(name);
    }
    const box = this.getComponentWithName('box_spine', Skeleton);
    if (!box) return;
    // The event inside an animation starts the next step before the animation ends. The end of the
    // animation, handled below, is a second trigger in case the event doesn't come.
    box.onEvent = (event) => {
      if (event === 'open' || event === 'disappear') this.runNextStep();
    };
    box.onComplete = (animation) => {
      if (animation === 'open') this.runNextStep();
      if (animation !== 'disappear') return;
      // Does nothing if the event has already run the step. Otherwise the rewards are hidden now,
      // before they move to their targets.
      this.runNextStep();
      void this.animateToTargets();
    };
  }

  private runNextStep(): void {
    const { nextStep } = this;
    // Cleared before the call, so a second signal does nothing and the step itself may set a new
    // one.
    this.nextStep = undefined;
    nextStep?.();
  }

  private animShowView(): void {
    this.animating = true;
    // Set before the box starts to play, so that its opening signal finds the step.
    this.nextStep = () => void this.showRewards();
    this.fade('bg', 0, 255, 0.2);
    playSound(AudioPath.CHEST_APPEAR);
    playSound(AudioPath.CHEST_CAT_SCARED);
    this.playChain('bg_spine', 'Enter', 'idle');
    this.playChain('box_spine', 'drop_down', 'open', 'idle_open');
    this.playChain('cat_spine', 'FallSurprised', 'OpenHappy', 'HappyIdle');
  }

  private createItems(): void {
    const rewards = this.data?.rewards ?? [];
    const container = this.getNodeWithName('item_container');
    const template = this.getPrefabWithName('reward_item');
    if (!container || !template) return;
    // A single reward in the normal box is enlarged, unless it is a card.
    const isAlone = rewards.length === 1 && this.box.boxSpineName === RewardSpineName.BOX_NORMAL;
    this.rewardItems = rewards.map((reward) => {
      // Takes a cell from an earlier opening if there is one, and creates a new one only when they
      // run out.
      const item = this.unusedItems.pop() ?? this.makeItem(instantiate(template));
      container.addChild(item.boundNode);
      item.setData(reward);
      // Stays hidden until `animShow` or the end of `showRewards` activates it.
      item.boundNode.active = false;
      if (isAlone && !item.isCardReward()) item.showSingleView();
      else item.showNormalView();
      return item;
    });
    const [first] = this.rewardItems;
    if (!first) return;
    // The size of the first cell stands for all cells of the grid.
    const { positions: places, height } = rewardGrid(rewards.length, first.boundNode.size);
    this.rewardItems.forEach((item, index) => {
      item.boundNode.position = places[index] ?? { x: 0, y: 0 };
    });
    // With 6 rewards the list moves up by 64, with 7 it stays at its default height.
    this.setScrolling(rewards.length > SHOWN_CELLS, height + 30, rewards.length > MAX_RAISED_CELLS ? 0 : LIST_OFFSET);
  }

  private makeItem(node: ReturnType<typeof instantiate>): RewardItem {
    const item = new RewardItem(this);
    item.bindNode(node);
    return item;
  }

  private setScrolling(scrolls: boolean, height: number, lift: number): void {
    const list = this.getNodeWithName('reward_node');
    const container = this.getNodeWithName('item_container');
    const view = list?.getComponent(ScrollView);
    // Scrolling, input blocking and clipping are switched together. Parts that the prefab doesn't
    // have are skipped.
    for (const each of [view, list?.getComponent(BlockInput), list?.getComponentInChildren(StencilMask)]) {
      if (each) each.enabled = scrolls;
    }
    if (container && list) {
      list.y = this.defaultListY + lift;
      container.height = scrolls ? height : list.height;
      // Undoes the scroll position of an earlier opening.
      container.position = { x: 0, y: 0 };
    }
  }

  private async showRewards(): Promise<void> {
    const isCardBox = CARD_BOXES.includes(this.box.boxSpineName);
    for (const sound of isCardBox ? [AudioPath.SET_OPENED, AudioPath.SET_COMPLETED] : [AudioPath.CHEST_OPEN])
      playSound(sound);
    this.fade('reward_node', 0, 255, 15 * FRAME_SECONDS);
    const from = this.getNodeWithName('box_spine')?.worldPosition ?? { x: 0, y: 0 };
    const items = this.rewardItems;
    // Waits for the last flight. With four cells, the last one starts after 0.2 s and lands after
    // 0.7 s.
    await Promise.all(items.slice(0, SHOWN_CELLS).map((item, index) => item.animShow(from, index)));
    // The window was closed and opened again during the wait. Going on would allow taps in the
    // middle of the new opening animation.
    if (items !== this.rewardItems) return;
    // Cells beyond the first `SHOWN_CELLS` appear without a flight.
    for (const item of items.slice(SHOWN_CELLS)) item.boundNode.active = true;
    this.animating = false;
    for (const item of items) item.onShowAnimOver();
    this.fade('hint', 0, 255, 0.3);
  }

  private onListTouched({ travel }: Touch): void {
    // A travel of 9 closes the box, while 10 or more counts as scrolling.
    if (travel < MAX_TAP_TRAVEL) this.onClickButtonHandle();
  }

  private onClickButtonHandle(): void {
    if (this.animating || !this.data) return;
    // Set at once, so a second tap can't restart the closing animation.
    this.animating = true;
    this.nextStep = () => this.hideRewards();
    this.fade('hint', 255, 0, 0.15);
    this.getComponentWithName('box_spine', Skeleton)?.setAnimation('disappear');
  }

  /**
   * Nothing waits for these animations. The end of the box's own animation starts the next phase.
   */
  private hideRewards(): void {
    for (const item of this.rewardItems) void item.animHide();
    this.fade('bg', 255, 0, 6 * FRAME_SECONDS);
    this.playChain('bg_spine', 'Exit');
    this.playChain('cat_spine', 'disappear');
  }

  private async animateToTargets(): Promise<void> {
    // Has to come before `hideView`, because `onClose` clears `data` and takes the cells out of
    // the window.
    for (const item of this.rewardItems) item.playGetRewardAnimation(this.data?.extraInfo);
    // The jigsaw box stays 0.6 s longer after its pieces have been announced. Other boxes are
    // hidden immediately.
    if (this.box.boxSpineName === RewardSpineName.BOX_PUZZLE) await delayPromise(0.6);
    this.box.hideView();
  }

  /** Plays animations one after another. The last one repeats, unless it is the only one. */
  private playChain(name: string, first: string, ...more: readonly string[]): void {
    const spine = this.getComponentWithName(name, Skeleton);
    spine?.setAnimation(first);
    more.forEach((animation, index) => {
      // For 'drop_down', 'open', 'idle_open', the first plays at once, 'open' is queued to play
      // once, and 'idle_open' is queued to repeat.
      spine?.addAnimation(animation, index === more.length - 1);
    });
  }

  /**
   * Equal values set the opacity at once, and `seconds` has no effect. `onOpen` uses this to hide
   * the list and the hint.
   */
  private fade(name: string, from: number, to: number, seconds: number): void {
    const opacity = this.getComponentWithName(name, Opacity);
    if (!opacity) return;
    engine.tweens.stopAllByTarget(opacity);
    opacity.opacity = from;
    if (from !== to) tween(opacity).to(seconds, { opacity: to }).start();
  }
}
