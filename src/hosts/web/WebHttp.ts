import type { HttpReply, HttpTransport } from '#framework/host/ports';

/** Sends forms with the browser's `fetch`. */
export class WebHttp implements HttpTransport {
  post(url: string, form: string): ReturnType<HttpTransport['post']> {
    const controller = new AbortController();
    return { reply: send(url, form, controller.signal), abort: () => controller.abort() };
  }
}

async function send(url: string, form: string, signal: AbortSignal): Promise<HttpReply> {
  const response = await fetch(url, {
    method: 'POST',
    headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
    body: form,
    credentials: 'omit',
    cache: 'no-store',
    signal,
  });
  return { status: response.status, bytes: new Uint8Array(await response.arrayBuffer()) };
}
