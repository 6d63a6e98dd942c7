import { existsSync, readFileSync } from 'node:fs';
import { readTables } from '#content/loadTables';
import { appraise } from '#content/worth';
import { GetType } from '#data/enums/GetType';
import { PropType } from '#framework/constants/GameEnum';

type Progress = Readonly<Record<string, number>>;

/**
 * A kind of player. `visits` are the hours of the day in UTC+8 at which the player comes, and `length` is the shortest
 * and the longest visit in seconds. `pays` is true if the player buys goods.
 */
interface PlayerType {
  readonly visits: readonly number[];
  readonly length: readonly [number, number];
  readonly pays: boolean;
}

/** Typical players, by the value of the option `--life` of `npm run test:soak`. */
export const PLAYER_TYPES = {
  one: { visits: [12.5], length: [420, 540], pays: false },
  five: { visits: [8, 12.5, 16, 19.5, 22.5], length: [240, 300], pays: false },
  buyer: { visits: [8, 21], length: [300, 420], pays: true },
} as const satisfies Readonly<Record<string, PlayerType>>;

/** A report for designers: the player's progress in each event, and the value of the rewards from each source. */
export class CalendarReport {
  private readonly events = new Map<string, { visits: number; now: Progress; readonly sum: Record<string, number> }>();

  addVisit(reached: ReadonlyMap<string, Progress>): void {
    for (const [event, now] of reached) {
      const { visits = 0, sum = {} as Record<string, number> } = this.events.get(event) ?? {};
      for (const [name, value] of Object.entries(now)) sum[name] = (sum[name] ?? 0) + value;
      this.events.set(event, { visits: visits + 1, now, sum });
    }
  }

  print(ledger: string): void {
    // Prints the last value and the sum, because some events report the current progress, and others only what was done
    // in one visit.
    for (const [event, { visits, now, sum }] of this.events)
      console.log(event, visits, 'visits, last value', JSON.stringify(now), 'sum', JSON.stringify(sum));
    console.table(sumRewardsBySource(ledger));
  }
}

/** Returns the value of the gains from each source, converted to energy. Reads them from the server's ledger. */
function sumRewardsBySource(ledger: string): Record<string, number> {
  const worth = appraise(readTables());
  const sums: Record<string, number> = {};
  const rows = existsSync(ledger) ? readFileSync(ledger, 'utf8').trim().split('\n') : [];
  const [, firstVersion] = rows[0]?.split('\t') ?? [];
  for (const row of rows) {
    const [, version, kind, id = '', source, change] = row.split('\t');
    const amount = Number(change);
    // Ignores the gains of the first upload.
    if (version === firstVersion || !(amount > 0)) continue;
    const isResource = Number(kind) === PropType.RESOURCE;
    const value = isResource ? worth.resource(Number(id), amount) : worth.item(id) * amount;
    const name = GetType[Number(source)] ?? `source ${source}`;
    sums[name] = Math.round((sums[name] ?? 0) + (value || 0));
  }
  return sums;
}
