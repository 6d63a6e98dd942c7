import { PromiseError } from '../async/PromiseError';

/**
 * Error for a player who cannot start the game now, for example during maintenance. The start is repeated only when the
 * player taps, because each attempt may open a window.
 */
export class StartRefusal extends PromiseError {
  constructor(
    /** Key of the text that tells the player the reason. */
    readonly text: string,
    reason: unknown,
    /** Resolves when the reason no longer exists. The start is then repeated without a tap. */
    readonly solved?: Promise<void>,
  ) {
    super(PromiseError.from(reason).message, { cause: reason });
  }
}
