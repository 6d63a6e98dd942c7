import { damagedUrls, fetchFile } from './fetchFile';

/** Scripts that `fetchOnce` has fetched or is fetching, by address. */
const scripts = new Map<string, Promise<void>>();

/**
 * Replaces `import()` in the built game. Fetches the `needed` scripts first, because a browser may wait without end for
 * a script that does not arrive.
 */
export async function importFetched<T>(load: () => Promise<T>, needed: readonly string[] = []): Promise<T> {
  globalThis.pageStart?.firstArrived();
  const urls = needed.map((script) => import.meta.env.BASE_URL + script);
  await Promise.all(urls.map(fetchOnce));
  try {
    return await load();
  } catch (error) {
    if (error instanceof SyntaxError) urls.forEach(refetchDamaged);
    throw error;
  }
}

/** Fetches a script again. The browser may have cached an incomplete one for a year. */
function refetchDamaged(url: string): void {
  damagedUrls.add(url);
  fetchScript(url).catch(console.warn);
}

function fetchOnce(url: string): Promise<void> | undefined {
  if (globalThis.pageStart?.scripts.includes(url)) return undefined;
  const download = scripts.get(url) ?? fetchScript(url);
  scripts.set(url, download);
  download.catch(() => scripts.delete(url));
  return download;
}

async function fetchScript(url: string): Promise<void> {
  try {
    await fetchFile(url);
  } catch (cause) {
    throw new Error(`The module script "${url}" did not load.`, { cause });
  }
}
