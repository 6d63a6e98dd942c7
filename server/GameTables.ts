import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { ClientConfig, EntrustTaskRow } from '#schema/pb';
import { EnPayPointType, EnUserResourceType } from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';

export type Reward =
  | { readonly kind: 'resource'; readonly resource: number; readonly amount: number }
  | { readonly kind: 'item'; readonly itemId: string; readonly amount: number };

/** Kinds of entries in a reward bundle. */
const RESOURCE = 1;
const ITEM = 2;

const tablesFolder = join(fileURLToPath(import.meta.url), '../../content/tables');

const split = (text: string): string[] => (text === '' ? [] : text.split(','));

/** What the server itself looks up in the game's tables: prices, bundles and commissions. */
export class GameTables {
  private loaded: ClientConfig | undefined;

  constructor(private readonly folders: readonly string[] = [tablesFolder]) {}

  /** The goods of a bundle; nothing for an unknown one and for one that holds what the server cannot give yet. */
  bundle(id: string): readonly Reward[] | undefined {
    const row = this.config.propss.find((each) => each.id === id);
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
    const { hotsells, gifts } = this.config;
    const rows = { [EnPayPointType.POINT_HOT_SELL]: hotsells, [EnPayPointType.POINT_GIFT]: gifts }[pointType];
    const row = rows?.find((each) => each.id === pid);
    return row && { price: Math.round(row.price * 100), bundle: row.props };
  }

  commission(taskId: string):
    | (Pick<EntrustTaskRow, 'linkEntrust' | 'rewardMagicnum' | 'diamond' | 'rewardCard'> & {
        readonly wanted: readonly string[];
        readonly items: readonly string[];
        readonly after: readonly string[];
      })
    | undefined {
    const row = this.config.entrustTasks.find((each) => each.id === taskId);
    return row && { ...row, wanted: split(row.taskItems), items: split(row.rewardItems), after: split(row.unlockId) };
  }

  private get config(): ClientConfig {
    this.loaded ??= readConfig(this.folders);
    return this.loaded;
  }
}
