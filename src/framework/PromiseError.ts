export const UNKONWN_ERROR_CODE = 0;

const NAME = 'com.qx.promise.reject.error';

/** Why something asynchronous failed; `code` is the server's or the platform's, 0 when there is none. */
export class PromiseError extends Error {
  private static shared: PromiseError | undefined;
  code = UNKONWN_ERROR_CODE;

  /** Makes whatever was thrown into a `PromiseError`; one that is one already stays the same. */
  static from(value: unknown): PromiseError {
    if (value instanceof PromiseError) return value;
    if (!(value instanceof Error)) return PromiseError.errorWith(String(value));
    const error = PromiseError.errorWith(value.message);
    error.cause = value;
    return error;
  }

  static errorWith(message: string, code = UNKONWN_ERROR_CODE): PromiseError {
    const error = new PromiseError(message);
    error.code = code;
    error.name = NAME;
    return error;
  }

  static get empty(): PromiseError {
    PromiseError.shared ??= PromiseError.errorWith('');
    return PromiseError.shared;
  }
}
