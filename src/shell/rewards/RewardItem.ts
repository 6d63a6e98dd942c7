/*
 * Shows one reward as a picture or as a widget, and runs its animations. `setData` fills the cell
 * and chooses between the two. The window then calls `animShow` for the flight out of the box,
 * `onShowAnimOver` once the flights are over, `animHide` when the box disappears, and
 * `playGetRewardAnimation` for the way to the target. A cell is filled again for later rewards, so
 * `updateView` and `animShow` first undo what an earlier run left behind, such as a faded icon, a
 * visible widget or running tweens.
 */
import type { PopupOptions } from '#common/rewards/FunctionsUtils';
import { playAddItemAnimation, playAddResAnimation } from '#common/rewards/itemTargets';
import { rewardTypeToResType } from '#common/rewards/rewardKinds';
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { ChildView } from '#framework/views/ChildView';
import { clearPicture, showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { EnRewardType as Kind, type RewardItem as Reward } from '#schema/pb';
import { RewardManager, RewardStyle } from './RewardManager';
import { frameOfReward } from './rewardFrames';
import { createRewardWidget, type RewardWidget } from './rewardWidgets';

/**
 * Most animation times are counted in frames at 30 per second, so 5 frames last about 0.17 s.
 */
const FRAME_SECONDS = 1 / 30;
const LARGE_TYPES: readonly Kind[] = [Kind.REWARD_TYPE_POWER, Kind.REWARD_TYPE_DIAMOND, Kind.REWARD_TYPE_MERGE_ITEM];
const PICTURE_SIZE = 104;
const BOARD_PICTURE_SIZE = 128;
const DEFAULT_PICTURE = 'gift';

/** Data of the event `JIGSAW_GAIN`: the number of a new jigsaw piece, and where its animation starts. */
export interface NewPiece {
  readonly idx: number;
  /**
   * In world coordinates, because the cell and the target have different parents.
   */
  readonly startWorldPosition: Point;
}

/** One reward of the reward box. It has the animations that move it out of the box, and later to its target. */
@registerClass('RewardItem')
export class RewardItem extends ChildView {
  /**
   * Undefined until the first `setData`. The methods that need a reward do nothing or return a
   * default before that.
   */
  private data: Reward | undefined;
  /** Views for the reward types that this cell has already shown. They are kept, because the cell is used again. */
  private readonly widgets = new Map<Kind, RewardWidget>();
  /**
   * The entry of `widgets` that is in use, or undefined while the reward is shown as a plain
   * picture.
   */
  private widget: RewardWidget | undefined;

  setData(reward: Reward): void {
    this.data = reward;
    this.updateView();
  }

  /**
   * Restores the resting look of the cell: count, light and full opacity. The last matters because
   * `animHide` leaves the icon at opacity 0.
   */
  updateView(): void {
    const { data, icon } = this;
    if (!data || !icon) return;
    this.setText('reward_count', `×${data.amount}`);
    this.showCount(true);
    this.setNodeActive('light', true);
    this.fadeIcon(255);
    // Pictures of board items have an empty border, so they are larger.
    const side = data.type === Kind.REWARD_TYPE_MERGE_ITEM ? BOARD_PICTURE_SIZE : PICTURE_SIZE;
    icon.node.size = { width: side, height: side };
    // Hidden before the next one is chosen, because `widgetFor` can return the same widget again,
    // which `show` then makes visible.
    this.widget?.hide();
    this.widget = this.widgetFor(data, icon.node);
    if (!this.widget) {
      // Not awaited, so the cell can already move while its picture is loading.
      void showPictureWhenLoaded(icon, () => this.loadPicture(data));
      return;
    }
    // The icon may still have the picture of an earlier reward, which would be visible together
    // with the widget.
    clearPicture(icon);
    this.widget.show();
    this.widget.showReward(data);
  }

  hideLight(): void {
    this.setNodeActive('light', false);
  }

  /** Makes the picture larger. */
  scaleStar(): void {
    if (this.icon) this.icon.node.scale = 1.4;
  }

  showRealPercent(): void {
    this.setNodeActive('tips', true);
  }

  /**
   * Scales the whole cell, not just the icon. The enlargement stays until `showNormalView`, so the
   * owner has to call one of the two whenever it fills a cell.
   */
  showSingleView(): void {
    this.boundNode.scale = 1.4;
  }

  showNormalView(): void {
    this.boundNode.scale = 1;
  }

  /**
   * Scale for `anim_node`, not for the icon itself, whose own scale ends at 1 in `animShow`.
   */
  getIconBaseScale(): number {
    return this.data && LARGE_TYPES.includes(this.data.type) ? 1.3 : 1.2;
  }

  isPuzzleReward(): boolean {
    return this.data?.type === Kind.REWARD_TYPE_OMNIPOTENT_PUZZLE && this.data.itemId !== '';
  }

  isCardReward(): boolean {
    return this.data?.type === Kind.REWARD_TYPE_CARD && this.data.itemId !== '';
  }

  /** Moves the reward out of the box into its cell. Also resolves if the animation is interrupted. */
  async animShow(box: Point, index: number): Promise<void> {
    const icon = this.icon?.node;
    const turner = this.getNodeWithName('anim_node');
    if (!icon || !turner) return;
    this.boundNode.active = true;
    this.hideLight();
    this.showCount(false);
    // A tween left from an earlier run would keep changing the same properties and disturb the new
    // animation.
    for (const each of [icon, turner, this.getNodeWithName('light')]) if (each) engine.tweens.stopAllByTarget(each);
    // The cells start two frames apart. Cell 0 starts at once, and cell 3 waits 2 * 3 / 30 = 0.2
    // s.
    const wait = 2 * index * FRAME_SECONDS;
    const scale = this.getIconBaseScale();
    turner.scale = scale;
    // `box` is a world position, but the icon moves relative to its parent. The flight then ends
    // at 0, 0, the icon's place in the cell.
    icon.position = icon.parent?.toLocal(box) ?? box;
    icon.scale = 0.5;
    this.fadeIcon(0, 255, wait);
    if (this.isPuzzleReward() || this.isCardReward()) this.turnOver(turner, wait, scale);
    this.showLight(wait + 10 * FRAME_SECONDS);
    // Grows from 0.5 to 1.07, shrinks to 0.97 and settles at 1. The 15 frames take 0.5 s, as long
    // as the flight that runs in parallel.
    const growing = tween(icon)
      .to(5 * FRAME_SECONDS, { scaleX: 1.07, scaleY: 1.07 }, { easing: 'sineOut' })
      .to(5 * FRAME_SECONDS, { scaleX: 0.97, scaleY: 0.97 }, { easing: 'sineOut' })
      .to(5 * FRAME_SECONDS, { scaleX: 1, scaleY: 1 }, { easing: 'sineOut' });
    await tween(icon)
      .delay(wait)
      .parallel(tween(icon).to(0.5, { x: 0, y: 0 }, { easing: 'backOut' }), growing)
      .finished();
    // The cell may have been destroyed during the wait, and then its nodes must not be touched.
    if (this.isValid()) this.showCount(true);
  }

  onShowAnimOver(): void {
    this.widget?.onShowAnimOver?.();
  }

  /** Called when the box has closed. */
  doClean(): void {
    // Clears just the widget in use. It stays in `widgets`, so a later reward of the same type can
    // use it again.
    this.widget?.clear?.();
  }

  /**
   * A widget with its own `leave` animation takes over, and the icon disappears at once without
   * waiting for it. Otherwise the icon shrinks and fades together within 4 frames, about 0.13 s.
   */
  async animHide(): Promise<void> {
    const icon = this.icon?.node;
    if (!icon) return;
    this.hideLight();
    this.showCount(false);
    if (this.widget?.leave) {
      this.widget.leave();
      this.fadeIcon(0);
      return;
    }
    this.fadeIcon(255, 0);
    await tween(icon)
      .to(4 * FRAME_SECONDS, { scaleX: 0.7, scaleY: 0.7 })
      .finished();
  }

  /** Moves the reward to its target, such as its counter or the board. Rewards without a target are not animated. */
  playGetRewardAnimation(extraInfo?: PopupOptions): void {
    const { data } = this;
    if (!data) return;
    const from = this.boundNode.worldPosition;
    // The order decides: board items first, then jigsaw pieces, then rewards with a counter.
    if (data.type === Kind.REWARD_TYPE_MERGE_ITEM) playAddItemAnimation(data, from);
    else if (this.isPuzzleReward()) this.playAddPuzzleAnimation();
    else if (rewardTypeToResType(data.type) !== null) playAddResAnimation(data, from, extraInfo?.fake === true);
  }

  /**
   * Only announces the piece. A listener of `JIGSAW_GAIN` has to do the animation.
   */
  playAddPuzzleAnimation(): void {
    Entry.getManager(EventManager)?.dispatchEvent(EventName.JIGSAW_GAIN, {
      idx: Number.parseInt(this.data?.itemId ?? '', 10),
      startWorldPosition: this.boundNode.worldPosition,
    });
  }

  private get icon(): Sprite | undefined {
    return this.getComponentWithName('reward_icon', Sprite);
  }

  /**
   * Returns undefined without an item ID or if the type has no widget, and the caller then shows a
   * picture. A new widget is kept under its type, so each type gets at most one per cell.
   */
  private widgetFor({ type, itemId }: Reward, place: Node): RewardWidget | undefined {
    if (!itemId) return undefined;
    const widget = this.widgets.get(type) ?? createRewardWidget(type, this, place);
    if (widget) this.widgets.set(type, widget);
    return widget;
  }

  private async loadPicture({ type, itemId, amount }: Reward) {
    // A failed load counts as a missing picture, so the general picture of the type, or else
    // `DEFAULT_PICTURE`, is tried next.
    const own = RewardManager.getRewardSpriteFrame(type, itemId, RewardStyle.Box, amount).catch(() => undefined);
    return (await own) ?? RewardManager.frame(frameOfReward('image', type, itemId, amount) ?? DEFAULT_PICTURE);
  }

  private showCount(shown: boolean): void {
    // An amount of 1 is not written out: 1 hides the label, 5 shows "×5".
    this.setNodeActive('reward_count', shown && (this.data?.amount ?? 0) > 1);
  }

  /**
   * With equal `from` and `to` the opacity changes at once and `delay` is ignored. A running fade
   * is stopped first, or it would overwrite the new value.
   */
  private fadeIcon(from: number, to = from, delay = 0): void {
    const opacity = this.icon?.getComponent(Opacity);
    if (!opacity) return;
    engine.tweens.stopAllByTarget(opacity);
    opacity.opacity = from;
    if (to !== from) {
      tween(opacity)
        .delay(delay)
        .to(4 * FRAME_SECONDS, { opacity: to }, { easing: 'sineOut' })
        .start();
    }
  }

  private turnOver(turner: Node, wait: number, scale: number): void {
    // Replaces the scale that `animShow` has just set. The node grows to `scale`, narrows to a
    // width of 0 as if seen from its edge, and opens again. For cell 3, this runs from 0.3 s to
    // 0.6 s, while the icon is still flying.
    Object.assign(turner, { scaleX: 0.5, scaleY: 1 });
    tween(turner)
      .delay(wait + 3 * FRAME_SECONDS)
      .to(0.1, { scaleX: scale, scaleY: scale })
      .to(0.1, { scaleX: 0 })
      .to(0.1, { scaleX: scale }, { easing: 'backOut' })
      .start();
  }

  private showLight(wait: number): void {
    const light = this.getNodeWithName('light');
    if (!light) return;
    const size = this.isPuzzleReward() || this.isCardReward() ? 2.5 : 1;
    // The light becomes active only after the delay and at scale 0, so it doesn't flash at its
    // full size before it grows.
    tween(light)
      .delay(wait)
      .set({ active: true, scale: 0 })
      .to(5 * FRAME_SECONDS, { scaleX: size, scaleY: size })
      .start();
  }
}

/**
 * Declaration merging adds the data type of this event to the shared interface.
 */
declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [EventName.JIGSAW_GAIN]: NewPiece;
  }
}
