import { vi } from 'vitest';
import type { GameServer } from '../GameServer';
import type { GamePage } from './GamePage';

/**
 * Prepares a page for live events: loads the server's list of events, raises the player's level, and turns purchases
 * on.
 */
export async function playEvents({ game, save }: GamePage, { world }: GameServer) {
  const { ActivityManager } = await import('#activity/ActivityManager');
  const { TimerManager } = await import('#framework/time/TimerManager');
  const { instance } = game.Entry;
  if (!instance) throw new Error('The game has not started.');
  vi.spyOn(game.SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  ActivityManager.data = world.events.map((event) => ({ ...event, activityId: String(event.activityId) }));
  instance.addManager(ActivityManager);
  instance.addManager(TimerManager).setupTimer();
  save.userData.playerData.level = 20;
  return instance;
}
