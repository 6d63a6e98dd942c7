export enum HTTPMethod {
  GET = 0,
  POST = 1,
  HEAD = 2,
  PUT = 3,
}

export enum HTTPResult {
  Undefined = 0,
  Success = 1,
  Failure = 2,
  Cancel = 3,
}

/** Default timeout of HTTP requests in seconds. */
export const DEFAULT_TIMEOUT = 15;
