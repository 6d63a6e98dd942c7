import { PromiseError } from '../PromiseError';

/**
 * Error for a step of the start that will fail again until the player does something. So it is not repeated
 * automatically.
 */
export class StartRefusal extends PromiseError {
  constructor(
    /** Key of the text that tells the player the reason. */
    readonly text: string,
    reason: unknown,
  ) {
    super(PromiseError.from(reason).message, { cause: reason });
  }
}
