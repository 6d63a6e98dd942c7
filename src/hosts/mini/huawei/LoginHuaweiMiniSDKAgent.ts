/*
 * Opens Huawei's login window and turns its answer into a login result. `enter` puts the whole
 * player record into `data`, and `loginCredentials` later picks the fields for the server from it,
 * so the result must be handed on unchanged. Failures are mapped to a retry or to the runtime's
 * message.
 */
import { registerClass } from '#framework/classes/registry';
import { ports } from '#framework/host/ports';
import { NetworkManager } from '#net/NetworkManager';
import type { NetworkRequest } from '#net/NetworkRequest';
import { ChannelLoginSDKAgent } from '#platform/login/ChannelLoginSDKAgent';
import { ELoginType } from '#platform/login/ELoginType';
import { type LoginResult, PlatformLoginFailResult } from '#platform/login/ILoginSDKAgent';
import { WindowLogin } from '#platform/login/WindowLogin';
import { make } from '#schema/codec';
import { EnMid, NcHuaWeiAuthLoginSchema } from '#schema/pb';
import { callRuntime, type RuntimeError } from '../MiniGame';
import type { HuaweiPlayer } from '../QuickGame';
import { runtime } from '../runtime';

/** Error codes for which the result is `RETRY`, so that the player can try to log in again. */
const RETRY_CODES: readonly number[] = [7004, 2012];

/** Logs in on Huawei, which also checks the player's real name. */
@registerClass('LoginHuaweiMiniSDKAgent')
export class LoginHuaweiMiniSDKAgent extends ChannelLoginSDKAgent {
  protected readonly type = ELoginType.TYPE_HUA_WEI_AUTH;
  protected readonly proof = 'playerId';
  /**
   * Keeps a window that outlasts the login's timeout, so that a later login can use its answer
   * instead of asking the player again.
   */
  private readonly window = new WindowLogin<HuaweiPlayer>();

  canLogIn(): boolean {
    return runtime.quick.gameLoginWithReal !== undefined;
  }

  serverLoginRequest(result: LoginResult): NetworkRequest {
    const { nickname, playerLevel, ...player } = this.loginCredentials(result);
    // The schema wants `nickName` and a level in text form, so level 0 is sent as "0". The other
    // credentials pass under their own names.
    const message = make(NcHuaWeiAuthLoginSchema, { ...player, nickName: nickname, playerLevel: String(playerLevel) });
    return NetworkManager.session.POST(EnMid.MID_NC_HUA_WEI_AUTH_LOGIN, message);
  }

  protected async enter(): Promise<LoginResult> {
    const data = await this.window.run(() =>
      callRuntime(runtime.quick.gameLoginWithReal, { forceLogin: 1, appid: this.appId() }),
    );
    // Reached only after a successful answer, since a rejection leaves the method at the `await`
    // above.
    ports.downloads?.openFolder?.();
    return { isSuccess: true, data };
  }

  protected override failureResult(failure: RuntimeError): LoginResult {
    // A failure without a message is itself passed on as the error, and one without a code gets
    // "0". Code 7004 yields `RETRY`, while code 1 keeps its message.
    const { errCode = 0, errMsg = failure } = failure;
    const error = RETRY_CODES.includes(errCode) ? PlatformLoginFailResult.RETRY : errMsg;
    return { isSuccess: false, error, code: String(errCode) };
  }

  protected loginCredentials({ data }: LoginResult) {
    // Without a player record each field falls back to its default. The id is then empty, which
    // must not pass as a login.
    const player: HuaweiPlayer = typeof data === 'object' && data ? data : {};
    return {
      nickname: player.displayName ?? '',
      avatarUrl: player.hiResImageUri || player.imageUri || '',
      playerId: player.playerId ?? '',
      playerLevel: Number(player.playerLevel ?? 0),
      playerSSign: player.gameAuthSign ?? '',
      ts: String(player.ts ?? ''),
    };
  }
}
