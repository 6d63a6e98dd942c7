/** Seconds without data until the download of a file is given up. */
export const MAX_SILENCE_SECONDS = 8;
/**
 * Replaces `MAX_SILENCE_SECONDS` while the page is loading scripts. Longer, because scripts report only their end, not
 * their progress.
 */
const MAX_SCRIPT_SECONDS = 30;

interface Expected {
  /** Number of the file, in the order of requests. */
  readonly fileNumber: number;
  quiet: number;
  readonly giveUp: () => void;
}

const pendingFiles = new Set<Expected>();
let fileCount = 0;
/**
 * `heard` is the value of `pageStart.heard` at the last check. `quiet` counts the checks since this value has changed.
 * There is one check per second.
 */
const page = { heard: 0, quiet: 0 };
let counting: ReturnType<typeof setInterval> | undefined;

/**
 * Calls `giveUp` if the data of a file stops arriving. The whole download may take any time. Call `heard` for each part
 * of the response, and `end` when the download has succeeded or failed.
 */
export function watchFile(giveUp: () => void): { heard(): void; end(): void } {
  const file: Expected = { fileNumber: ++fileCount, quiet: 0, giveUp };
  pendingFiles.add(file);
  // Counts seconds with a timer, because the time in which the page is suspended must not count.
  counting ??= setInterval(countSecond, 1000);
  return { heard: () => resetSilence(file.fileNumber), end: () => stopWatching(file) };
}

function stopWatching(file: Expected): void {
  pendingFiles.delete(file);
  if (pendingFiles.size) return;
  clearInterval(counting);
  counting = undefined;
}

/** Sets the seconds without data to 0 for file number `from` and all later ones, because they may be waiting for it. */
function resetSilence(from: number): void {
  for (const file of pendingFiles) if (file.fileNumber >= from) file.quiet = 0;
}

function countSecond(): void {
  const { awaited, heard } = globalThis.pageStart ?? { awaited: 0, heard: 0 };
  page.quiet++;
  if (heard !== page.heard) {
    Object.assign(page, { heard, quiet: 0 });
    resetSilence(0);
  }
  const maxSeconds = awaited && page.quiet <= MAX_SCRIPT_SECONDS ? MAX_SCRIPT_SECONDS : MAX_SILENCE_SECONDS;
  for (const file of [...pendingFiles]) {
    if (++file.quiet <= maxSeconds) continue;
    stopWatching(file);
    file.giveUp();
  }
}
