import { createInstance } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { native } from '../nativeApp';
import { SDKAgent } from '../SDKAgent';
import type { ILoginSDKAgent } from './ILoginSDKAgent';
import { LoginChannel, type LoginSDKInfo } from './LoginSDKInfo';

/** Creates the agents through which the player can log in. `anyAgent` returns the first one. */
export class LoginSDKManager {
  /** Agents by channel, in the order in which they were set up. */
  readonly agents = new Map<LoginChannel, ILoginSDKAgent>();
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

  /** The login of an Android app whose player accepts the privacy policy on the start screen. Empty in all other builds. */
  get unNeedTapTapAndUseAggregChannel(): readonly LoginChannel[] {
    return native.app?.store?.consent === 'start screen' ? [...this.agents.keys()] : [];
  }

  /** True if the start screen of an Android app has a box for the privacy policy. */
  getIsNativeAggreg(): boolean {
    return this.unNeedTapTapAndUseAggregChannel.length > 0;
  }

  setUserId(uid: string): void {
    for (const agent of this.agents.values()) if (agent instanceof SDKAgent) agent.setUserId(uid);
  }
}
