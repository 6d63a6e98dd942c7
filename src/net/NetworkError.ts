export const NETWORK_ERROR_NAME = 'NetworkError';

/** Why a request failed. What the server said stands in the request's `response`. */
export class NetworkError extends Error {
  override readonly name = NETWORK_ERROR_NAME;

  static readonly RequestInvalid = new NetworkError('Request invalid.');
  static readonly RequestNotConfigured = new NetworkError('The request has no HTTP client request to travel with.');
  static readonly Timeout = new NetworkError('Request timeout.');
  static readonly TransportProblem = new NetworkError('The HTTP client got no answer.');

  static ResponseNotValid(reason: unknown = ''): NetworkError {
    return new NetworkError(`Response not valid: ${reason instanceof Error ? reason.message : reason}`);
  }

  static ResponseServerError(message = 'Response server error.'): NetworkError {
    return new NetworkError(message);
  }
}
