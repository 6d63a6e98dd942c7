import type { Prefab } from '#engine/assets/assets';
import { nameOf } from '#framework/classes/registry';
import type { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import type { Bar } from './Bar';
import type { SideCell, TrailingCell } from './SideCell';

export type SideCellClass<Cell> = (new (
  bar: Bar,
) => Cell) & {
  /** Loads the prefab if the cell itself has no `loadPrefab`. */
  loadPrefab?(): Promise<Prefab | undefined>;
};

export interface SideCellRow<Cell> {
  /** Class of the cell. It must be registered with a name, such as by `@registerClass`. */
  readonly cell: SideCellClass<Cell>;
  readonly boards: readonly BoardType[];
  /** If this returns false, the bar removes the cell or does not create it. */
  readonly isWanted: () => boolean;
}

/** Cells that features have registered for the order bar. */
class SideCellRows<Cell> {
  private readonly rows = new Map<string, SideCellRow<Cell>>();

  /** `orderedNames` are class names. Cells that are missing there come last in `inOrder`. */
  constructor(private readonly orderedNames: readonly string[]) {}

  add(row: SideCellRow<Cell>): void {
    const name = nameOf(row.cell);
    if (!name) throw new Error(`The class ${row.cell.name} must be registered before an order bar can show it.`);
    this.rows.set(name, row);
    // A feature can be loaded while an order bar is open. This event makes the bar add the cell.
    EventManager.instance?.dispatchEvent(EventName.REFRESH_TASK_TEMP_VIEW);
  }

  isWanted(name: string): boolean {
    return this.rows.get(name)?.isWanted() ?? false;
  }

  /** Names of registered cells that are missing in `orderedNames`. */
  get namesWithoutPosition(): readonly string[] {
    return [...this.rows.keys()].filter((name) => !this.orderedNames.includes(name));
  }

  get inOrder(): readonly (readonly [name: string, row: SideCellRow<Cell>])[] {
    const positionOf = (name: string) =>
      this.orderedNames.includes(name) ? this.orderedNames.indexOf(name) : this.orderedNames.length;
    return [...this.rows].sort(([a], [b]) => positionOf(a) - positionOf(b));
  }
}

/** Registered cells before the orders, such as the entrances of live events. */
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

/** Registered cells behind the last order. */
export const trailingRows = new SideCellRows<TrailingCell>(['BankTaskView', 'BpTaskView']);

/** Registers a cell before the orders, such as the entrance of a live event. */
export const registerSideCell = (row: SideCellRow<SideCell>): void => entranceRows.add(row);

/** Registers a cell behind the last order, such as the piggy bank. */
export const registerTrailingCell = (row: SideCellRow<TrailingCell>): void => trailingRows.add(row);
