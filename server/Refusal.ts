import type { EnErrorCode } from '#schema/apiMsg';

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
