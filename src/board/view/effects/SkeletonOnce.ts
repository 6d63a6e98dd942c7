import { Skeleton } from '#engine/components/Skeleton';
import { ChildView } from '#framework/views/ChildView';

/** Plays an animation of a skeleton once, and then removes its node from the board. */
export abstract class SkeletonOnce extends ChildView {
  protected async playOnce(nodeName: string, animation: string): Promise<void> {
    const skeleton = this.getComponentWithName(nodeName, Skeleton);
    await skeleton?.play(animation);
    this.node?.removeFromParent();
  }
}
