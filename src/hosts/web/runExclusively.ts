const NAME = 'picnic-kiosk.newcomer';
/** Longest wait for another page, which may hang or be suspended. */
const MAX_WAIT_MS = 5000;

/**
 * Runs `run` when no other page of this browser is running it, or after `MAX_WAIT_MS`. Runs it at once if the browser
 * has no locks, as in old browsers and on pages without HTTPS.
 */
export async function runExclusively<Result>(run: () => Promise<Result>): Promise<Result> {
  const { locks } = navigator as Partial<Navigator>;
  if (!locks) return run();
  let end = () => {};
  const runEnded = new Promise<void>((resolve) => {
    end = resolve;
  });
  await new Promise<void>((start) => {
    setTimeout(start, MAX_WAIT_MS);
    const lockRequest = locks.request(NAME, () => {
      start();
      return runEnded;
    });
    lockRequest.catch(() => start());
  });
  return run().finally(end);
}
