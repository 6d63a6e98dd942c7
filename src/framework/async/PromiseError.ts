export const UNKONWN_ERROR_CODE = 0;

const NAME = 'com.qx.promise.reject.error';

/** Error with a code, for example from the server. The code is 0 if there is none. */
export class PromiseError extends Error {
  private static shared: PromiseError | undefined;
  code = UNKONWN_ERROR_CODE;

  /** Converts any thrown value to a `PromiseError`. Returns a `PromiseError` unchanged. */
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
