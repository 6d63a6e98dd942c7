import type { Prefab } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import { instantiate } from '#engine/prefab/instantiate';
import { TouchEvent } from '#engine/Touches';
import { classByName } from '#framework/registry';
import type { ChildView } from '#framework/views/ChildView';
import type { BaseTaskBottom } from '../cells/BaseTaskBottom';
import { type CatIcon, type CatSpine, type CatTime, isCatWorking } from '../cells/fortunateCat';
import { TaskAnimType } from '../TaskInterface';
import type { Bar } from './Bar';
import type { OrderCells } from './OrderCells';

type PartClass<Part> = (new (cell: BaseTaskBottom) => Part) & { loadPrefab(): Promise<Prefab | undefined> };

/** Right of the middle of the cell. */
const SEAT = 50;

/** Seats the fortunate cat on the cells of orders while its right runs. The order bar owns it. */
export class FortunateCats {
  /** The timer that counts the right down; 0 while there is no cat. */
  private counting = 0;

  constructor(
    private readonly bar: Bar,
    private readonly cells: OrderCells,
  ) {}

  /** The right has begun or ended, or other orders show. */
  follow(): void {
    if (!isCatWorking.ask()) {
      this.leave();
      return;
    }
    for (const cell of this.cells.all) if (!cell.fortunateCatTaskIcon && cell.canOpenZcm()) void seat(cell);
    if (this.counting) return;
    this.counting = this.bar.loopCall(1, 1, () => this.count());
    engine.touches.screen.on(TouchEvent.Start, this.onTouch, this);
  }

  /** The bar goes, with all that sits on it. */
  release(): void {
    this.bar.timerManager?.cancel(this.counting);
    this.counting = 0;
    engine.touches.screen.offAll(this);
  }

  private leave(): void {
    if (!this.counting) return;
    this.release();
    for (const cell of this.cells.all) cell.clearFortunateCat();
  }

  private count(): void {
    if (!isCatWorking.ask()) this.leave();
    for (const cell of this.cells.all) cell.fortunateCatTaskText?.updateTime();
  }

  private onTouch(): void {
    for (const cell of this.cells.all) cell.handleScreenTouch();
  }
}

async function seat(cell: BaseTaskBottom): Promise<void> {
  const [icon, spine, time] = await Promise.all([
    template<CatIcon>('FortunateCatTaskIcon'),
    template<CatSpine>('FortunateCatTaskSpine'),
    template<CatTime>('FortunateCatTaskText'),
  ]);
  if (!icon || !isCatWorking.ask() || !cell.task || cell.fortunateCatTaskIcon) return;
  cell.fortunateCatTaskSpine = spine?.(cell);
  cell.fortunateCatTaskIcon = icon(cell);
  cell.fortunateCatTaskText = time?.(cell);
  cell.fortunateCatTaskIcon.updateView(cell.getStarLevel());
  if (!cell.isAnimating) cell.playAnim(TaskAnimType.SHOW, cell.restX);
}

/** Puts one part on a cell; nothing while the cat's event, or the part's template, is not there. */
async function template<Part extends ChildView>(name: string): Promise<((cell: BaseTaskBottom) => Part) | undefined> {
  const Part = classByName(name) as PartClass<Part> | undefined;
  const prefab = await Part?.loadPrefab();
  if (!Part || !prefab) return undefined;
  return (cell) => {
    const node = instantiate(prefab);
    node.x += SEAT;
    cell.catParent.addChild(node);
    const part = new Part(cell);
    part.bindNode(node);
    return part;
  };
}
