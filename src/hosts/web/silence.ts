/** Seconds without a byte, after which a file does not come any more. */
export const MAX_SILENCE_SECONDS = 8;
/** The same behind scripts, of which only the end is heard: the largest needs so long on the slowest line that one can play on. */
const MAX_SCRIPT_SECONDS = 30;

interface Expected {
  /** Its place in the order of all files. */
  readonly place: number;
  quiet: number;
  readonly giveUp: () => void;
}

/** Files on their way. */
const pendingFiles = new Set<Expected>();
let fileCount = 0;
/** Of what the page loads by itself. */
const page = { heard: 0, quiet: 0 };
let counting: ReturnType<typeof setInterval> | undefined;

/**
 * Gives up a file that has gone silent, however long one takes that still trickles. The answer wants to hear of each
 * part, and of the end.
 */
export function watchFile(giveUp: () => void): { heard(): void; end(): void } {
  const file: Expected = { place: ++fileCount, quiet: 0, giveUp };
  pendingFiles.add(file);
  // Counted, not measured: a page that slept has heard nothing, and its files may be there.
  counting ??= setInterval(countSecond, 1000);
  return { heard: () => resetSilence(file.place), end: () => stopWatching(file) };
}

function stopWatching(file: Expected): void {
  pendingFiles.delete(file);
  if (pendingFiles.size) return;
  clearInterval(counting);
  counting = undefined;
}

/** Whatever was asked for later may stand behind it on the line. */
function resetSilence(from: number): void {
  for (const file of pendingFiles) if (file.place >= from) file.quiet = 0;
}

function countSecond(): void {
  const { awaited, heard } = globalThis.pageStart ?? { awaited: 0, heard: 0 };
  page.quiet++;
  if (heard !== page.heard) {
    Object.assign(page, { heard, quiet: 0 });
    resetSilence(0);
  }
  const patience = awaited && page.quiet <= MAX_SCRIPT_SECONDS ? MAX_SCRIPT_SECONDS : MAX_SILENCE_SECONDS;
  for (const file of [...pendingFiles]) {
    if (++file.quiet <= patience) continue;
    stopWatching(file);
    file.giveUp();
  }
}
