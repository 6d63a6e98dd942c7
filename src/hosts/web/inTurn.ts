const NAME = 'picnic-kiosk.newcomer';
/** Milliseconds for the page before: it may hang, or sleep in the background. */
const MAX_WAIT_MS = 5000;

/** One page of this browser after the other, as far as it knows of turns: older ones and unsafe addresses have none. */
export async function inTurn<Result>(run: () => Promise<Result>): Promise<Result> {
  const { locks } = navigator as Partial<Navigator>;
  if (!locks) return run();
  let end = () => {};
  const ended = new Promise<void>((resolve) => {
    end = resolve;
  });
  await new Promise<void>((begin) => {
    setTimeout(begin, MAX_WAIT_MS);
    const turn = locks.request(NAME, () => {
      begin();
      return ended;
    });
    turn.catch(() => begin());
  });
  return run().finally(end);
}
