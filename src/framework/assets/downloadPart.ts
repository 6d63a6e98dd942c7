import { inspection } from '#engine/inspection';
import { PromiseError } from '../async/PromiseError';
import { withTimeout } from '../async/withTimeout';
import { Moment } from '../hooks/Moment';
import { ports } from '../host/ports';
import { Bundle } from './AssetBundleConst';
import { retryUntilLoaded, SHORT_RETRY_PAUSE_MS } from './retryUntilLoaded';

/**
 * Emitted if a view or a room that the player needs cannot be downloaded, although the server responds. This can happen
 * after a new version was published. Only a restart helps.
 */
export const restartNeeded = new Moment(['CommonViewController']);

/** Error for a part of the game that could not be downloaded. `isOffline` is true if the server did not respond. */
export class DownloadError extends PromiseError {
  constructor(
    reason: unknown,
    readonly isOffline: boolean,
  ) {
    super(PromiseError.from(reason).message, { cause: reason });
  }
}

/**
 * True if a part of the game could not be downloaded, although the server responds. This can happen after a new version
 * was published. Then only a restart helps.
 */
export const isMissingOnServer = (error: unknown): boolean => error instanceof DownloadError && !error.isOffline;

const SERVER_TIMEOUT_MS = 5000;

let activeDownloads = 0;
export const isDownloading = (): boolean => activeDownloads > 0;
inspection.busyWhile(isDownloading);

/**
 * Downloads a part of the game that the player needs, such as code or a prefab. If the server can be reached, a failed
 * download is repeated once.
 */
export async function downloadPart<T>(download: () => Promise<T>): Promise<T> {
  activeDownloads++;
  try {
    return await downloadWithRetry(download);
  } finally {
    activeDownloads--;
  }
}

async function downloadWithRetry<T>(download: () => Promise<T>): Promise<T> {
  try {
    return await download();
  } catch (error) {
    if (!(await isServerReachable())) throw new DownloadError(error, true);
  }
  try {
    return await download();
  } catch (error) {
    throw new DownloadError(error, false);
  }
}

const isServerReachable = (): Promise<boolean> =>
  pingServer().then(
    () => true,
    () => false,
  );

/** Resolves when the server responds, or when `isWanted` returns false. */
export async function waitForServer(isWanted: () => boolean): Promise<void> {
  await retryUntilLoaded('The server', pingServer, isWanted, SHORT_RETRY_PAUSE_MS);
}

/** Rejects if the server does not respond. The time in the URL prevents an answer from a cache. */
async function pingServer(): Promise<void> {
  const url = `${ports.packageRoot}${Bundle.BundleBuildInfoFileName}.txt?t=${ports.clock.now()}`;
  try {
    await withTimeout(ports.text(url), SERVER_TIMEOUT_MS, `"${url}" takes too long.`);
  } catch (cause) {
    throw new Error('The server does not respond.', { cause });
  }
}
