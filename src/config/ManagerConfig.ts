import type { BaseConfigModel, ConfigTable } from './BaseConfigModel';
import { configModels } from './generated/models';

/** Type of a generated row class, such as `MergeItemModel`. */
export interface ConfigClass extends ConfigTable<BaseConfigModel> {
  new (): BaseConfigModel;
  clear(): void;
}

/** Lists the names of all tables and their row classes. Both lists have the same order. */
export class ManagerConfig {
  static readonly fields: readonly string[] = Object.keys(configModels);
  static readonly funcArray: readonly ConfigClass[] = Object.values(configModels);

  /** Returns the row class with this name, such as "MergeItemModel". */
  static modelNamed(name: string): ConfigClass | undefined {
    const stem = name.replace(/Model$/, '');
    const table = `${stem.charAt(0).toLowerCase()}${stem.slice(1)}s`;
    return Object.hasOwn(configModels, table) ? configModels[table as keyof typeof configModels] : undefined;
  }
}
