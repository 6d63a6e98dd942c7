import { type Point, ZERO } from '#engine/math';
import { Node } from '#engine/Node';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseGuideLocation } from './BaseGuideLocation';
import type {} from './GuideManager';
import type { Shape } from './TutorialParams';

type Args = readonly string[];
/** Target of a tutorial step. A node counts only while it is visible. */
export type Target = Shape | Node | undefined;

interface LocationOptions {
  /** Areas of further targets of the same step. They are listed before this one, so the hand points at them first. */
  readonly getOtherTargets?: (args: Args) => readonly Shape[];
  /** Offset of the hand from the middle of the target. */
  readonly delta?: Point;
  /** Scrolls to the target. */
  readonly scrollToTarget?: () => Promise<unknown> | undefined;
}

/**
 * Registers a target for tutorial steps. "BoardGrid_3_4" in the table "guides" calls the function that is registered
 * for "BoardGrid", with the arguments "3" and "4". Without a function, the view that owns the target must call
 * `registerGuideDataSource`.
 */
export function registerLocation(
  stem: string,
  target: (args: Args) => Target = areaFromView(`${stem}Location`),
  { getOtherTargets = () => [], delta = ZERO, scrollToTarget = () => undefined }: LocationOptions = {},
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
        return getOtherTargets(this.args);
      }

      override bringIntoView(): Promise<unknown> | undefined {
        return scrollToTarget();
      }

      override get delta(): Point {
        return delta;
      }
    },
  );
}

const shapeOf = (target: Target): Shape | undefined => (target instanceof Node ? target.visibleWorldBounds : target);

const areaFromView = (name: string) => () => Entry.getManager('GuideManager')?.getGuideDataSource(name)?.shape(name);
