import { PlayerManager } from '#data/PlayerManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { ports } from '#framework/host/ports';
import { TickManager } from '#framework/time/TickManager';
import { showPrompt } from '#net/prompt';
import { PlatformManager } from '#platform/PlatformManager';

const CLEARED_AT = 'storage_out_tag';
const EXITED_AT = 'storage_out_exit';
const DAY_MS = 86_400_000;
const WEEK_MS = 7 * DAY_MS;
/** Time from the call of `watchStorage` until the downloaded files are counted. */
const CHECK_DELAY_MS = 30_000;
const MAX_FILES = 200;

/** Reasons for deleting downloads, as analytics report them. */
enum ClearType {
  Exit = 1,
  Restart = 2,
  RestartInLoading = 3,
  Old = 4,
}

/**
 * Limits the storage for downloads in mini games and quick games. Deletes the least recently used files if there are
 * too many, at most once a week. Deletes all files if the storage is full.
 */
export function watchStorage(hasLoaded: () => boolean): void {
  const { downloads, clock, runtime } = ports;
  if (!runtime.isMiniGame || !downloads) return;
  let isRestarting = false;
  downloads.onFull = () => {
    if (!isRestarting) isRestarting = outOfStorage(hasLoaded());
  };
  const [clearedAt, now] = [PrefUtils.getInt(CLEARED_AT), clock.now()];
  if (!clearedAt) {
    PrefUtils.setInt(CLEARED_AT, now - DAY_MS);
    return;
  }
  clock.after(CHECK_DELAY_MS, () => {
    if (downloads.files().length <= MAX_FILES || wasInLastWeek(clearedAt)) return;
    reportLottery(ClearType.Old);
    downloads.clearLeastUsed?.();
    PrefUtils.setInt(CLEARED_AT, clock.now());
  });
}

/**
 * True if `time` is less than seven days away from now. A time further ahead was stored while the device's clock was
 * wrong.
 */
const wasInLastWeek = (time: number): boolean => Math.abs(ports.clock.now() - time) < WEEK_MS;

/**
 * Deletes the downloads and restarts the game. If `markClearing` does not allow another restart, the game ends instead.
 * If neither can help, the game continues, because it can use downloads that are not stored. Returns true if the game
 * restarts.
 */
function outOfStorage(hasLoaded: boolean): boolean {
  if (!isClearingUseful()) return false;
  PlayerManager.sync();
  const { platform } = PlatformManager.instance;
  if (!markClearing()) {
    showPrompt('游戏即将退出,请检查手机内存!', '确认', () => {
      clearAll(ClearType.Exit);
      PrefUtils.setInt(EXITED_AT, ports.clock.now());
      platform?.exitGame();
    });
    return false;
  }
  const restart = (type: ClearType) => {
    clearAll(type);
    platform?.restartGame();
  };
  if (hasLoaded) showPrompt('游戏存储空间已满,即将重启!', '确认', () => restart(ClearType.Restart));
  else restart(ClearType.RestartInLoading);
  return true;
}

/**
 * False if there is nothing to delete, or if the game has ended because of a full storage in the last seven days. Then
 * the phone has too little space for this game, even without any old files.
 */
function isClearingUseful(): boolean {
  const { downloads } = ports;
  if (wasInLastWeek(PrefUtils.getInt(EXITED_AT))) return false;
  downloads?.openFolder?.();
  return Boolean(downloads?.files().length);
}

/**
 * Stores that downloads are deleted now.
 * Returns false if this has already happened today, or if the device cannot store the time. Without this limit, the
 * game might restart again and again.
 */
function markClearing(): boolean {
  const now = ports.clock.now();
  const inSeconds = (time: number) => Math.floor(time / 1000);
  if (TickManager.isSameDay(inSeconds(PrefUtils.getInt(CLEARED_AT)), inSeconds(now))) return false;
  PrefUtils.setInt(CLEARED_AT, now);
  return ports.store.hasStored?.(CLEARED_AT) !== false;
}

function clearAll(type: ClearType): void {
  reportLottery(type);
  ports.downloads?.clear?.();
}

/** Reports to analytics that downloaded files are deleted. */
function reportLottery(type: ClearType): void {
  trackEvent('clear_cache', { clear_type: type, cache_num: ports.downloads?.files().length ?? 0 });
}
