import { Skeleton } from '#engine/components/Skeleton';
import { ChildView } from '#framework/views/ChildView';

/** Plays a skeleton once and leaves the board; its node goes back to its pool. */
export abstract class SkeletonOnce extends ChildView {
  protected async playOnce(nodeName: string, animation: string): Promise<void> {
    const skeleton = this.getComponentWithName(nodeName, Skeleton);
    await skeleton?.play(animation);
    this.node?.removeFromParent();
  }
}
