/** Seconds without data until the download of a file is given up. */
export const MAX_SILENCE_SECONDS = 8;
/**
 * Replaces `MAX_SILENCE_SECONDS` while the page is loading scripts. Longer, because scripts report only their end, not
 * their progress.
 */
const MAX_SCRIPT_SECONDS = 30;

interface PendingFile {
  /** Number of the file, in the order of requests. */
  readonly fileNumber: number;
  silentSeconds: number;
  readonly giveUp: () => void;
}

const pendingFiles = new Set<PendingFile>();
let fileCount = 0;
/**
 * `heard` is the value of `pageStart.heard` at the last check. `silentSeconds` counts the checks since this value has
 * changed. There is one check per second.
 */
const page = { heard: 0, silentSeconds: 0 };
let timer: ReturnType<typeof setInterval> | undefined;

/**
 * Calls `giveUp` if the data of a file stops arriving. The whole download may take any time. Call `heard` for each part
 * of the response, and `end` when the download has succeeded or failed.
 */
export function watchFile(giveUp: () => void): { reportProgress(): void; end(): void } {
  const file: PendingFile = { fileNumber: ++fileCount, silentSeconds: 0, giveUp };
  pendingFiles.add(file);
  // Counts seconds with a timer, because the time in which the page is suspended must not count.
  timer ??= setInterval(countSecond, 1000);
  return { reportProgress: () => resetSilence(file.fileNumber), end: () => stopWatching(file) };
}

function stopWatching(file: PendingFile): void {
  pendingFiles.delete(file);
  if (pendingFiles.size) return;
  clearInterval(timer);
  timer = undefined;
}

/** Sets the seconds without data to 0 for file number `from` and all later ones, because they may be waiting for it. */
function resetSilence(from: number): void {
  for (const file of pendingFiles) if (file.fileNumber >= from) file.silentSeconds = 0;
}

function countSecond(): void {
  const { missingScripts, progressCount } = globalThis.pageStart ?? { missingScripts: 0, progressCount: 0 };
  page.silentSeconds++;
  if (progressCount !== page.heard) {
    Object.assign(page, { heard: progressCount, silentSeconds: 0 });
    resetSilence(0);
  }
  const maxSeconds =
    missingScripts && page.silentSeconds <= MAX_SCRIPT_SECONDS ? MAX_SCRIPT_SECONDS : MAX_SILENCE_SECONDS;
  for (const file of [...pendingFiles]) {
    if (++file.silentSeconds <= maxSeconds) continue;
    stopWatching(file);
    file.giveUp();
  }
}
