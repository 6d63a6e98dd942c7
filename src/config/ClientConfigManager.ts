import { buildSettings } from '#platform/buildSettings';
import { decode } from '#schema/codec';
import { type ClientConfig, ClientConfigSchema, type NsGameConfig } from '#schema/generated/config_pb';
import { BytesCrypto } from './BytesCrypto';
import { ManagerConfig } from './ManagerConfig';

export const CONFIG_PATH = 'gameassets/config/game_config';

/** Fills the config tables: at the start from the packaged file, later from responses of the server. */
export class ClientConfigManager {
  /** Loads the packaged config file. Rejects if `readBytes` fails or the file cannot be decoded. */
  static async loadBytes(readBytes: (path: string) => Promise<Uint8Array>): Promise<void> {
    const bytes = await readBytes(CONFIG_PATH);
    ClientConfigManager.override(decode(ClientConfigSchema, BytesCrypto.decrypt(bytes, buildSettings.configKey)));
  }

  /** Replaces the rows of each table for which `config` has rows. The other tables stay unchanged. */
  static override(config: ClientConfig | NsGameConfig | undefined): void {
    if (!config) return;
    ManagerConfig.funcArray.forEach((type, at) => {
      const records = config[ManagerConfig.fields[at] as Exclude<keyof ClientConfig, '$typeName' | '$unknown'>];
      if (records.length === 0) return;
      type.clear();
      for (const record of records) {
        const row = new type();
        row.fromJSON(record);
        row.addModelsById(row.id, row);
        row.addModelsInArray(row);
      }
    });
  }
}
