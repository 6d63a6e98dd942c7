import { Skeleton } from '#engine/components/Skeleton';
import { component, stored } from '#engine/metadata';
import { RoomObjectParent } from './RoomObjectParent';

/** A piece of furniture that can disappear after its last stage is built, such as a scaffold. */
@component('ActRoomObjectParent', { single: true, requires: [Skeleton] })
export class ActRoomObjectParent extends RoomObjectParent {
  @stored hideWhenBuildComplete = false;

  override playIdleAnimation(builtIds: readonly string[]): void {
    const isDone = this.objectIds.length > 0 && this.objectIds.every((id) => builtIds.includes(id));
    if (this.hideWhenBuildComplete && isDone) this.onAnimationCompleted();
    else super.playIdleAnimation(builtIds);
  }

  /** Shows the node first, because it may be hidden. */
  override async playUpgradeAnimation(objectId: string): Promise<void> {
    this.node.active = true;
    await super.playUpgradeAnimation(objectId);
    this.onUpgradeAnimationComplete(objectId);
  }

  onUpgradeAnimationComplete(objectId: string): void {
    if (this.hideWhenBuildComplete && objectId === this.objectIds.at(-1)) this.onAnimationCompleted();
  }

  onAnimationCompleted(): void {
    if (this.isValid) this.node.active = false;
  }
}
