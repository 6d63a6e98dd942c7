import type { HttpReply, HttpTransport } from '#framework/ports';
import type { Machine } from './Machine';

interface Wish {
  readonly url: string;
  readonly method: 'GET' | 'POST';
  readonly form?: string;
}

/** Asks an address for bytes; rejects when nothing came back. */
export function fetchBytes(machine: Machine, { url, method, form }: Wish): ReturnType<HttpTransport['post']> {
  let running: { abort(): void } | undefined;
  const reply = new Promise<HttpReply>((resolve, reject) => {
    running = machine.request({
      url,
      method,
      ...(form !== undefined && {
        data: form,
        header: { 'content-type': 'application/x-www-form-urlencoded' },
      }),
      dataType: 'other',
      responseType: 'arraybuffer',
      success: ({ statusCode, data }) =>
        resolve({
          status: statusCode,
          bytes: typeof data === 'string' ? new TextEncoder().encode(data) : new Uint8Array(data),
        }),
      fail: ({ errMsg = '' }) => reject(new Error(`"${url}" cannot be reached. ${errMsg}`)),
    });
  });
  return { reply, abort: () => running?.abort() };
}
