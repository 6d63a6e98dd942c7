import { messageOf } from '#framework/messageOf';
import { watchFile } from './silence';

declare global {
  /** By address, what the page has asked for before any script of the game ran; nothing where that did not arrive. */
  var firstAnswers: Map<string, Promise<Response | undefined>> | undefined;
}

/** Addresses of files that came damaged, which the browser may keep for a year, or never, when it may go on waiting for them. */
export const distrusted = new Set<string>();

export interface FetchedFile {
  readonly bytes: Uint8Array<ArrayBuffer>;
  readonly type: string;
}

/** A file of the game's own. Fails when it is not there, and when no byte of it comes any more. */
export async function fetchFile(url: string): Promise<FetchedFile> {
  const address = new URL(url, location.href);
  // The time of the question, which keeps caches out.
  address.search = '';
  const connection = new AbortController();
  const silence = new Promise<never>((_, fail) => {
    const tell = () => fail(new Error('nothing comes any more'));
    connection.signal.addEventListener('abort', tell);
  });
  const watch = watchFile(address.href, () => {
    distrusted.add(url);
    connection.abort();
  });
  try {
    const answer = await Promise.race([ask(url, address, connection.signal), silence]);
    if (!answer.ok) throw new Error(`${answer.status} ${answer.statusText}`);
    const parts: Uint8Array[] = [];
    for (const reader = answer.body?.getReader(); reader; ) {
      const { done, value } = await Promise.race([reader.read(), silence]);
      if (done) break;
      parts.push(value);
      watch.heard();
    }
    return { bytes: joined(parts), type: answer.headers.get('Content-Type') ?? '' };
  } catch (error) {
    throw new Error(`"${url}" did not load: ${messageOf(error)}`, { cause: error });
  } finally {
    watch.end();
  }
}

/** The first to want what is already on its way gets that. */
async function ask(url: string, { href }: URL, signal: AbortSignal): Promise<Response> {
  const first = globalThis.firstAnswers?.get(href);
  globalThis.firstAnswers?.delete(href);
  return (await first) ?? fetch(url, { signal, ...(distrusted.has(url) && { cache: 'reload' }) });
}

function joined(parts: readonly Uint8Array[]): Uint8Array<ArrayBuffer> {
  const whole = new Uint8Array(parts.reduce((size, part) => size + part.length, 0));
  let end = 0;
  for (const part of parts) {
    whole.set(part, end);
    end += part.length;
  }
  return whole;
}
