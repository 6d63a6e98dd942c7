declare global {
  /** Addresses that the page has asked for by itself, until the game wants them, too: only their end is heard. */
  var filesAhead: Set<string> | undefined;
}

/** Seconds without a byte, after which a file does not come any more. */
export const PATIENCE = 8;
/** The same behind files of which no byte is heard: the largest needs so long on the slowest line that one can play on. */
const BEHIND_OTHERS = 30;

interface Expected {
  readonly address: string;
  /** Its place in the order of all files. */
  readonly place: number;
  quiet: number;
  readonly giveUp: () => void;
}

/** Files on their way. */
const expected = new Set<Expected>();
let places = 0;
const ahead = { count: 0, quiet: 0 };
let counting: ReturnType<typeof setInterval> | undefined;

/**
 * Gives up a file that has gone silent, however long one takes that still trickles. The answer wants to hear of each
 * part, and of the end.
 */
export function watchFile(address: string, giveUp: () => void): { heard(): void; end(): void } {
  const file: Expected = { address, place: ++places, quiet: 0, giveUp };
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
  const { filesAhead } = globalThis;
  for (const { address } of expected) filesAhead?.delete(address);
  const count = filesAhead?.size ?? 0;
  ahead.quiet++;
  if (count !== ahead.count) {
    Object.assign(ahead, { count, quiet: 0 });
    hear(0);
  }
  const patience = count && ahead.quiet <= BEHIND_OTHERS ? BEHIND_OTHERS : PATIENCE;
  for (const file of [...expected]) {
    if (++file.quiet <= patience) continue;
    leave(file);
    file.giveUp();
  }
}
