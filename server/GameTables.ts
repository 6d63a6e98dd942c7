import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { rewardsOfBundle } from '#common/rewards/bundles';
import type { BaseConfigModel } from '#config/BaseConfigModel';
import { configModels } from '#config/generated/models';
import { type PackName, packs } from '#config/packNumber';
import type { ClientConfig, NsGameConfig, RewardItem } from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';

export type TableName = keyof typeof configModels;
type Rows = { readonly [Name in TableName]: InstanceType<(typeof configModels)[Name]> };

/** A row of a table, with the same columns as in the game. */
export type Row<Name extends TableName> = Readonly<Rows[Name]>;

interface Table<Name extends TableName> {
  /** The raw records from which `rows` was created. If they are replaced, the rows are created again. */
  readonly records: readonly object[];
  readonly rows: readonly Row<Name>[];
  readonly byId: ReadonlyMap<string, Row<Name>>;
}

const rowClasses: { readonly [Name in TableName]: new () => Rows[Name] } = configModels;

const tablesFolder = join(fileURLToPath(import.meta.url), '../../content/tables');

/** Reads the game's tables, from which the server takes prices, contents and odds. */
export class GameTables {
  private readonly tables: { [Name in TableName]?: Table<Name> } = {};
  private packaged: ClientConfig | undefined;

  constructor(
    private readonly folders: readonly string[] = [tablesFolder],
    /** Returns tables that were set while the server runs. They override the files. */
    private readonly overrides: () => NsGameConfig | undefined = () => undefined,
  ) {}

  /** Rows in the order of the table. */
  rows<Name extends TableName>(name: Name): readonly Row<Name>[] {
    return this.table(name).rows;
  }

  row<Name extends TableName>(name: Name, id: string): Row<Name> | undefined {
    return this.table(name).byId.get(id);
  }

  packNumber(name: PackName): number {
    const [id, defaultNumber] = packs[name];
    return this.row('packs', id)?.unlockprice ?? defaultNumber;
  }

  bundle(id: string): readonly RewardItem[] | undefined {
    const row = this.row('propss', id);
    return row && rewardsOfBundle(row);
  }

  private table<Name extends TableName>(name: Name): Table<Name> {
    const overridingRecords: readonly object[] = this.overrides()?.[name] ?? [];
    const records = overridingRecords.length > 0 ? overridingRecords : this.packagedRecords(name);
    const known = this.tables[name];
    if (known?.records === records) return known;
    const rows = records.map((record) => {
      const row = new rowClasses[name]();
      fill(row, record);
      return row;
    });
    const table = { records, rows, byId: new Map(rows.map((row) => [row.id, row])) };
    Object.assign(this.tables, { [name]: table });
    return table;
  }

  private packagedRecords(name: TableName): readonly object[] {
    this.packaged ??= readConfig(this.folders);
    return this.packaged[name];
  }
}

const fill = (row: BaseConfigModel, record: object): void => row.fromJSON(record);
