/*
 * Shows a bubble with two separate nodes, one for the shell and one for the item, which are moved
 * together. `bindNodes()` must come first, then `update()` connects the view to a bubble's data
 * and to the countdown of its item. Movement of the whole bubble acts on the two bound nodes,
 * while the endless floating acts on their children, so the two don't disturb each other.
 * `burst()` or `destroy()` ends the view and its listening.
 */
import type { GameBoardBubble } from '#board/data/GameBoardBubble';
import { ItemHelper } from '#board/items/ItemHelper';
import { startGuide } from '#common/guides';
import { SpriteFrame } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { opacityOf } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import type { Point, Size } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween, tweens } from '#engine/Tween';
import { AssetHolder } from '#framework/views/AssetHolder';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';

/** The remaining time is visible when at most this many seconds are left. */
const MAX_SHOWN_SECONDS = 30;
const FLOAT_HEIGHT = 25;
const POP_SECONDS = 0.14;
/**
 * Rising, waiting and sinking take this long each, so one round lasts 2 seconds, as long as one
 * round of the shell's stretching.
 */
const FLOAT_SECONDS = 20 / 30;
const DRIFT_SECONDS = 0.7;

/**
 * Expects whole seconds: 30 gives "0:30", and 65 gives "1:05".
 */
const formatTime = (seconds: number): string => `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;

/** The view of a floating bubble: its shell, the item inside, and the remaining time. */
export class BubbleView {
  bubbleNode: Node | undefined;
  bubbleItemNode: Node | undefined;
  time: Label | undefined;
  private content: Sprite | undefined;
  private shownBubble: GameBoardBubble | undefined;
  /**
   * Removes the countdown listener of the item shown last. It is undefined until `update()` has
   * registered one.
   */
  private stopListening: (() => void) | undefined;

  get bubble(): GameBoardBubble | undefined {
    return this.shownBubble;
  }

  get isValid(): boolean {
    return !!this.bubbleNode?.isValid && !!this.bubbleItemNode?.isValid;
  }

  get position(): Point {
    return this.bubbleNode?.position ?? { x: 0, y: 0 };
  }

  /** The node with the picture of the shell. */
  get bubbleTransform(): Node | undefined {
    return this.bubbleNode?.find('bubble');
  }

  /**
   * Uses the scale of the whole bubble, but not that of the picture, so the touch area doesn't
   * pulse with the shell. Without a node the size is 0.
   */
  get bubbleSize(): Size {
    const { width, height } = this.bubbleTransform ?? { width: 0, height: 0 };
    const { scaleX, scaleY } = this.bubbleNode ?? { scaleX: 1, scaleY: 1 };
    return { width: width * scaleX, height: height * scaleY };
  }

  bindNodes(shellNode: Node, itemNode: Node): void {
    this.bubbleNode = shellNode;
    this.bubbleItemNode = itemNode;
    const time = shellNode.find('time');
    // Stays hidden until the countdown reports a time that is short enough.
    if (time) time.active = false;
    this.time = time?.getComponentInChildren(Label);
    this.content = itemNode.find('sprite')?.getComponent(Sprite);
    this.playBubbleAnimation();
  }

  update(bubble: GameBoardBubble): void {
    // Without this, the item shown before would go on writing its time into the same label.
    this.stopListening?.();
    this.shownBubble = bubble;
    const { item } = bubble;
    if (!bubble.isItemValid || !item) return;
    const handle = item.registerCoolDownIntervalListener((seconds: number) => this.showTimeLeft(seconds));
    this.stopListening = () => item.unregisterCoolDownIntervalListeners(handle);
    if (this.content) void showPictureWhenLoaded(this.content, () => ItemHelper.loadItemSprite(item.itemId ?? ''));
  }

  /** Shows whether the item in the bubble has a balloon. Does nothing for the naughty balloon (`isLimit`). */
  updateBalloonIcon(): void {
    const payload = this.shownBubble?.item?.innerItem?.payload;
    const icon = this.bubbleNode?.find('actv_icon');
    if (!payload || !icon || payload.balloon?.isLimit) return;
    // The icon is switched even if the balloon's picture is missing. It then keeps the picture it
    // has.
    icon.active = payload.hasBalloon;
    const balloon = this.bubbleNode?.getComponent(AssetHolder)?.getAssetWithName('balloon', SpriteFrame);
    const sprite = icon.getComponent(Sprite);
    if (balloon && sprite) sprite.spriteFrame = balloon;
  }

  /** Moves the bubble, and saves its new position. */
  updateLocation(point: Point): void {
    // The data gets the position even if the nodes are gone.
    if (this.shownBubble) this.shownBubble.position = point;
    for (const node of this.nodes) {
      // A running animation would pull the node away from the new position. It may also be stopped
      // while the node is small or enlarged, so the scale is set back to 1. If the appearance is
      // stopped, its final callback doesn't run, so no guide starts from it.
      tweens.stopAllByTarget(node);
      node.scale = 1;
      node.position = point;
    }
  }

  /**
   * Tests a rectangle, with its edges included. A bubble of 100 by 80 at (0, 0) is hit at (50,
   * 40), but not at (51, 0).
   */
  hitTest(point: Point): boolean {
    const { width, height } = this.bubbleSize;
    const { x, y } = this.position;
    return Math.abs(point.x - x) <= width / 2 && Math.abs(point.y - y) <= height / 2;
  }

  /**
   * Makes the bubble appear with an animation that ends at `target`. If `getNextPosition` then returns a position, the
   * bubble moves on to it.
   */
  playAppearAnimation(target: Point, getNextPosition: () => Point | undefined = () => undefined): void {
    // Read before the loop, which sets the scale to 0.
    const size = this.bubbleNode?.scale ?? 1;
    for (const node of this.nodes) {
      node.scale = 0;
      const grow = tween(node)
        .to(0.3, { scale: size * 2.05 }, { easing: 'sineOut' })
        .to(0.35, { scale: size }, { easing: 'sineIn' })
        .to(0.2, { scale: size * 1.38 })
        .to(0.25, { scale: size });
      // The growing steps take 0.3 + 0.35 + 0.2 + 0.25 = 1.1 seconds, so they end together with
      // the flight. With the delay, the appearance takes 1.35 seconds.
      const fly = tween(node).to(1.1, target, { easing: 'backOut' });
      const run = tween(node).delay(0.25).parallel(grow, fly);
      // Both nodes run the same animation, so the callback is added to one of them. Otherwise the
      // drift and the guide would start twice.
      if (node === this.bubbleItemNode) {
        run.call(() => {
          this.driftTo(getNextPosition());
          this.checkBubbleGuide();
        });
      }
      run.start();
    }
  }

  checkBubbleGuide(): void {
    // The second guide gets its chance if the first one doesn't start.
    if (!startGuide('checkBubbleGuide')) startGuide('checkChefBubbleGuide');
  }

  onAdStart(): void {
    this.shownBubble?.pause();
  }

  onAdEnd(): void {
    this.shownBubble?.resume();
  }

  /** Animates the bursting shell, and destroys the view. */
  burst(): void {
    const { bubbleNode: shell } = this;
    // Takes the shell out of the view before `destroy()`, which would otherwise destroy it before
    // it could burst. The item disappears at once, and the shell destroys itself after its
    // animation.
    this.bubbleNode = undefined;
    this.destroy();
    if (!shell?.isValid) return;
    tweens.stopAllByTarget(shell);
    const opacity = opacityOf(shell);
    tween(opacity).to(POP_SECONDS, { opacity: 0 }, { easing: 'quadIn' }).start();
    tween(shell)
      .to(POP_SECONDS, { scale: shell.scale * 1.35 }, { easing: 'quadOut' })
      .call(() => shell.destroy())
      .start();
  }

  /**
   * The listener is removed first, so no countdown reaches destroyed nodes. The bubble's data is
   * paused, not deleted.
   */
  destroy(): void {
    this.stopListening?.();
    this.shownBubble?.pause();
    for (const node of this.nodes) node.destroy();
  }

  /**
   * Built anew on each call, so loops over it skip nodes that are missing or already destroyed.
   */
  private get nodes(): readonly Node[] {
    return [this.bubbleNode, this.bubbleItemNode].filter((node): node is Node => !!node?.isValid);
  }

  /**
   * Without a position the bubble stays where it is. Shell and item get equal tweens, so they stay
   * together.
   */
  private driftTo(position: Point | undefined): void {
    if (position)
      for (const node of this.nodes) tween(node).to(DRIFT_SECONDS, position, { easing: 'sineInOut' }).start();
  }

  private showTimeLeft(seconds: number): void {
    if (!this.time?.isValid) return;
    const holder = this.bubbleNode?.find('time');
    // At 31 seconds the time is hidden and the label keeps its old text. At 30 it appears as
    // "0:30".
    if (holder) holder.active = seconds <= MAX_SHOWN_SECONDS;
    if (seconds <= MAX_SHOWN_SECONDS) this.time.text = formatTime(seconds);
  }

  private playBubbleAnimation(): void {
    const shell = this.bubbleTransform;
    const item = this.content?.node;
    // These are the pictures inside the bound nodes. `updateLocation()` stops the tweens of the
    // bound nodes only, so the floating goes on while the bubble is moved.
    for (const node of [shell, item]) {
      if (!node) continue;
      tweens.stopAllByTarget(node);
      node.scale = 1;
      node.position = { x: 0, y: 0 };
      // The steps are relative and add up to 0, so the picture doesn't wander off, however often
      // they repeat.
      tween(node)
        .by(FLOAT_SECONDS, { y: FLOAT_HEIGHT })
        .delay(FLOAT_SECONDS)
        .by(FLOAT_SECONDS, { y: -FLOAT_HEIGHT })
        .repeatForever()
        .start();
    }
    if (!shell) return;
    // Runs beside the floating on the same node, which works because one changes the scale and the
    // other the position. The shell gets wider, then taller, with a return to normal after each,
    // in 4 * 0.5 = 2 seconds.
    tween(shell)
      .to(0.5, { scaleX: 1.12, scaleY: 1 }, { easing: 'sineOut' })
      .to(0.5, { scale: 1 })
      .to(0.5, { scaleX: 1, scaleY: 1.12 }, { easing: 'sineOut' })
      .to(0.5, { scale: 1 })
      .repeatForever()
      .start();
  }
}
