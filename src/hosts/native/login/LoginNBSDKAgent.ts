/*
 * Logs in at the NB store and sends the account's id and token to the game server. The account is
 * not kept in a field: `enter` puts it into the result as `code` and `userToken`, and
 * `loginCredentials` takes it from there. `whenReady` waits for an event that is heard only after
 * `onInit`.
 */
import { lastValueFrom } from 'rxjs';
import { registerClass } from '#framework/classes/registry';
import { delayPromise } from '#framework/utils/GameUtils';
import { NetworkManager } from '#net/NetworkManager';
import type { NetworkRequest } from '#net/NetworkRequest';
import { ChannelLoginSDKAgent } from '#platform/login/ChannelLoginSDKAgent';
import { ELoginType } from '#platform/login/ELoginType';
import type { LoginResult } from '#platform/login/ILoginSDKAgent';
import type { LoginSDKInfo } from '#platform/login/LoginSDKInfo';
import { make } from '#schema/codec';
import { EnMid, NcNBSdkAuthLoginSchema } from '#schema/pb';
import { NBNative } from '../bridges/NBNative';

const INIT_TIMEOUT_SECONDS = 10;

@registerClass('LoginNBSDKAgent')
export class LoginNBSDKAgent extends ChannelLoginSDKAgent {
  protected readonly type = ELoginType.TYPE_N_B_SDK_AUTH;
  protected readonly proof = 'uid';

  /** Resolves when the store's service has started or has failed to start, or after a timeout. */
  async whenReady(): Promise<void> {
    const { initSignal } = NBNative;
    // The second test also calls the app's `init`, so it is skipped once the signal is true.
    if (initSignal.value || NBNative.initSuccess()) return;
    // The signal completes after a failed start too, so a failure ends the wait early. The default
    // is needed if it completed before this line: it then emits no value, and `lastValueFrom`
    // would reject.
    await Promise.race([lastValueFrom(initSignal, { defaultValue: false }), delayPromise(INIT_TIMEOUT_SECONDS)]);
  }

  serverLoginRequest(result: LoginResult): NetworkRequest {
    const message = make(NcNBSdkAuthLoginSchema, this.loginCredentials(result));
    return NetworkManager.session.POST(EnMid.MID_NC_N_B_SDK_AUTH_LOGIN, message);
  }

  protected override onInit(parameter: LoginSDKInfo): void {
    super.onInit(parameter);
    NBNative.onInit();
  }

  protected async enter(): Promise<LoginResult> {
    // Throws if the login fails or the game is not on Android, so `enter` rejects instead of
    // returning `isSuccess` false.
    const { uid, token } = await NBNative.login();
    return { isSuccess: true, code: uid, userToken: token };
  }

  protected loginCredentials({ code, userToken }: LoginResult): Record<string, string> {
    return { uid: code ?? '', token: userToken ?? '' };
  }
}
