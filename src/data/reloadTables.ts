/*
 * Fetches config tables from the server, installs them, and then tells windows and listeners.
 */
import { ClientConfigManager } from '#config/ClientConfigManager';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { ViewManager } from '#framework/views/ViewManager';
import type { SaveServer } from './sync/SaveServer';

/** Replaces the config tables by those of the server. Returns false if the server has sent none. */
export async function reloadTables(server: Pick<SaveServer, 'fetchConfig'> | undefined): Promise<boolean> {
  try {
    const config = await server?.fetchConfig();
    if (!config) return false;
    // The tables must be replaced first, so that renewed windows and listeners read the new ones.
    ClientConfigManager.override(config);
    Entry.findManager(ViewManager)?.renewWindows();
    EventManager.instance?.dispatchEvent(EventName.CONFIG_DATA_UPDATE);
    return true;
  } catch (error) {
    // Errors from any step above end here, so false can also follow after the tables were
    // replaced.
    Logger.info('Load config failed.', error);
    return false;
  }
}
