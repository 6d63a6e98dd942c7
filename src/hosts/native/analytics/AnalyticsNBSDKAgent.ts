/*
 * Sends a record of the player to the app on two events and drops all others. The event's name is
 * not passed on, so the app cannot tell from the record which of the two happened.
 */
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { AnalyticsChannel } from '#platform/analytics/AnalyticsSDKInfo';
import { callApp } from '../app';
import { StoreAnalyticsSDKAgent } from './StoreAnalyticsSDKAgent';

const EVENTS = ['activate', 'level_up'];

/** Reports only the player's id, name and level. */
@registerClass('AnalyticsNBSDKAgent')
export class AnalyticsNBSDKAgent extends StoreAnalyticsSDKAgent {
  readonly channel = AnalyticsChannel.NB;

  protected send(event: string): void {
    if (!EVENTS.includes(event)) return;
    // While no player data is loaded, the record has an empty name and level 1.
    const { nickName: name = '', level = 1 } = PlayerManager.instance?.userData.playerData ?? {};
    callApp({ Android: ['nb/NBActivity', 'submit'] }, JSON.stringify({ uid: this.uid, name, level }));
  }
}
