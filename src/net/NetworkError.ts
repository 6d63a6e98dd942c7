export const NETWORK_ERROR_NAME = 'NetworkError';

/**
 * Reason why a request failed. If the server has refused the request, the server's error code is in
 * `NetworkRequest.response`.
 */
export class NetworkError extends Error {
  override readonly name = NETWORK_ERROR_NAME;

  static readonly RequestInvalid = new NetworkError('Request invalid.');
  static readonly RequestNotConfigured = new NetworkError(
    'The request has no HTTP client and no server room to be sent with.',
  );
  static readonly Timeout = new NetworkError('Request timeout.');
  static readonly TransportProblem = new NetworkError('The HTTP client got no response.');

  static ResponseNotValid(reason: unknown = ''): NetworkError {
    return new NetworkError(`Response not valid: ${reason instanceof Error ? reason.message : reason}`);
  }

  static ResponseServerError(message = 'Response server error.'): NetworkError {
    return new NetworkError(message);
  }
}
