import { type Point, ZERO } from '#engine/math';
import { BaseGuide } from './BaseGuide';
import type { Shape } from './TutorialParams';

/**
 * Something that a tutorial step points at. For the target "BoardGridAnyItem" in the table "guides", the class
 * `BoardGridAnyItemLocation` is used.
 */
export abstract class BaseGuideLocation extends BaseGuide {
  /** Area of the target in world coordinates. undefined if there is none. */
  abstract shape(): Shape | undefined;

  onInit(..._args: readonly string[]): void {}

  /** Areas of further targets of this step. In the list of targets, they come before `shape()`. */
  subLocations(): readonly Shape[] {
    return [];
  }

  /** Scrolls to the target if it can be outside the visible part of a list. */
  bringIntoView(): Promise<unknown> | undefined {
    return undefined;
  }

  /** Offset of the hand from the middle of the target. */
  get delta(): Point {
    return ZERO;
  }
}
