import { isMissingOnServer } from '../downloadPart';
import { Logger } from '../Logger';

/** Shows that something the start cannot do without failed; `retry` tries it again. */
export type ShowFailure = (error: unknown, retry: () => void) => void;

/** Does a step of the start, again whenever the player wants it after a failure. What only a new start mends is the caller's. */
export async function runWithRetryPrompt<T>(step: () => Promise<T>, tell: ShowFailure | undefined): Promise<T> {
  for (;;) {
    try {
      return await step();
    } catch (error) {
      if (!tell || isMissingOnServer(error)) throw error;
      Logger.error('The start cannot go on.', error);
      await new Promise<void>((retry) => tell(error, retry));
    }
  }
}
