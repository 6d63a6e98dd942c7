import { inspection } from '#engine/inspection';
import { Bundle } from './assets/AssetBundleConst';
import { Moment } from './Moment';
import { PromiseError } from './PromiseError';
import { ports } from './ports';
import { retryUntilLoaded, SHORT_RETRY_PAUSE_MS } from './retryUntilLoaded';
import { withTimeout } from './withTimeout';

/** The server answers and still does not bring a part of the game, as after a release: only a new start helps. */
export const restartNeeded = new Moment(['CommonViewController']);

/** A part of the game that could not be downloaded. */
export class DownloadError extends PromiseError {
  constructor(
    reason: unknown,
    readonly isOffline: boolean,
  ) {
    super(PromiseError.from(reason).message, { cause: reason });
  }
}

/** What the server has no more, as after a release, though it answers: only a new start helps. */
export const isMissingOnServer = (error: unknown): boolean => error instanceof DownloadError && !error.isOffline;

/** Milliseconds. */
const PATIENCE = 5000;

let underWay = 0;
export const isDownloading = (): boolean => underWay > 0;
inspection.busyWhile(isDownloading);

/** Downloads a part of the game: code, a template. A short gap in the connection costs a second try and no more. */
export async function downloadPart<T>(download: () => Promise<T>): Promise<T> {
  underWay++;
  try {
    return await persist(download);
  } finally {
    underWay--;
  }
}

async function persist<T>(download: () => Promise<T>): Promise<T> {
  try {
    return await download();
  } catch (error) {
    if (!(await serverAnswers())) throw new DownloadError(error, true);
  }
  try {
    return await download();
  } catch (error) {
    throw new DownloadError(error, false);
  }
}

const serverAnswers = (): Promise<boolean> =>
  askServer().then(
    () => true,
    () => false,
  );

/** For whoever has said that he wants to go on: resolves as soon as the server answers, or he does not wait any more. */
export async function waitForServer(isWanted: () => boolean): Promise<void> {
  await retryUntilLoaded('The server', askServer, isWanted, SHORT_RETRY_PAUSE_MS);
}

/** The time in the address keeps every cache on the way out of it. */
async function askServer(): Promise<void> {
  const url = `${ports.packageRoot}${Bundle.BundleBuildInfoFileName}.txt?t=${ports.clock.now()}`;
  try {
    await withTimeout(ports.text(url), PATIENCE, `"${url}" takes too long.`);
  } catch (cause) {
    throw new Error('The server does not answer.', { cause });
  }
}
