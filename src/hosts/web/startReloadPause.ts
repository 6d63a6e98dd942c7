const KEY = 'reloaded-at';
const PAUSE_MS = 60_000;

/**
 * Starts a minute in which this tab does not reload by itself, so that a page that fails at each start does not reload
 * without end. Returns false if such a minute is running already, or if the browser stores nothing.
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
