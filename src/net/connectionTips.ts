import { base64Encode } from '@bufbuild/protobuf/wire';
import { Entry } from '#framework/Entry';
import { ports } from '#framework/ports';
import { retryNow } from '#framework/retryUntilLoaded';
import { PlatformManager } from '#platform/PlatformManager';
import { EnMid } from '#schema/pb';
import { HttpPost } from './HttpPost';
import { NetworkManager } from './NetworkManager';
import { decodeReply } from './NetworkRequest';
import { isReplyValid } from './replyCheck';

/** Seconds between two looks at the server; signs that follow one another without success wait longer. */
const FIRST_LOOK = 3;
const LONGEST_WAIT = 60;
const ANSWER_TIMEOUT = 5000;

export const connectionTip = () => Entry.getController('SocketTipsViewController');

let stopLooking = (): void => {};
let wait = FIRST_LOOK;

/** The connection stands: the next trouble begins anew. */
export function endConnectionTrouble(): void {
  stopLooking();
  wait = FIRST_LOOK;
  connectionTip()?.hideView();
  retryNow();
}

/** Asks the player to try again. When the server answers before he does, the sign goes by itself and play goes on. */
export function askToRetry(uid: string, body: string, goOn: () => void): void {
  const retry = () => {
    stopLooking();
    // Not in its answer: a sign whose file has not come yet has nothing to close, and tells nobody.
    connectionTip()?.hideView();
    goOn();
  };
  stopLooking();
  connectionTip()?.showViewWith({ uid, body, showSureButton: true, sureButtonCallback: retry });
  if (ports.http) stopLooking = lookForServer(retry);
}

export function askToRestart(uid: string, body = '游戏数据更新，需重启游戏', sureButtonTitle?: string): void {
  stopLooking();
  connectionTip()?.showViewWith({
    uid,
    body,
    showSureButton: true,
    ...(sureButtonTitle && { sureButtonTitle }),
    sureButtonCallback: () => PlatformManager.instance.platform?.restartGame(),
  });
}

function lookForServer(found: () => void): () => void {
  let stopped = false;
  let stopTimer = (): void => {};
  const look = async () => {
    const answers = await serverAnswers();
    if (stopped) return;
    if (answers) found();
    else stopTimer = ports.clock.after(FIRST_LOOK * 1000, () => void look());
  };
  stopTimer = ports.clock.after(wait * 1000, () => void look());
  wait = Math.min(wait * 2, LONGEST_WAIT);
  return () => {
    stopped = true;
    stopTimer();
  };
}

/** Whatever it answers will do, but not the page of a gateway on the way. This question needs no account. */
async function serverAnswers(): Promise<boolean> {
  const cmd = EnMid.MID_NC_GAME_VERSION_CONFIG;
  const { urlPath, data, msgRawData } = NetworkManager.session.POST(cmd);
  try {
    const reply = decodeReply(await new HttpPost(ANSWER_TIMEOUT).send(urlPath, base64Encode(data)));
    return isReplyValid(cmd, reply, msgRawData?.head, '');
  } catch {
    return false;
  }
}
