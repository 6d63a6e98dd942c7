/*
 * Limits how long a silent login waits for the runtime to 15 seconds.
 */
import { withTimeout } from '#framework/async/withTimeout';

const SILENT_TIMEOUT_MS = 15_000;

export const limitSilentLogin = <Answer>(answer: Promise<Answer>): Promise<Answer> =>
  withTimeout(answer, SILENT_TIMEOUT_MS, 'The runtime did not answer the login in time.');
