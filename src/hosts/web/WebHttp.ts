/*
 * Sends one POST request and hands back its reply together with an `abort` function; both share
 * one AbortController, so a caller can give up while the body is still being read, which rejects
 * `reply`.
 */
import type { HttpHeaders, HttpReply, HttpTransport } from '#framework/host/ports';

/** Posts data with the browser's `fetch`. */
export class WebHttp implements HttpTransport {
  post(url: string, body: string, headers?: HttpHeaders): ReturnType<HttpTransport['post']> {
    const controller = new AbortController();
    return { reply: send(url, body, headers, controller.signal), abort: () => controller.abort() };
  }
}

async function send(
  url: string,
  body: string,
  headers: HttpHeaders | undefined,
  signal: AbortSignal,
): Promise<HttpReply> {
  // An error status such as 404 still resolves, so callers have to check `status`.
  const response = await fetch(url, {
    method: 'POST',
    headers: { 'content-type': 'application/x-www-form-urlencoded', ...headers },
    body,
    credentials: 'omit',
    cache: 'no-store',
    signal,
  });
  return { status: response.status, bytes: new Uint8Array(await response.arrayBuffer()) };
}
