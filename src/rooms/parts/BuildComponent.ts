import type { Component } from '#engine/Component';
import type { Point } from '#engine/math';

/**
 * Component of something that the player unlocks in a room: one piece of furniture, several pieces at once, or a talk
 * between characters.
 */
export interface BuildComponent extends Component {
  readonly objectIds: readonly string[];
  readonly anchorWorldPosition: Point;
  /** World coordinates of the price. If missing, the price is at the anchor. */
  priceWorldPosition?(objectId: string): Point;
  containObjectId(objectId: string): boolean;
}

/** A component that plays an animation when something is built. */
export interface AnimatedPart extends BuildComponent {
  /**
   * Width that determines the size of the cloud over the furniture during a build. If missing, the width of the node is
   * used.
   */
  readonly cloudWidth?: number;
  /** Moves the anchor to the center of this stage. */
  moveAnchorTo?(objectId: string): void;
  loadSpineResource(): Promise<void>;
  /** Shows the first frame of the build animation, while a cloud still covers the furniture. */
  prepareBuild?(objectId: string): void;
  playUpgradeAnimation(objectId: string): Promise<void>;
}
