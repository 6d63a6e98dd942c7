import { ClientConfigManager } from '#config/ClientConfigManager';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import type { SaveServer } from './SaveServer';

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

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [EventName.CONFIG_DATA_UPDATE]: undefined;
  }
}
