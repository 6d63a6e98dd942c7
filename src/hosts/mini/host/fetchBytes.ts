/*
 * Turns the runtime's request with callbacks into a promise, and returns it together with a
 * function that cancels the request.
 */
import type { HttpHeaders, HttpReply, HttpTransport } from '#framework/host/ports';
import type { Machine } from './Machine';

interface RequestOptions {
  readonly url: string;
  readonly method: 'GET' | 'POST';
  readonly body?: string;
  readonly headers?: HttpHeaders | undefined;
}

/**
 * Sends a request. `reply` resolves with the status and the bytes of the response, or rejects if the server cannot be
 * reached.
 */
export function fetchBytes(
  machine: Machine,
  { url, method, body, headers }: RequestOptions,
): ReturnType<HttpTransport['post']> {
  // The function given to `Promise` runs at once, so this is assigned before `fetchBytes` returns,
  // and `abort` can reach the request.
  let runningRequest: { abort(): void } | undefined;
  const reply = new Promise<HttpReply>((resolve, reject) => {
    runningRequest = machine.request({
      url,
      method,
      ...(body !== undefined && {
        data: body,
        header: { 'content-type': 'application/x-www-form-urlencoded', ...headers },
      }),
      dataType: 'other',
      responseType: 'arraybuffer',
      // The status is passed on unchecked, so a 404 reported here resolves too. Some answers may
      // arrive as text in spite of `arraybuffer`, and are encoded as UTF-8.
      success: ({ statusCode, data }) =>
        resolve({
          status: statusCode,
          bytes: typeof data === 'string' ? new TextEncoder().encode(data) : new Uint8Array(data),
        }),
      fail: ({ errMsg = '' }) => reject(new Error(`"${url}" cannot be reached. ${errMsg}`)),
    });
  });
  return { reply, abort: () => runningRequest?.abort() };
}
