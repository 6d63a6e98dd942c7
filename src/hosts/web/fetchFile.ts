declare global {
  /** By address, what the page has asked for before any script of the game ran; nothing where that did not arrive. */
  var firstAnswers: Map<string, Promise<Response | undefined>> | undefined;
}

/** Addresses of files that came damaged: the browser may keep them for a year. */
export const distrusted = new Set<string>();

/** A file of the game's own. The first to want what is already on its way gets that. */
export async function fetchFile(url: string): Promise<Response> {
  const address = new URL(url, location.href);
  // The time of the question, which keeps caches out.
  address.search = '';
  const first = globalThis.firstAnswers?.get(address.href);
  globalThis.firstAnswers?.delete(address.href);
  return (await first) ?? fetch(url, distrusted.has(url) ? { cache: 'reload' } : {});
}
