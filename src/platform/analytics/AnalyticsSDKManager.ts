import { createInstance } from '#framework/classes/registry';
import { eventTracked } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { ports } from '#framework/host/ports';
import { SDKAgent } from '../SDKAgent';
import type { AnalyticsIdentity, AnalyticsSDKAgent, EventValue } from './AnalyticsSDKAgent';
import { AnalyticsChannel, type AnalyticsSDKInfo } from './AnalyticsSDKInfo';
import { AnalyticsSpot } from './AnalyticsSpot';
import { eventName } from './eventName';

/** Sends events to the analytics services of the build. Usage: `trackEvent(...).parameter(...).flush()`. */
export class AnalyticsSDKManager {
  readonly agents: AnalyticsSDKAgent[] = [];
  /** An event is sent only if all of these functions accept its name. */
  readonly needTrackCheckers: ((name: string) => boolean)[] = [];
  private readonly commonParamGetters = new Map<string, () => EventValue | null | undefined>();
  private userId = '';
  private event: AnalyticsSpot | string = AnalyticsSpot.None;
  /** Functions to run when `setup` has started the agents. undefined if none are kept. */
  private keptCalls: (() => void)[] | undefined;

  constructor() {
    eventTracked.attach('AnalyticsSDKManager', (name, parameters) => {
      this.trackEvent(name);
      for (const [key, value] of Object.entries(parameters)) this.parameter(key, value);
      this.flush();
    });
  }

  get isKeepingCalls(): boolean {
    return this.keptCalls !== undefined;
  }

  /** Keeps all events and properties until `setup` is called, because the player must accept the privacy policy first. */
  keepCalls(): void {
    this.keptCalls = [];
  }

  /** Starts the agents, and sends them what was kept. */
  setup(infos: readonly AnalyticsSDKInfo[]): void {
    for (const info of infos) {
      const name = `Analytics${AnalyticsChannel[info.channel]}SDKAgent`;
      Logger.info(`AnalyticsSDKManager_setup ${name}`);
      const agent = createInstance<AnalyticsSDKAgent>(name);
      if (!agent) continue;
      try {
        if (agent instanceof SDKAgent) agent.init(info);
        this.agents.push(agent);
      } catch (error) {
        Logger.warn(`${name} stays off, because it could not start.`, error);
      }
    }
    const { keptCalls = [] } = this;
    this.keptCalls = undefined;
    for (const call of keptCalls) call();
  }

  /** Runs `action` as soon as the agents are running and have received all earlier events. */
  whenStarted(action: () => void): void {
    if (this.keptCalls) this.keptCalls.push(action);
    else action();
  }

  get curTrackEventName(): string {
    return eventName(this.event);
  }

  trackEvent(event: AnalyticsSpot | string): this {
    this.callAgents((agent) => agent.trackEvent(event));
    this.event = event;
    return this;
  }

  parameter(key: string, value: EventValue): this {
    this.callAgents((agent) => agent.parameter(key, value));
    return this;
  }

  flush(channels: AnalyticsChannel = AnalyticsChannel.All): void {
    const name = this.curTrackEventName;
    if (!this.needTrackCheckers.every((accepts) => accepts(name))) return;
    this.parameter('userId', this.userId);
    // Unix time in seconds, because the service receives this event later.
    if (this.keptCalls) this.parameter('event_time', Math.floor(ports.clock.now() / 1000));
    for (const [key, getter] of this.commonParamGetters) {
      const value = getter();
      if (value !== null && value !== undefined) this.parameter(key, value);
    }
    this.callAgents((agent) => {
      if (agent.channel & channels) agent.flush();
    });
  }

  setCommonParameters(key: string, value: EventValue): void {
    this.callAgents((agent) => agent.setCommonParameters(key, value));
  }

  /** Adds the result of `getter`, if any, to later events. */
  setCommonParameterGetter(key: string, getter: () => EventValue | null | undefined): void {
    this.commonParamGetters.set(key, getter);
  }

  userSetOnce(key: string, value: EventValue): void {
    this.callAgents((agent) => agent.userSetOnce(key, value));
  }

  userSet(key: string, value: EventValue): void {
    this.callAgents((agent) => agent.userSet(key, value));
  }

  setUserId(uid: string, extra?: AnalyticsIdentity): void {
    this.userId = uid;
    this.callAgents((agent) => agent.setUserId(uid, extra));
  }

  /** Logs the errors of the agents, so that a broken library cannot stop a login or any other step of the game. */
  private callAgents(call: (agent: AnalyticsSDKAgent) => void): void {
    this.whenStarted(() => {
      for (const agent of this.agents) {
        try {
          call(agent);
        } catch (error) {
          Logger.warn(`The analytics service ${AnalyticsChannel[agent.channel]} failed.`, error);
        }
      }
    });
  }
}
