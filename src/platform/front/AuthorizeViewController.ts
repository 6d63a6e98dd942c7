import { PromiseError } from '#framework/async/PromiseError';
import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { NetworkRequest } from '#net/NetworkRequest';
import { services } from '#net/ports';
import { NsUserLoginSchema } from '#schema/pb';
import type { ILoginSDKAgent, LoginResult } from '../login/ILoginSDKAgent';
import { SDKManager } from '../SDKManager';

/** Logs in at a channel while the player is playing. */
@registerClass('AuthorizeViewController')
export class AuthorizeViewController extends BaseViewController {
  /** Opens a window that asks the player to agree, and then logs in. Rejects with the reason if the login fails. */
  authorize(): Promise<void> {
    return new Promise((resolve, reject) => {
      this.showView((success: boolean, reason?: unknown) => (success ? resolve() : reject(PromiseError.from(reason))));
    });
  }

  /** Logs in without the game's own window. Resolves when the game server has confirmed the account. */
  async login(): Promise<void> {
    const result = await this.platformLogin();
    await this.loginAtServer(result);
  }

  async platformLogin(): Promise<LoginResult> {
    const agent = existingAgent();
    return new Promise((resolve, reject) => {
      agent.login((success, result) => (success ? resolve(result) : reject(PromiseError.from(result.error))));
    });
  }

  async loginAtServer(result: LoginResult): Promise<void> {
    const request: NetworkRequest = await existingAgent().serverLoginRequest(result).sendAsync();
    const part = request.response?.takeResponsePart(NsUserLoginSchema);
    if (!part?.isSuccess) throw PromiseError.errorWith('The server sent no account for this login.', part?.code);
    services.save?.updateUserInfo(part.content);
  }
}

function existingAgent(): ILoginSDKAgent {
  const agent = SDKManager.Login.anyAgent();
  if (!agent) throw PromiseError.errorWith('No login agent.');
  return agent;
}
