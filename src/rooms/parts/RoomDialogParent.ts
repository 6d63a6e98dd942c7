import { Component } from '#engine/Component';
import type { Point } from '#engine/math';
import { component, stored } from '#engine/metadata';
import type { BuildComponent } from './BuildComponent';

/** Position of a talk that the player unlocks like a piece of furniture. */
@component('RoomDialogParent', { single: true })
export class RoomDialogParent extends Component implements BuildComponent {
  @stored objectIds: readonly string[] = [];

  get anchorWorldPosition(): Point {
    return this.node.worldPosition;
  }

  containObjectId(objectId: string): boolean {
    return this.objectIds.includes(objectId);
  }
}
