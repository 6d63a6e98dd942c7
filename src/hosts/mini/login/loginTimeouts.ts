import { withTimeout } from '#framework/withTimeout';

const SILENT_TIMEOUT_MS = 15_000;
/** Timeout for logins that may open a window. Longer, because the player may have to type something there. */
const WINDOW_TIMEOUT_MS = 30_000;
const FAILURE = 'The runtime did not answer the login in time.';

export const silentLogin = <Answer>(answer: Promise<Answer>): Promise<Answer> =>
  withTimeout(answer, SILENT_TIMEOUT_MS, FAILURE);

/** Limits the time of logins that may open a window. */
export const windowLogin = <Answer>(answer: Promise<Answer>): Promise<Answer> =>
  withTimeout(answer, WINDOW_TIMEOUT_MS, FAILURE);
