import { EnErrorCode } from '#schema/apiMsg';

/**
 * If a request handler throws this error, the request is refused: the account is not changed, the client receives the
 * code, and the log contains the reason.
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

export const invalid = (reason: string): Refusal => new Refusal(EnErrorCode.CODE_INVALID_PARAM, reason);
