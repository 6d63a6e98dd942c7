import { messageOf } from '#framework/messageOf';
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
  // Removes the query, because `pageStart.answers` has addresses without it.
  address.search = '';
  // Uses the page's request for this file if there is one.
  const first = globalThis.pageStart?.answers.get(address.href);
  globalThis.pageStart?.answers.delete(address.href);
  const connection = first?.connection ?? new AbortController();
  const silence = new Promise<never>((_, fail) => {
    const tell = () => fail(new Error('no more data arrived'));
    connection.signal.addEventListener('abort', tell);
  });
  const watch = watchFile(() => {
    damagedUrls.add(url);
    connection.abort();
    globalThis.pageStart?.letGo();
  });
  try {
    const ask = () => fetch(url, { signal: connection.signal, ...(damagedUrls.has(url) && { cache: 'reload' }) });
    const answer = await Promise.race([first?.answer.then((heard) => heard ?? ask()) ?? ask(), silence]);
    if (!answer.ok) throw new Error(`${answer.status} ${answer.statusText}`);
    const parts: Uint8Array[] = [];
    for (const reader = answer.body?.getReader(); reader; ) {
      const { done, value } = await Promise.race([reader.read(), silence]);
      if (done) break;
      parts.push(value);
      watch.heard();
    }
    damagedUrls.delete(url);
    return { bytes: concatenate(parts), type: answer.headers.get('Content-Type') ?? '' };
  } catch (error) {
    throw new Error(`"${url}" did not load: ${messageOf(error)}`, { cause: error });
  } finally {
    watch.end();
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
