import { createInstance } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { SDKAgent } from '../SDKAgent';
import type { ILoginSDKAgent } from './ILoginSDKAgent';
import { LoginChannel, type LoginSDKInfo } from './LoginSDKInfo';

/** Creates the agents through which the player can log in. `anyAgent` returns the first one. */
export class LoginSDKManager {
  /** Agents by channel, in the order in which they were set up. */
  readonly agents = new Map<LoginChannel, ILoginSDKAgent>();
  /** Channels that combine the logins of several other channels. */
  readonly unNeedTapTapAndUseAggregChannel: readonly LoginChannel[] = [LoginChannel.QuickGame, LoginChannel.Dn];
  /** Shows a message of an agent to the player. */
  sdkCallMsg: ((text: string) => void) | undefined;

  setup(parameters: readonly LoginSDKInfo[]): void {
    this.agents.clear();
    for (const parameter of parameters) {
      const name = `Login${LoginChannel[parameter.channel]}SDKAgent`;
      Logger.info(`knock here: 登录代理名称： ${name}`);
      const agent = createInstance<ILoginSDKAgent>(name);
      if (!agent) continue;
      if (agent instanceof SDKAgent) {
        agent.init(parameter);
        agent.sdkCallMsg = (text) => this.sdkCallMsg?.(text);
      }
      this.agents.set(parameter.channel, agent);
    }
  }

  anyAgent(): ILoginSDKAgent | undefined {
    return this.agents.values().next().value;
  }

  getAgent(channel: LoginChannel): ILoginSDKAgent | undefined {
    return this.agents.get(channel);
  }

  getIsNativeAggreg(): boolean {
    return this.unNeedTapTapAndUseAggregChannel.some((channel) => this.agents.has(channel));
  }

  setUserId(uid: string): void {
    for (const agent of this.agents.values()) if (agent instanceof SDKAgent) agent.setUserId(uid);
  }
}
