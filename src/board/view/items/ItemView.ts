import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import { Node } from '#engine/Node';
import { cloneNode } from '#engine/prefab/instantiate';
import { type Tween, tween, tweens } from '#engine/Tween';
import { delayPromise } from '#framework/utils/GameUtils';
import { ChildView } from '#framework/views/ChildView';
import { ItemContent } from './ItemContent';
import { showLightRing } from './showLightRing';

const LEAN_DISTANCE = 10;
const EASE_OUT = { easing: 'sineOut' } as const;

/** Shows the item of one cell. While an item is dragged or moved, a copy of its view is shown instead. */
export class ItemView extends ChildView {
  boardGrid: GameBoardGrid | undefined;
  private readonly content = new ItemContent(this);
  /** The node of `content`. Animations may still use it after the view was destroyed. */
  private body = new Node('content');
  private leanTween: Tween<Node> | undefined;
  private jumpTween: Tween<Node> | undefined;
  private doubleJumpTween: Tween<Node> | undefined;

  override onInit(): void {
    const content = this.boundNode.child('content');
    if (!content) throw new Error(`The item view "${this.boundNode.name}" has no node "content".`);
    this.body = content;
    this.content.bindNode(content);
  }

  /** Shows the current item of the cell. The promise resolves before the picture is loaded. */
  async reload(): Promise<void> {
    const grid = this.boardGrid;
    this.showContent();
    if (!grid || grid.isEmpty || grid.isMachine) return;
    this.content.reload(grid.item);
  }

  clone(): ItemView {
    const copy = new ItemView(this.parentView);
    copy.boardGrid = this.boardGrid;
    copy.bindNode(cloneNode(this.boundNode));
    void copy.reload();
    return copy;
  }

  equalTo(other: ItemView | undefined): boolean {
    return !!other?.boardGrid && !!this.boardGrid?.equalTo(other.boardGrid);
  }

  reset(): void {
    this.body.scale = 1;
  }

  /** Shows an item that has just arrived, with a small bounce. */
  showContentThenDoTinyScale(): void {
    this.appear();
    const { body } = this;
    body.scale = 0.78;
    tween(body)
      .to(3 / 30, { scaleX: 1.1, scaleY: 0.9 }, EASE_OUT)
      .to(5 / 30, { scale: 1 }, EASE_OUT)
      .start();
  }

  showContentAndScale(): void {
    this.show();
    this.showContent();
    this.scale();
  }

  scale(): void {
    this.getScaleAnim().start();
  }

  getScaleAnim(): Tween<Node> {
    this.stopAll();
    return tween(this.body)
      .to(0.1, { scale: 0.96 }, EASE_OUT)
      .to(0.2, { scale: 1.1 }, EASE_OUT)
      .to(0.18, { scale: 0.96 }, EASE_OUT)
      .to(0.3, { scale: 1.04 }, EASE_OUT)
      .to(0.26, { scale: 0.98 }, EASE_OUT)
      .to(0.12, { scale: 1 }, EASE_OUT);
  }

  async playDisappearAnim(): Promise<void> {
    this.stopAll();
    const { body } = this;
    body.scale = 0;
    await tween(body).to(0.3, { scale: 1.4 }).to(0.3, { scale: 0 }).finished();
  }

  async playMergeShowAnimation(): Promise<void> {
    const { body } = this;
    this.stopAll();
    if (!this.showContent()) return;
    body.scale = 0.3;
    if (this.node) showLightRing(this.node);
    tween(body).to(0.2, { scale: 1.25 }, EASE_OUT).to(0.1, { scale: 1 }, EASE_OUT).start();
    await delayPromise(0.3);
  }

  async playMergeHideAnimation(): Promise<void> {
    tween(this.body).to(0.1, { scale: 0 }).start();
    await delayPromise(0.1);
  }

  /** Shows a hint: the item moves a little towards another cell and back, three times. */
  async promptNear(target: GameBoardGrid): Promise<void> {
    this.stopPrompt();
    const { body, boardGrid } = this;
    if (!boardGrid) return;
    const x = target.vector.x - boardGrid.vector.x;
    const y = target.vector.y - boardGrid.vector.y;
    const length = Math.hypot(x, y) || 1;
    const leaned = { x: (x / length) * LEAN_DISTANCE, y: (y / length) * LEAN_DISTANCE };
    this.leanTween = tween(body)
      .to(0.3, { scale: 1.2, ...leaned }, EASE_OUT)
      .to(0.3, { scale: 1, x: 0, y: 0 }, EASE_OUT)
      .delay(0.2)
      .repeat(3)
      .delay(1);
    // The hint repeats until the next touch, so it counts as an endless animation.
    this.leanTween.endless = true;
    await this.leanTween.finished();
  }

  promptJump(speed = 1): void {
    this.stopPrompt();
    this.jumpTween = this.createJump(speed, 15, 0.15).delay(1.5).repeatForever().start();
  }

  promptJumpTwice(speed = 1): void {
    this.doubleJumpTween?.stop();
    this.doubleJumpTween = this.createJump(speed, 20, 0).repeat(2).start();
  }

  /** Ends the hints of `promptNear()` and `promptJump()`, but not the animation of `promptJumpTwice()`. */
  stopPrompt(): void {
    if (!this.isValid()) return;
    this.leanTween?.stop();
    this.jumpTween?.stop();
    this.resetBody();
  }

  stopAll(): void {
    tweens.stopAllByTarget(this.body);
    this.resetBody();
  }

  showShadow(): void {
    this.setNodeActive('shadow', true);
  }

  hideShadow(): void {
    this.setNodeActive('shadow', false);
  }

  private appear(): void {
    this.show();
    this.showContent();
    this.stopAll();
  }

  /** Shows the item if the cell has a visible one. Otherwise hides the picture and returns false. */
  private showContent(): boolean {
    const { item, isEmpty = true, isMachine } = this.boardGrid ?? {};
    const isSeen = !isEmpty && !isMachine && !item?.isInvisible;
    if (isSeen) this.content.show();
    else this.content.hide();
    return isSeen;
  }

  private resetBody(): void {
    const { body } = this;
    body.scale = 1;
    body.position = { x: 0, y: 0 };
  }

  /**
   * Creates the animation of a jump. A lower `speed` makes the jump faster. `pause` is the delay in seconds before the
   * item is squashed at the landing.
   */
  private createJump(speed: number, height: number, pause: number): Tween<Node> {
    const { body } = this;
    const rise = tween(body).to(0.2 * speed, { x: 0, y: height }, { easing: 'circOut' });
    const stretch = tween(body).to(0.12 * speed, { scaleX: 0.95, scaleY: 1.05 });
    const fall = tween(body).to(0.15 * speed, { x: 0, y: 0 }, { easing: 'circIn' });
    const squash = tween(body)
      .delay(pause)
      .to(0.15 * speed, { scaleX: 1.05, scaleY: 0.95 }, { easing: pause ? 'backOut' : 'linear' });
    return tween(body)
      .to(0.2 * speed, { scaleX: 1.05, scaleY: 0.95 })
      .parallel(rise, stretch)
      .parallel(fall, squash)
      .to(0.1 * speed, { scale: 1 }, { easing: 'backOut' });
  }
}
