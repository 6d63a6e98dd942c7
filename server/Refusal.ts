import { EnErrorCode } from '#schema/apiMsg';

/** Thrown to refuse a request. Nothing is changed. The client receives the code, the log the reason. */
export class Refusal extends Error {
  constructor(
    readonly code: EnErrorCode,
    reason: string,
  ) {
    super(reason);
    this.name = 'Refusal';
  }
}

/** Refusal for a request that names something unknown, or that no game would send. */
export const invalid = (reason: string): Refusal => new Refusal(EnErrorCode.CODE_INVALID_PARAM, reason);
