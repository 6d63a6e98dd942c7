/** Seconds without a byte, after which a file does not come any more. */
export const PATIENCE = 8;
/** The same behind scripts, of which only the end is heard: the largest needs so long on the slowest line that one can play on. */
const BEHIND_SCRIPTS = 30;

interface Expected {
  /** Its place in the order of all files. */
  readonly place: number;
  quiet: number;
  readonly giveUp: () => void;
}

/** Files on their way. */
const expected = new Set<Expected>();
let places = 0;
/** Of what the page loads by itself. */
const page = { heard: 0, quiet: 0 };
let counting: ReturnType<typeof setInterval> | undefined;

/**
 * Gives up a file that has gone silent, however long one takes that still trickles. The answer wants to hear of each
 * part, and of the end.
 */
export function watchFile(giveUp: () => void): { heard(): void; end(): void } {
  const file: Expected = { place: ++places, quiet: 0, giveUp };
  expected.add(file);
  // Counted, not measured: a page that slept has heard nothing, and its files may be there.
  counting ??= setInterval(countOn, 1000);
  return { heard: () => hear(file.place), end: () => leave(file) };
}

function leave(file: Expected): void {
  expected.delete(file);
  if (expected.size) return;
  clearInterval(counting);
  counting = undefined;
}

/** Whatever was asked for later may stand behind it on the line. */
function hear(from: number): void {
  for (const file of expected) if (file.place >= from) file.quiet = 0;
}

function countOn(): void {
  const { awaited, heard } = globalThis.pageStart ?? { awaited: 0, heard: 0 };
  page.quiet++;
  if (heard !== page.heard) {
    Object.assign(page, { heard, quiet: 0 });
    hear(0);
  }
  const patience = awaited && page.quiet <= BEHIND_SCRIPTS ? BEHIND_SCRIPTS : PATIENCE;
  for (const file of [...expected]) {
    if (++file.quiet <= patience) continue;
    leave(file);
    file.giveUp();
  }
}
