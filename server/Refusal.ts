import { EnErrorCode } from '#schema/apiMsg';

/** Ends a request without any effect; the client is told the code, the log the reason. */
export class Refusal extends Error {
  constructor(
    readonly code: EnErrorCode,
    reason: string,
  ) {
    super(reason);
    this.name = 'Refusal';
  }
}

/** The request speaks of what does not exist, or of what no game sends. */
export const invalid = (reason: string): Refusal => new Refusal(EnErrorCode.CODE_INVALID_PARAM, reason);
