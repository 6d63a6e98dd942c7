import type { Component } from '#engine/Component';
import type { Point } from '#engine/math';

/** What stands for objects of a room in its prefab: a figure, several figures at once, or a talk. */
export interface BuildComponent extends Component {
  readonly objectIds: readonly string[];
  readonly anchorWorldPosition: Point;
  /** Where the price hangs; without it at the anchor. */
  readonly priceWorldPosition?: Point;
  containObjectId(objectId: string): boolean;
}

/** One that shows its objects being built. */
export interface AnimatedPart extends BuildComponent {
  loadSpineResource(): Promise<void>;
  playUpgradeAnimation(objectId: string): Promise<void>;
}
