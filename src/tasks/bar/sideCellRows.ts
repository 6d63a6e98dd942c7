import type { Prefab } from '#engine/assets/assets';
import type { BoardType } from '#framework/BoardType';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { nameOf } from '#framework/registry';
import type { Bar } from './Bar';
import type { SideCell, TrailingCell } from './SideCell';

export type SideCellClass<Cell> = (new (
  bar: Bar,
) => Cell) & {
  /** Some load their template before there is a cell. */
  loadPrefab?(): Promise<Prefab | undefined>;
};

export interface SideCellRow<Cell> {
  /** Registered by name. */
  readonly cell: SideCellClass<Cell>;
  readonly boards: readonly BoardType[];
  /** Asked whenever the bar looks for new orders, and on "refresh_task_temp_view". */
  readonly isWanted: () => boolean;
}

/** Here only the order is known in which the cells stand; all else comes with their features. */
class SideCellRows<Cell> {
  private readonly rows = new Map<string, SideCellRow<Cell>>();

  /** Cells without a place stand behind the others. */
  constructor(private readonly orderedNames: readonly string[]) {}

  add(row: SideCellRow<Cell>): void {
    const name = nameOf(row.cell);
    if (!name) throw new Error(`The class ${row.cell.name} must be registered before an order bar can show it.`);
    this.rows.set(name, row);
    // Its feature may have been loaded while somebody plays.
    EventManager.instance?.dispatchEvent(EventName.REFRESH_TASK_TEMP_VIEW);
  }

  isWanted(name: string): boolean {
    return this.rows.get(name)?.isWanted() ?? false;
  }

  /** Cells that came without a place. */
  get namesWithoutPosition(): readonly string[] {
    return [...this.rows.keys()].filter((name) => !this.orderedNames.includes(name));
  }

  get inOrder(): readonly (readonly [name: string, row: SideCellRow<Cell>])[] {
    const placeOf = (name: string) =>
      this.orderedNames.includes(name) ? this.orderedNames.indexOf(name) : this.orderedNames.length;
    return [...this.rows].sort(([a], [b]) => placeOf(a) - placeOf(b));
  }
}

/** The entrances of live events, between the buttons and the orders. */
export const entranceRows = new SideCellRows<SideCell>([
  'JigsawEntrance',
  'ButterflyEntrance',
  'SummerPassEntrance',
  'MainEntrance',
  'ChefEntrance',
  'ChefExchangePowerView',
  'SpaceTravelEntrance',
  'FansWarEntrance',
  'CandyEntrance',
  'GameStoneEntrance',
  'YearsEveEntrance',
  'YuanXiaoEntrance',
  'GoddessDayEntrance',
  'BingoEntrance',
  'ChristmasEntrance',
  'PetEntrance',
  'ScratchEntrance',
  'BalloonEntrance',
  'HalloweenEntrance',
  'FireflyEntrance',
  'MidAtumEntrance',
  'DreamEntrance',
  'WorkshopEntrance',
  'WorkshopTaskWaitView',
  'ChefLimitedOrderTaskWait',
  'SkyEntrance',
  'GoldenPigEntrance',
  'LoverEntrance',
  'EntrustEntrance',
]);

/** What stands behind the last order. */
export const trailingRows = new SideCellRows<TrailingCell>(['BankTaskView', 'BpTaskView']);

/** An event brings its entrance from its own folder: where it shows, and when. */
export const registerSideCell = (row: SideCellRow<SideCell>): void => entranceRows.add(row);

/** The same for what stands behind the orders. */
export const registerTrailingCell = (row: SideCellRow<TrailingCell>): void => trailingRows.add(row);
