import type { Component } from '#engine/Component';
import type { Point } from '#engine/math';

/** What stands for objects of a room in its prefab: a figure, several figures at once, or a talk. */
export interface BuildComponent extends Component {
  readonly objectIds: readonly string[];
  readonly anchorWorldPosition: Point;
  /** Where the price of an object hangs; without it at the anchor. */
  priceWorldPosition?(objectId: string): Point;
  containObjectId(objectId: string): boolean;
}

/** One that shows its objects being built. */
export interface AnimatedPart extends BuildComponent {
  /** How wide the work on it is; without it as wide as its node. */
  readonly workWidth?: number;
  /** Its anchor is from now on the middle of this object. */
  moveAnchorTo?(objectId: string): void;
  loadSpineResource(): Promise<void>;
  /** Stands as the build begins: no outline of it is left when the cloud of work lifts. */
  prepareBuild?(objectId: string): void;
  playUpgradeAnimation(objectId: string): Promise<void>;
}
