const KEY = 'reloaded-at';
const PAUSE_MS = 60_000;

/**
 * Returns true at most once a minute for this tab, so that the page does not reload again and again. Returns false if
 * the browser cannot store the time.
 */
export function startReloadPause(): boolean {
  try {
    const now = Date.now();
    if (Math.abs(now - Number(sessionStorage.getItem(KEY))) < PAUSE_MS) return false;
    sessionStorage.setItem(KEY, String(now));
    return true;
  } catch (error) {
    console.warn('The page does not reload automatically.', error);
    return false;
  }
}
