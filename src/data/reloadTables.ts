import { ClientConfigManager } from '#config/ClientConfigManager';
import { EventName } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import type { SaveServer } from './sync/SaveServer';

/** Replaces the config tables by those of the server. Returns false if the server has sent none. */
export async function reloadTables(server: SaveServer | undefined): Promise<boolean> {
  try {
    const config = await server?.fetchConfig();
    if (!config) return false;
    ClientConfigManager.override(config);
    EventManager.instance?.dispatchEvent(EventName.CONFIG_DATA_UPDATE);
    return true;
  } catch (error) {
    Logger.info('Load config failed.', error);
    return false;
  }
}
