import { type Point, ZERO } from '#engine/math';
import { Node } from '#engine/Node';
import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { BaseGuideLocation } from './BaseGuideLocation';
import type {} from './GuideManager';
import type { Shape } from './TutorialParams';

type Args = readonly string[];
/** A node is there while it can be seen. */
export type Target = Shape | Node | undefined;

interface LocationOptions {
  /** Further holes before its own. */
  readonly before?: (args: Args) => readonly Shape[];
  /** Of the hand, from the middle. */
  readonly delta?: Point;
  /** Scrolls to it. */
  readonly reveal?: () => Promise<unknown> | undefined;
}

/**
 * Adds a thing that rows of guides point at: "BoardGrid_3_4" asks the shape of `BoardGrid` for the arguments 3 and 4.
 * Without a function, the view that owns the thing gives its shape: it calls `registerGuideDataSource`.
 */
export function registerLocation(
  stem: string,
  target: (args: Args) => Target = lent(`${stem}Location`),
  { before = () => [], delta = ZERO, reveal = () => undefined }: LocationOptions = {},
): void {
  registerClass(`${stem}Location`)(
    class extends BaseGuideLocation {
      private args: Args = [];

      override onInit(...args: Args): void {
        this.args = args;
      }

      shape(): Shape | undefined {
        return shapeOf(target(this.args));
      }

      override subLocations(): readonly Shape[] {
        return before(this.args);
      }

      override bringIntoView(): Promise<unknown> | undefined {
        return reveal();
      }

      override get delta(): Point {
        return delta;
      }
    },
  );
}

const shapeOf = (target: Target): Shape | undefined => (target instanceof Node ? target.visibleWorldBounds : target);

const lent = (name: string) => () => Entry.getManager('GuideManager')?.getGuideDataSource(name)?.shape(name);
