const KEY = 'reloaded-at';
const PAUSE_MS = 60_000;

/**
 * Starts a minute in which this tab must not reload automatically again. Returns false if such a minute is running
 * already, or if the browser cannot store the time.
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
