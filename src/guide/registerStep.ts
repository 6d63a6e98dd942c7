import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { BaseGuideAction } from './BaseGuideAction';
import type {} from './GuideManager';

type Args = readonly string[];

interface StepOptions {
  /** Any touch will do, not only one on the first thing that the row points at. */
  readonly anywhere?: boolean;
  /** False keeps the guide from showing. */
  readonly satisfy?: () => boolean;
  /** The overlay goes first; otherwise both at once. */
  readonly inSequence?: boolean;
  /** Runs as the row begins: brings the target into view, say, before the overlay shows. */
  readonly prepare?: (args: Args) => Promise<unknown> | undefined;
}

/**
 * Adds something that the player does with one tap: "OpenView_StoreView" runs `OpenView` with the argument "StoreView".
 * Without a function, the view that owns the target does it: it calls `registerGuideDelegate`.
 */
export function registerStep(
  stem: string,
  run: (args: Args) => unknown = lent(`${stem}Action`),
  { anywhere = false, satisfy = () => true, inSequence = true, prepare = () => undefined }: StepOptions = {},
): void {
  registerClass(`${stem}Action`)(
    class extends BaseGuideAction {
      override readonly targets = anywhere ? 0 : 1;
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
        if (anywhere || this.isLocationInsideRectAtIndex(point, 0)) void this.execute();
      }

      async onExecute(): Promise<void> {
        await run(this.args);
      }
    },
  );
}

const lent = (name: string) => () => Entry.getManager('GuideManager')?.getGuideDelegate(name)?.execute(name);
