import { Logger } from '../Logger';

/** Shows that something the start cannot do without failed; `retry` tries it again. */
export type TellFailure = (error: unknown, retry: () => void) => void;

/** So often the player may try a file again. Then it may have gone with a former build, and only a new start helps. */
export const FILE_TRIES = 4;

/** Does a step of the start, again whenever the player wants it after a failure; the last of `tries` is the caller's. */
export async function insist<T>(
  step: () => Promise<T>,
  tell: TellFailure | undefined,
  tries = Number.POSITIVE_INFINITY,
): Promise<T> {
  for (let turn = 1; ; turn++) {
    try {
      return await step();
    } catch (error) {
      if (!tell || turn >= tries) throw error;
      Logger.error('The start cannot go on.', error);
      await new Promise<void>((retry) => tell(error, retry));
    }
  }
}
