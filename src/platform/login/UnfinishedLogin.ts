import { PromiseError } from '#framework/async/PromiseError';

/** Error for a login whose window is still open after the timeout. */
export class UnfinishedLogin extends PromiseError {
  constructor(
    /** Resolves if the player completes the login in this window later. The next login then succeeds without a window. */
    readonly completed: Promise<void>,
  ) {
    super('The player has not completed the login in time.');
  }
}
