import { EnErrorCode } from '#schema/apiMsg';

/**
 * Thrown to refuse a request. The account is not changed. The client receives the code, and the log contains the
 * reason.
 */
export class Refusal extends Error {
  constructor(
    readonly code: EnErrorCode,
    reason: string,
  ) {
    super(reason);
    this.name = 'Refusal';
  }
}

/** Returns a refusal with the error code for invalid parameters. */
export const invalid = (reason: string): Refusal => new Refusal(EnErrorCode.CODE_INVALID_PARAM, reason);
