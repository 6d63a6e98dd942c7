import { Skeleton } from '#engine/components/Skeleton';
import { component, stored } from '#engine/metadata';
import { RoomObjectParent } from './RoomObjectParent';

/** A part of a room that can disappear when everything is built there, such as a scaffold. */
@component('ActRoomObjectParent', { single: true, requires: [Skeleton] })
export class ActRoomObjectParent extends RoomObjectParent {
  @stored hideWhenBuildComplete = false;

  override playIdleAnimation(builtIds: readonly string[]): void {
    const isDone = this.objectIds.length > 0 && this.objectIds.every((id) => builtIds.includes(id));
    if (this.hideWhenBuildComplete && isDone) this.onAnimationCompleted();
    else super.playIdleAnimation(builtIds);
  }

  /** Shows the part first, because it is hidden when the player watches the builds of a finished room again. */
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
