import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { BaseConfigModel } from '#config/BaseConfigModel';
import { configModels } from '#config/generated/models';
import { type ClientConfig, EnPayPointType, EnUserResourceType, type NsGameConfig } from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';

export type Reward =
  | { readonly kind: 'resource'; readonly resource: number; readonly amount: number }
  | { readonly kind: 'item'; readonly itemId: string; readonly amount: number };

export type TableName = keyof typeof configModels;
type Rows = { readonly [Name in TableName]: InstanceType<(typeof configModels)[Name]> };

/** A row of a table, with the same columns as in the game. */
export type Row<Name extends TableName> = Readonly<Rows[Name]>;

interface Table<Name extends TableName> {
  /** What the rows were made of. */
  readonly records: readonly object[];
  readonly rows: readonly Row<Name>[];
  readonly byId: ReadonlyMap<string, Row<Name>>;
}

const rowClasses: { readonly [Name in TableName]: new () => Rows[Name] } = configModels;

/** Kinds of entries in a reward bundle. */
const RESOURCE = 1;
const ITEM = 2;

const tablesFolder = join(fileURLToPath(import.meta.url), '../../content/tables');

/** The game's tables as the server reads them, to decide on prices, contents and odds. */
export class GameTables {
  private readonly tables: { [Name in TableName]?: Table<Name> } = {};
  private packaged: ClientConfig | undefined;

  constructor(
    private readonly folders: readonly string[] = [tablesFolder],
    /** Tables that were changed while the server runs: the players see these, so they count here, too. */
    private readonly changed: () => NsGameConfig | undefined = () => undefined,
  ) {}

  /** In the order of the table. */
  rows<Name extends TableName>(name: Name): readonly Row<Name>[] {
    return this.table(name).rows;
  }

  row<Name extends TableName>(name: Name, id: string): Row<Name> | undefined {
    return this.table(name).byId.get(id);
  }

  /** A tuning number of the table "packs". */
  packNumber(id: string, usual = 0): number {
    return this.row('packs', id)?.unlockprice ?? usual;
  }

  /** The goods of a bundle; nothing for an unknown one and for one that holds what the server cannot give yet. */
  bundle(id: string): readonly Reward[] | undefined {
    const row = this.row('propss', id);
    if (!row) return undefined;
    const entries: [number, string, number][] = [
      [row.itemtype1, row.item1, row.itemnum1],
      [row.itemtype2, row.item2, row.itemnum2],
      [row.itemtype3, row.item3, row.itemnum3],
      [row.itemtype4, row.item4, row.itemnum4],
      [row.itemtype5, row.item5, row.itemnum5],
    ];
    const end = entries.findIndex(([kind, item, amount]) => !kind || !item || !amount);
    const rewards = entries.slice(0, end < 0 ? entries.length : end).map(([kind, item, amount]): Reward | undefined => {
      if (kind === RESOURCE && EnUserResourceType[Number(item)])
        return { kind: 'resource', resource: Number(item), amount };
      return kind === ITEM ? { kind: 'item', itemId: item, amount } : undefined;
    });
    const known = rewards.filter((reward) => reward !== undefined);
    return known.length === rewards.length ? known : undefined;
  }

  /** What goods cost, in fen, and the bundle that they are. Never taken from the client. */
  goods(pointType: number, pid: string): { readonly price: number; readonly bundle: string } | undefined {
    if (pointType !== EnPayPointType.POINT_HOT_SELL && pointType !== EnPayPointType.POINT_GIFT) return undefined;
    const row = this.row(pointType === EnPayPointType.POINT_HOT_SELL ? 'hotsells' : 'gifts', pid);
    return row && { price: Math.round(row.price * 100), bundle: row.props };
  }

  private table<Name extends TableName>(name: Name): Table<Name> {
    const changed: readonly object[] = this.changed()?.[name] ?? [];
    const records = changed.length > 0 ? changed : this.packagedRecords(name);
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
