import { type Point, ZERO } from '#engine/math';
import { BaseGuide } from './BaseGuide';
import type { Shape } from './TutorialParams';

/** A thing that a guide points at. Its class is found by the name in the row, followed by "Location". */
export abstract class BaseGuideLocation extends BaseGuide {
  /** In the world; nothing while it is not there. */
  abstract shape(): Shape | undefined;

  onInit(..._args: readonly string[]): void {}

  /** Further holes before its own. */
  subLocations(): readonly Shape[] {
    return [];
  }

  /** Where it may lie beyond the edge of a list: called before anybody is forced to touch it. */
  bringIntoView(): Promise<unknown> | undefined {
    return undefined;
  }

  /** Of the finger, from the middle. */
  get delta(): Point {
    return ZERO;
  }
}
