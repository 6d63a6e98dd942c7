import { messageOf } from '#framework/utils/messageOf';
import { watchFile } from './silence';

/** Addresses of files that were damaged or stopped arriving. They are requested again without the browser's cache. */
export const damagedUrls = new Set<string>();

export interface FetchedFile {
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly type: string;
}

/** Loads a file of the game. Rejects if the file is missing, or if its data stops arriving. */
export async function fetchFile(url: string): Promise<FetchedFile> {
  const address = new URL(url, location.href);
  // Removes the query, because `pageStart.earlyRequests` has addresses without it.
  address.search = '';
  // Uses the page's request for this file if there is one.
  const earlyRequest = globalThis.pageStart?.earlyRequests.get(address.href);
  globalThis.pageStart?.earlyRequests.delete(address.href);
  const connection = earlyRequest?.connection ?? new AbortController();
  const timeout = new Promise<never>((_, fail) => {
    const rejectDownload = () => fail(new Error('no more data arrived'));
    connection.signal.addEventListener('abort', rejectDownload);
  });
  const watch = watchFile(() => {
    damagedUrls.add(url);
    connection.abort();
    globalThis.pageStart?.cancelUnused();
  });
  try {
    const request = () => fetch(url, { signal: connection.signal, ...(damagedUrls.has(url) && { cache: 'reload' }) });
    const response = await Promise.race([
      earlyRequest?.answer.then((earlyResponse) => earlyResponse ?? request()) ?? request(),
      timeout,
    ]);
    if (!response.ok) throw new Error(`${response.status} ${response.statusText}`);
    const parts: Uint8Array[] = [];
    for (const reader = response.body?.getReader(); reader; ) {
      const { done, value } = await Promise.race([reader.read(), timeout]);
      if (done) break;
      parts.push(value);
      watch.reportProgress();
    }
    damagedUrls.delete(url);
    return { bytes: concatenate(parts), type: response.headers.get('Content-Type') ?? '' };
  } catch (error) {
    throw new Error(`"${url}" did not load: ${messageOf(error)}`, { cause: error });
  } finally {
    watch.end();
  }
}

/** Loads a file and decodes it. If it cannot be decoded, the next request does not use the browser's cache. */
export async function fetchDecoded<T>(url: string, decode: (file: FetchedFile) => Promise<T>): Promise<T> {
  const file = await fetchFile(url);
  try {
    return await decode(file);
  } catch (error) {
    damagedUrls.add(url);
    throw error;
  }
}

function concatenate(parts: readonly Uint8Array[]): Uint8Array<ArrayBuffer> {
  const whole = new Uint8Array(parts.reduce((size, part) => size + part.length, 0));
  let end = 0;
  for (const part of parts) {
    whole.set(part, end);
    end += part.length;
  }
  return whole;
}
