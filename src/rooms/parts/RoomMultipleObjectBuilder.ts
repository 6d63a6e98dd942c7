import { Component } from '#engine/Component';
import type { Point } from '#engine/math';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { PromiseError } from '#framework/async/PromiseError';
import type { AnimatedPart } from './BuildComponent';
import type { RoomObjectParent } from './RoomObjectParent';

export interface RoomMultipleObject {
  readonly object: RoomObjectParent | undefined;
  /** Furniture with a lower number is animated first. Furniture with the same number is animated together. */
  readonly priority: number;
}

/** Animates several pieces of furniture for one object id, in the order of their `priority`. */
@component('RoomMultipleObjectBuilder', { single: true })
export class RoomMultipleObjectBuilder extends Component implements AnimatedPart {
  @stored objectIds: readonly string[] = [];
  @stored objects: readonly RoomMultipleObject[] = [];
  @stored anchor: Node | undefined = undefined;

  get anchorWorldPosition(): Point {
    return (this.anchor ?? this.node).worldPosition;
  }

  containObjectId(objectId: string): boolean {
    return this.objectIds.includes(objectId);
  }

  async loadSpineResource(): Promise<void> {
    for (const { object } of this.objects) await object?.loadSpineResource();
  }

  prepareBuild(objectId: string): void {
    for (const { object } of this.objects) if (object?.containObjectId(objectId)) object.prepareBuild(objectId);
  }

  /** Animates the furniture in groups, one after another. If an animation fails, the next group starts immediately. */
  async playUpgradeAnimation(objectId: string): Promise<void> {
    if (!this.containObjectId(objectId)) throw new PromiseError('Room object is not child of this parent');
    const matchingObjects = this.objects.filter(({ object }) => object?.containObjectId(objectId));
    if (!matchingObjects.length) throw new PromiseError(`Room object not find. objectId: ${objectId}`);
    for (const priority of [...new Set(matchingObjects.map((each) => each.priority))].sort((a, b) => a - b)) {
      const group = matchingObjects.filter((each) => each.priority === priority);
      await Promise.all(group.map(({ object }) => object?.playUpgradeAnimation(objectId))).catch(() => undefined);
    }
  }
}
