import { base64Encode } from '@bufbuild/protobuf/wire';
import { retryNow } from '#framework/assets/retryUntilLoaded';
import { Entry } from '#framework/Entry';
import { ports } from '#framework/host/ports';
import { i18nManager } from '#framework/texts/i18nManager';
import { PlatformManager } from '#platform/PlatformManager';
import { EnMid } from '#schema/pb';
import { HttpPost } from './HttpPost';
import { NetworkManager } from './NetworkManager';
import { decodeReply } from './NetworkRequest';
import { isReplyValid } from './replyCheck';

/** While the server can't be reached, the game waits this long before it checks again. */
const CHECK_INTERVAL_SECONDS = 3;
/** Maximum of `firstCheckDelay`, which doubles each time the player is asked to try again. */
const MAX_FIRST_CHECK_DELAY_SECONDS = 60;
const ANSWER_TIMEOUT_MS = 5000;

export const getConnectionWindow = () => Entry.getController('SocketTipsViewController');

let stopChecking = (): void => {};
/** Checks at once if the server can be reached. Does nothing if no check is planned. */
let checkNow = (): void => {};
/** Checks the server when the player returns, because WeChat gives a hidden game no network. */
const handleReturn = (): void => checkNow();
let firstCheckDelay = CHECK_INTERVAL_SECONDS;

/** Closes the connection window and repeats failed downloads at once. Call this when the connection works. */
export function handleConnected(): void {
  stopChecking();
  firstCheckDelay = CHECK_INTERVAL_SECONDS;
  getConnectionWindow()?.hideView();
  retryNow();
}

/**
 * Asks the player to try again. If a check reaches the server before the player answers, `onRetry` runs automatically.
 */
export function askToRetry(uid: string, body: string, onRetry: () => void): void {
  const retry = () => {
    stopChecking();
    // Calls `onRetry` here and not as a callback of `hideView`, because `hideView` does not call it if the window is
    // not loaded yet.
    getConnectionWindow()?.hideView();
    onRetry();
  };
  stopChecking();
  getConnectionWindow()?.showViewWith({ uid, body, showSureButton: true, sureButtonCallback: retry });
  if (ports.http) stopChecking = waitForServer(retry);
}

export function askToRestart(uid: string, body = '游戏数据更新，需重启游戏', sureButtonTitle?: string): void {
  stopChecking();
  getConnectionWindow()?.showViewWith({
    uid,
    body,
    showSureButton: true,
    ...(sureButtonTitle && { sureButtonTitle }),
    sureButtonCallback: () => PlatformManager.instance.platform?.restartGame(),
  });
}

/**
 * Says that the server does not know the player's account. Resolves with true if the player wants to start a new game, and
 * with false for another try.
 */
export function askForNewGame(uid: string): Promise<boolean> {
  stopChecking();
  return new Promise((resolve) => {
    const ask = (body: string, button: string, wantsNewGame: boolean, onClose: () => void) =>
      getConnectionWindow()?.showViewWith({
        uid,
        body,
        showSureButton: true,
        sureButtonTitle: i18nManager.getLabel(button),
        isDanger: wantsNewGame,
        sureButtonCallback: () => {
          getConnectionWindow()?.hideView();
          resolve(wantsNewGame);
        },
        showCloseButton: true,
        // Called before the window closes.
        closeCallback: () => void Promise.resolve().then(onClose),
      });
    const askToWait = () => ask('UI_account_unknown', 'UI_retry', false, askAboutNewGame);
    const askAboutNewGame = () => ask('UI_new_game', 'UI_new_game_sure', true, askToWait);
    askToWait();
  });
}

/** Calls `onReachable` when a check has reached the server. Returns a function that stops the checks. */
function waitForServer(onReachable: () => void): () => void {
  let stopTimer = (): void => {};
  let lastCheck = 0;
  const check = async () => {
    stopTimer();
    const number = ++lastCheck;
    const isReachable = await isServerReachable();
    // Another check has started since then, or the checks were stopped.
    if (number !== lastCheck) return;
    if (isReachable) onReachable();
    else stopTimer = ports.clock.after(CHECK_INTERVAL_SECONDS * 1000, () => void check());
  };
  stopTimer = ports.clock.after(firstCheckDelay * 1000, () => void check());
  firstCheckDelay = Math.min(firstCheckDelay * 2, MAX_FIRST_CHECK_DELAY_SECONDS);
  checkNow = () => void check();
  Entry.onAppEnterForeground(handleReturn);
  return () => {
    lastCheck++;
    stopTimer();
    checkNow = () => {};
  };
}

/**
 * True if the server responds to a request that needs no account. The login page of a Wi-Fi network does not count as a
 * response.
 */
async function isServerReachable(): Promise<boolean> {
  const cmd = EnMid.MID_NC_GAME_VERSION_CONFIG;
  const { urlPath, data, msgRawData } = NetworkManager.session.POST(cmd);
  try {
    const reply = decodeReply(await new HttpPost(ANSWER_TIMEOUT_MS).send(urlPath, base64Encode(data)));
    return isReplyValid(cmd, reply, msgRawData?.head, '');
  } catch {
    return false;
  }
}
