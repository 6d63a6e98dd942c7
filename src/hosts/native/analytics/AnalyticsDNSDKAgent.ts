/*
 * Passes events to the store through `DnNative`. An event found in `SPECIAL_EVENTS` goes to its
 * own function, and any other is sent as a custom event with its name and its parameters as JSON.
 */
import { registerClass } from '#framework/classes/registry';
import type { EventValue } from '#platform/analytics/AnalyticsSDKAgent';
import { AnalyticsChannel } from '#platform/analytics/AnalyticsSDKInfo';
import { DnNative } from '../bridges/DnNative';
import { StoreAnalyticsSDKAgent } from './StoreAnalyticsSDKAgent';

type Parameters = Readonly<Record<string, EventValue>>;

/**
 * The store takes the level as text: `{ level: 12 }` gives '12', and parameters without a level
 * give an empty text.
 */
const levelOf = ({ level = '' }: Parameters): string => String(level);

/** Events with their own functions in `DnNative`. `dn_pay_charge` is not sent to the store. */
const SPECIAL_EVENTS: Readonly<Record<string, (parameters: Parameters) => void>> = {
  start_level: (parameters) => DnNative.startLevel(levelOf(parameters)),
  finish_level: (parameters) => DnNative.finishLevel(levelOf(parameters)),
  pay_start: (parameters) => DnNative.payPurchase(JSON.stringify(parameters)),
  kwendo_pay_on_account: (parameters) => DnNative.payOnAccount(JSON.stringify(parameters)),
  // The empty function is needed. Without this entry `send` would find no function for the name
  // and would pass the event on as a custom one.
  dn_pay_charge: () => {},
  app_loading_show: () => DnNative.trackAppLoadingShow(),
  activate: () => DnNative.trackHomeShow(),
};

@registerClass('AnalyticsDNSDKAgent')
export class AnalyticsDNSDKAgent extends StoreAnalyticsSDKAgent {
  readonly channel = AnalyticsChannel.DN;

  protected send(name: string, parameters: Parameters): void {
    const report = SPECIAL_EVENTS[name];
    if (report) report(parameters);
    else DnNative.tJCustomEventLabel(name, JSON.stringify(parameters));
  }
}
