import type { Prefab } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import { instantiate } from '#engine/prefab/instantiate';
import { TouchEvent } from '#engine/Touches';
import { classByName } from '#framework/classes/registry';
import type { ChildView } from '#framework/views/ChildView';
import type { BaseTaskBottom } from '../cells/BaseTaskBottom';
import { type CatIcon, type CatSpine, type CatTime, isCatWorking } from '../cells/fortunateCat';
import { TaskAnimType } from '../TaskInterface';
import type { Bar } from './Bar';
import type { OrderCells } from './OrderCells';

type PartClass<Part> = (new (cell: BaseTaskBottom) => Part) & { loadPrefab(): Promise<Prefab | undefined> };

/** Distance by which all parts of the cat are moved to the right. */
const CAT_OFFSET_X = 50;

/** Shows the fortunate cat on the order cells while its event gives extra rewards. Owned by `TaskView`. */
export class FortunateCats {
  /** Id of the timer that updates the remaining time on the cells, or 0 if no timer runs. */
  private timer = 0;

  constructor(
    private readonly bar: Bar,
    private readonly cells: OrderCells,
  ) {}

  /** Called when the extra rewards start or end, and when the cells are arranged. */
  update(): void {
    if (!isCatWorking.ask()) {
      this.removeCats();
      return;
    }
    for (const cell of this.cells.all) if (!cell.fortunateCatTaskIcon && cell.canOpenZcm()) void addCat(cell);
    if (this.timer) return;
    this.timer = this.bar.loopCall(1, 1, () => this.updateTimes());
    engine.touches.screen.on(TouchEvent.Start, this.onTouch, this);
  }

  /** Stops the timer and ignores further touches. */
  release(): void {
    this.bar.timerManager?.cancel(this.timer);
    this.timer = 0;
    engine.touches.screen.offAll(this);
  }

  private removeCats(): void {
    if (!this.timer) return;
    this.release();
    for (const cell of this.cells.all) cell.clearFortunateCat();
  }

  private updateTimes(): void {
    if (!isCatWorking.ask()) this.removeCats();
    for (const cell of this.cells.all) cell.fortunateCatTaskText?.updateTime();
  }

  private onTouch(): void {
    for (const cell of this.cells.all) cell.handleScreenTouch();
  }
}

async function addCat(cell: BaseTaskBottom): Promise<void> {
  const [icon, spine, time] = await Promise.all([
    loadPartFactory<CatIcon>('FortunateCatTaskIcon'),
    loadPartFactory<CatSpine>('FortunateCatTaskSpine'),
    loadPartFactory<CatTime>('FortunateCatTaskText'),
  ]);
  if (!icon || !isCatWorking.ask() || !cell.task || cell.fortunateCatTaskIcon) return;
  cell.fortunateCatTaskSpine = spine?.(cell);
  cell.fortunateCatTaskIcon = icon(cell);
  cell.fortunateCatTaskText = time?.(cell);
  cell.fortunateCatTaskIcon.updateView(cell.getStarLevel());
  if (!cell.isAnimating) cell.playAnim(TaskAnimType.SHOW, cell.restX);
}

/** Resolves with a function that adds one part of the cat to a cell, or with undefined if the part is not available. */
async function loadPartFactory<Part extends ChildView>(
  name: string,
): Promise<((cell: BaseTaskBottom) => Part) | undefined> {
  const Part = classByName(name) as PartClass<Part> | undefined;
  const prefab = await Part?.loadPrefab();
  if (!Part || !prefab) return undefined;
  return (cell) => {
    const node = instantiate(prefab);
    node.x += CAT_OFFSET_X;
    cell.catParent.addChild(node);
    const part = new Part(cell);
    part.bindNode(node);
    return part;
  };
}
