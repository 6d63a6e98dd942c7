import { isMissingOnServer } from '../assets/downloadPart';
import { Logger } from '../host/Logger';

/** Tells the player that a necessary step of the start has failed. `retry` repeats it. */
export type ShowFailure = (error: unknown, retry: () => void) => void;

/**
 * Runs a step of the start. After a failure, calls `showFailure`, and runs the step again when `showFailure` calls
 * `retry`. Rethrows errors that only a restart can fix, and all errors if `showFailure` is undefined.
 */
export async function runWithRetryPrompt<T>(step: () => Promise<T>, showFailure: ShowFailure | undefined): Promise<T> {
  for (;;) {
    try {
      return await step();
    } catch (error) {
      if (!showFailure || isMissingOnServer(error)) throw error;
      Logger.error('A step of the start has failed. The player can retry it.', error);
      await new Promise<void>((retry) => showFailure(error, retry));
    }
  }
}
