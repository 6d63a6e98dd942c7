import type { Point } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseGuideAction } from './BaseGuideAction';
import type {} from './GuideManager';

type Args = readonly string[];

interface StepOptions {
  /** True to accept a touch anywhere. By default, only a touch on the first target counts. */
  readonly acceptsAnyTouch?: boolean;
  /** False if the step is not possible now. Then the tutorial ends. */
  readonly satisfy?: () => boolean;
  /** True (default) if the action starts after the overlay has faded out. False if both happen at once. */
  readonly inSequence?: boolean;
  /** Called before the step is shown, for example to scroll to its target. */
  readonly prepare?: (args: Args) => Promise<unknown> | undefined;
}

/**
 * Registers a step that the player does with one tap. "OpenView_StoreView" in the table "guides" calls the function
 * that is registered for "OpenView", with the argument "StoreView". Without a function, the view that owns the target
 * must call `registerGuideDelegate`.
 */
export function registerStep(
  stem: string,
  run: (args: Args) => unknown = actionOfView(`${stem}Action`),
  { acceptsAnyTouch = false, satisfy = () => true, inSequence = true, prepare = () => undefined }: StepOptions = {},
): void {
  registerClass(`${stem}Action`)(
    class extends BaseGuideAction {
      override readonly targetCount = acceptsAnyTouch ? 0 : 1;
      private args: Args = [];

      override onPrepare(...args: Args): void {
        this.args = args;
      }

      override satisfy(): boolean {
        return satisfy();
      }

      override executeInSequence(): boolean {
        return inSequence;
      }

      override beforeShowTutorialPromise(): Promise<unknown> | undefined {
        return prepare(this.args);
      }

      override onTutorialTouch(point: Point): void {
        if (acceptsAnyTouch || this.isLocationInsideRectAtIndex(point, 0)) void this.execute();
      }

      async onExecute(): Promise<void> {
        await run(this.args);
      }
    },
  );
}

const actionOfView = (name: string) => () => Entry.getManager('GuideManager')?.getGuideDelegate(name)?.execute(name);
