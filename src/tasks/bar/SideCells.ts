import type { Prefab } from '#engine/assets/assets';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { classByName, createInstance } from '#framework/registry';
import type { ChildView } from '#framework/views/ChildView';
import { answers } from '../liveEvent';
import type { Bar } from './Bar';
import type { SideCell, TrailingCell } from './SideCell';
import { sideCellRows } from './sideCellRows';

type Loader = { loadPrefab?(): Promise<Prefab | undefined> };

const TRAILING = [
  { name: 'BankTaskView', isWanted: () => answers('BankController', 'canShow') },
  {
    name: 'BpTaskView',
    isWanted: () =>
      answers('MainBPController', 'isOpenCanPlay') && !answers('MainLineBpPassCardViewController', 'getFinishAll'),
  },
];

/**
 * The buttons and entrances before the orders, and what stands behind them. Features bring the cells; the bar knows
 * their names and makes each one while its event allows it.
 */
export class SideCells {
  /** From the left. */
  readonly leading: SideCell[] = [];
  readonly trailing: TrailingCell[] = [];
  /** Entrances by the name of their class. */
  readonly entranceMap = new Map<string, SideCell>();
  /** Those that want to be seen and have come in. */
  private readonly seen = new Set<SideCell>();
  private readonly behind = new Map<string, TrailingCell>();
  private boardChange: SideCell | undefined;
  private running: Promise<void> | undefined;
  private again = false;

  constructor(private readonly bar: Bar) {}

  /** Binds a cell to its place in the bar's own template. */
  adopt(name: string, node: Node | undefined): SideCell | undefined {
    const cell = node && createInstance<SideCell>(name, this.bar);
    if (!cell || !node) return undefined;
    Object.assign(cell, { boardType: this.bar.boardType, delegate: this.bar });
    cell.bindNode(node);
    this.leading.push(cell);
    return cell;
  }

  /** Makes what is wanted and missing, ends what is no longer; a second call waits for the first. */
  refresh(): Promise<void> {
    this.again = this.running !== undefined;
    this.running ??= this.run().finally(() => {
      this.running = undefined;
      if (this.again) void this.refresh();
    });
    return this.running;
  }

  /** Those that take up room now. */
  get present(): SideCell[] {
    return this.leading.filter((cell) => cell.canShow() || cell.needCountWidth?.());
  }

  /** Shows what wants to be seen and lies within the strip's window. */
  cull(isInWindow: (cell: SideCell) => boolean): void {
    for (const cell of this.leading) {
      const isWanted = cell.canShow();
      if (isWanted && isInWindow(cell)) cell.showView();
      else cell.hideView();
      if (isWanted && !this.seen.has(cell)) arrive(cell);
      if (isWanted) this.seen.add(cell);
      else this.seen.delete(cell);
    }
  }

  /** An entrance's own operation; nothing without the entrance. */
  call(name: string, operation: string): void {
    const cell = this.entranceMap.get(name) as Partial<Record<string, unknown>> | undefined;
    const run = cell?.[operation];
    if (typeof run === 'function') run.call(cell);
  }

  private async run(): Promise<void> {
    await this.guard('BoardChangeView', () => this.followBoardChange());
    for (const { name, boards, condition } of sideCellRows) {
      if (!classByName(name)) continue;
      await this.guard(name, async () => {
        const manager = Entry.getManager('TaskManager');
        const isWanted = boards.includes(this.bar.boardType) && manager !== undefined && condition(manager);
        await this.tryCreateEntrance(name, isWanted);
      });
    }
    for (const { name, isWanted } of TRAILING) {
      if (classByName(name)) await this.guard(name, () => this.followTrailing(name, isWanted()));
    }
  }

  private async tryCreateEntrance(name: string, isWanted: boolean): Promise<void> {
    const known = this.entranceMap.get(name);
    if (!isWanted) {
      if (known) this.end(known, this.leading, () => this.entranceMap.delete(name));
      return;
    }
    if (known) return;
    const cell = await this.make<SideCell>(name, this.entranceMap);
    if (!cell) return;
    this.leading.push(cell);
    this.bar.arrange(true);
    cell.onCreateRefresh?.();
  }

  /** Made once, before all others; it knows itself when to show. */
  private async followBoardChange(): Promise<void> {
    if (this.boardChange || !classByName('BoardChangeView')) return;
    const cell = await this.make<SideCell & { checkChangeType?(): void }>('BoardChangeView', new Map());
    if (!cell) return;
    this.boardChange = cell;
    this.leading.unshift(cell);
    cell.checkChangeType?.();
    this.bar.arrange(true);
  }

  private async followTrailing(name: string, isWanted: boolean): Promise<void> {
    const known = this.behind.get(name);
    if (!isWanted && known) this.end(known, this.trailing, () => this.behind.delete(name));
    if (!isWanted || known) return;
    const cell = await this.make<TrailingCell>(name, this.behind);
    if (!cell) return;
    cell.onAnimationOver = () => this.bar.arrange(true);
    this.trailing.push(cell);
    this.bar.arrange(true);
  }

  /** Known while its template loads, so that nobody makes a second one; forgotten when that does not come. */
  private async make<Cell extends SideCell | TrailingCell>(
    name: string,
    known: Map<string, Cell>,
  ): Promise<Cell | undefined> {
    const cell = createInstance<Cell>(name, this.bar);
    if (!cell) return undefined;
    known.set(name, cell);
    try {
      const prefab = await (cell.loadPrefab?.() ?? (classByName(name) as Loader | undefined)?.loadPrefab?.());
      // Its event may have ended, or the bar may have gone, meanwhile.
      if (prefab && this.bar.isValid() && known.get(name) === cell) return this.bind(cell, prefab);
    } catch (error) {
      known.delete(name);
      throw error;
    }
    known.delete(name);
    this.bar.removeChildView(cell);
    return undefined;
  }

  private bind<Cell extends ChildView>(cell: Cell, prefab: Prefab): Cell {
    const node = instantiate(prefab);
    Object.assign(cell, { boardType: this.bar.boardType });
    this.bar.strip.addChild(node);
    node.y = this.bar.cardHeight;
    cell.bindNode(node);
    return cell;
  }

  private end<Cell extends ChildView>(cell: Cell, list: Cell[], forget: () => void): void {
    forget();
    const index = list.indexOf(cell);
    if (index < 0) return;
    list.splice(index, 1);
    cell.destroy();
    this.bar.arrange(true);
  }

  private async guard(name: string, step: () => Promise<void>): Promise<void> {
    try {
      await step();
    } catch (error) {
      Logger.error(`The cell ${name} of the order bar failed.`, error);
    }
  }
}

function arrive({ node }: SideCell): void {
  if (!node?.activeInHierarchy) return;
  node.scale = 0.2;
  tween(node).to(0.22, { scale: 1 }, { easing: 'backOut' }).start();
}
