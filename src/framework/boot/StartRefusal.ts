import { PromiseError } from '../PromiseError';

/** Ends a step of the start that fails again until the player does something. It is not tried again without the player. */
export class StartRefusal extends PromiseError {
  constructor(
    /** Key of the text that tells the player why. */
    readonly text: string,
    reason: unknown,
  ) {
    super(PromiseError.from(reason).message, { cause: reason });
  }
}
