/*
 * Loads the skeleton of a customer and keeps it moving. The end of one animation picks the next:
 * the figure repeats its idle loop and now and then blinks or grimaces. Growing and shrinking are
 * separate tweens on the scale of the skeleton's node, independent of the skeleton's own
 * animations.
 */
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { RetriedAsset } from '#framework/assets/RetriedAsset';
import { GameUtils } from '#framework/utils/GameUtils';
import { ChildView } from '#framework/views/ChildView';
import { TaskNPCAnim } from '../TaskInterface';

/** The animated figure of the customer. */
export class TaskNPC extends ChildView {
  private skeletonAsset: RetriedAsset<'spine'> | undefined;
  private loops = 0;
  private loopsUntilChange = drawLoops();

  override onInit(): void {
    const { skeleton } = this;
    if (skeleton) skeleton.onComplete = (animation) => this.onAnimationEnd(animation);
  }

  override onDestroy(): void {
    this.release();
  }

  getNpcContainer(): Node | undefined {
    return this.boundNode.child('spine_container');
  }

  /** Shows another customer. If it is called again while a skeleton is loading, the last call counts. */
  async updataSkeleton(path: string): Promise<void> {
    // `skeletonAsset` is set before loading starts, so a repeated call for the same path does not
    // load it twice.
    if (path === (this.skeletonAsset?.path ?? '')) return;
    this.release();
    if (!path) return;
    this.skeletonAsset = new RetriedAsset('spine', path);
    const data = await this.skeletonAsset.load();
    const { skeleton } = this;
    if (!data || !skeleton) return;
    skeleton.data = data;
    this.playShowAnim();
  }

  playStayAnim(): void {
    this.play(TaskNPCAnim.stay);
  }

  playCompleteAnim(): void {
    this.play(TaskNPCAnim.complete);
  }

  playShowAnim(): void {
    this.play(TaskNPCAnim.show);
    this.scaleSkeleton(0, 1, 0.3, 'backOut');
  }

  playHideAnim(done?: () => void): void {
    // `done` runs at the end of the tween, so it is not called if there is no skeleton node.
    this.scaleSkeleton(1, 0, 0.4, 'backIn', done);
  }

  stopAnim(): void {
    const node = this.skeleton?.node;
    if (!node) return;
    engine.tweens.stopAllByTarget(node);
    node.scale = 1;
  }

  private get skeleton(): Skeleton | undefined {
    return this.node?.getComponentInChildren(Skeleton);
  }

  private scaleSkeleton(from: number, to: number, time: number, easing: 'backOut' | 'backIn', done?: () => void): void {
    const node = this.skeleton?.node;
    if (!node) return;
    // Showing and hiding change the same scale, so an unfinished tween would work against the new
    // one.
    engine.tweens.stopAllByTarget(node);
    node.scale = from;
    tween(node)
      .to(time, { scale: to }, { easing })
      .call(() => done?.())
      .start();
  }

  private play(animation: string): void {
    const { skeleton } = this;
    if (skeleton?.has(animation)) skeleton.setAnimation(animation);
    else if (skeleton && !skeleton.data) skeleton.defaultAnimation = animation;
  }

  private onAnimationEnd(animation: string): void {
    // Nothing follows the happy animation, so the figure does not fall back to idling before the
    // cell hides.
    if (animation === TaskNPCAnim.complete) return;
    // Only ends of the idle loop are counted. With a limit of 4, three ends repeat it and the
    // fourth leads to a blink or grimace.
    if (animation !== TaskNPCAnim.stay || ++this.loops < this.loopsUntilChange) {
      this.playStayAnim();
      return;
    }
    this.loops = 0;
    this.loopsUntilChange = drawLoops();
    // The new limit also makes the choice: 5 gives a blink, 4 a grimace.
    this.play(this.loopsUntilChange % 2 ? TaskNPCAnim.blink : TaskNPCAnim.grimace);
  }

  private release(): void {
    const { skeleton } = this;
    // Detaches the data first, so the skeleton no longer uses the asset when it is released.
    if (skeleton) skeleton.data = undefined;
    this.skeletonAsset?.release();
    this.skeletonAsset = undefined;
  }
}

const drawLoops = (): number => GameUtils.randomInt(3, 5);
