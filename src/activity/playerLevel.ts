/*
 * Reads the player's level, with 1 as the fallback while there is no `PlayerManager` instance.
 */
import { PlayerManager } from '#data/PlayerManager';

export const playerLevel = (): number => PlayerManager.instance?.userData.playerData.level ?? 1;
