import { damagedUrls, fetchFile } from './fetchFile';

/** Scripts by address that have come, or are on their way. */
const scripts = new Map<string, Promise<void>>();

/**
 * Each `import()` of the built game goes this way, with the addresses of all scripts that it needs. A browser waits for
 * ever for a script that does not come, and lets everyone who asks for it again wait, too: so it only gets what has been
 * fetched before, and finds that in its cache.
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

/** Nobody may have said that only half of it came. The browser would keep that for a year; the next start finds the whole. */
function refetchDamaged(url: string): void {
  damagedUrls.add(url);
  fetchScript(url).catch(console.warn);
}

function fetchOnce(url: string): Promise<void> | undefined {
  if (globalThis.pageStart?.scripts.includes(url)) return undefined;
  const coming = scripts.get(url) ?? fetchScript(url);
  scripts.set(url, coming);
  coming.catch(() => scripts.delete(url));
  return coming;
}

async function fetchScript(url: string): Promise<void> {
  try {
    await fetchFile(url);
  } catch (cause) {
    throw new Error(`The module script "${url}" did not come.`, { cause });
  }
}
