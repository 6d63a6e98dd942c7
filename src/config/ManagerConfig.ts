import type { BaseConfigModel, ConfigTable } from './BaseConfigModel';
import { configModels } from './generated/models';

/** A row class as the loader sees it. */
export interface ConfigClass extends ConfigTable<BaseConfigModel> {
  new (): BaseConfigModel;
  clear(): void;
}

/** Pairs every table with its row class, in the fixed order in which tables are refilled. */
export class ManagerConfig {
  static readonly fields: readonly string[] = Object.keys(configModels);
  static readonly funcArray: readonly ConfigClass[] = Object.values(configModels);

  /** A row class by its written name, such as "MergeItemModel". */
  static modelNamed(name: string): ConfigClass | undefined {
    const stem = name.replace(/Model$/, '');
    const table = `${stem.charAt(0).toLowerCase()}${stem.slice(1)}s`;
    return Object.hasOwn(configModels, table) ? configModels[table as keyof typeof configModels] : undefined;
  }
}
