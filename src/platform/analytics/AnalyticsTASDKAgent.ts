/*
 * Passes events and player properties on to the service in `mainAnalytics`. That service is looked
 * up anew in each call, and without one the calls have no effect beyond the log and the local copy
 * of the common parameters. Starting the agent also sets the channel and version as properties of
 * later events.
 */
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { PLATFORM_TYPE } from '../AppEnum';
import { PlatformManager } from '../PlatformManager';
import { AnalyticsSDKAgent, type EventValue } from './AnalyticsSDKAgent';
import { AnalyticsChannel, type AnalyticsSDKInfo } from './AnalyticsSDKInfo';
import { mainAnalytics } from './mainAnalytics';

/** Sends events to the main analytics service. If the host has none, events are only logged. */
@registerClass('AnalyticsTASDKAgent')
export class AnalyticsTASDKAgent extends AnalyticsSDKAgent {
  readonly channel = AnalyticsChannel.TA;
  private readonly commonParameters = new Map<string, EventValue>();

  protected onInit(info: AnalyticsSDKInfo): void {
    const { service } = mainAnalytics;
    if (!service) return;
    // The service is started before it receives its first properties.
    service.start?.(info);
    const { platform } = PlatformManager.instance;
    // iOS gets no channel property. An unknown platform does, because undefined differs from
    // `IOS`.
    if (platform?.platformType() !== PLATFORM_TYPE.IOS) service.setSuperProperty('channel', info.gameChannel);
    service.setSuperProperty('version', PlatformManager.instance.version());
  }

  protected onDestroy(): void {}

  setCommonParameters(key: string, value: EventValue): void {
    // This copy is used only for the log in `send`. The service keeps its own.
    this.commonParameters.set(key, value);
    mainAnalytics.service?.setSuperProperty(key, value);
  }

  userSetOnce(key: string, value: EventValue): void {
    mainAnalytics.service?.userSetOnce?.(key, value);
  }

  userSet(key: string, value: EventValue): void {
    mainAnalytics.service?.userSet?.(key, value);
  }

  setUserId(uid: string): void {
    mainAnalytics.service?.login(uid);
  }

  protected send(name: string, parameters: Readonly<Record<string, EventValue>>): void {
    Logger.debug(`TA track event: ${name}`, { ...parameters, ...Object.fromEntries(this.commonParameters) });
    // The common parameters are left out here, because the service adds its super properties to
    // events itself.
    mainAnalytics.service?.track(name, parameters);
  }
}
