import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { AnalyticsSDKAgent, type EventValue } from './AnalyticsSDKAgent';
import { AnalyticsChannel } from './AnalyticsSDKInfo';

/** The main analytics of every channel. On a page events go to the log alone. */
@registerClass('AnalyticsTASDKAgent')
export class AnalyticsTASDKAgent extends AnalyticsSDKAgent {
  readonly channel = AnalyticsChannel.TA;
  private readonly common = new Map<string, EventValue>();

  protected onInit(): void {}

  protected onDestroy(): void {}

  setCommonParameters(key: string, value: EventValue): void {
    this.common.set(key, value);
  }

  userSetOnce(): void {}

  userSet(): void {}

  setUserId(): void {}

  protected send(name: string, parameters: Readonly<Record<string, EventValue>>): void {
    Logger.debug(`TA track event: ${name}`, { ...parameters, ...Object.fromEntries(this.common) });
  }
}
