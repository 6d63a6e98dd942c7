import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { randomElement } from '#framework/utils/lists';
import type { BaseView } from '#framework/views/BaseView';
import { GridItemId } from './GoldenPigData';

const MARKS = ['hammer', 'double', 'select', 'select_spine'] as const;
type Mark = (typeof MARKS)[number];

const ANIMATION_SECONDS = 3;
const STEP_COUNT = 20;
const CENTRE = 4;

/** The nine cells of the lottery. During a draw, a light moves over the cells and stops at the drawn cell. */
export class LotteryGrid {
  private litCell = CENTRE;

  constructor(private readonly page: BaseView) {}

  /** Stops the animation of the light. */
  stop(): void {
    engine.tweens.stopAllByTarget(this);
  }

  show(map: readonly GridItemId[]): void {
    this.stop();
    this.cells.forEach((cell, i) => {
      const { PIG, HAMMER } = GridItemId;
      mark(cell, [
        ...(map[i] === PIG ? (['double'] as const) : []),
        ...(map[i] === HAMMER ? (['hammer'] as const) : []),
      ]);
      resetCell(cell);
    });
  }

  /** Moves the light over random cells, and then to the drawn cell. It is fastest in the middle of the animation. */
  async moveLightTo(drawnCell: number): Promise<void> {
    let last = -1;
    const hop = (ratio: number) => {
      const step = Math.floor(ratio * STEP_COUNT);
      if (step === last) return;
      last = step;
      const others = this.cells.map((_, cell) => cell).filter((cell) => cell !== this.litCell);
      const any = randomElement(others) ?? CENTRE;
      this.light(step >= STEP_COUNT ? drawnCell : step === 0 ? CENTRE : any);
      playSound(AudioPath.LOTO);
    };
    await tween(this).progress(ANIMATION_SECONDS, hop, 'sineInOut').delay(0.5).finished();
  }

  /** Highlights the drawn cell. Also called if the player has skipped the animation. */
  highlight(drawnCell: number): void {
    this.stop();
    this.light(drawnCell);
    const cell = this.cells[drawnCell];
    const flash = cell?.child('select_spine');
    if (!cell || !flash) return;
    playSound(AudioPath.CONFIRM_REWARD);
    tween(cell).to(0.2, { scale: 1.2 }).to(0.2, { scale: 1 }).start();
    flash.active = true;
    void flash.getComponent(Skeleton)?.play('awards');
  }

  /** Hides the content of the drawn cell, and returns the cell. */
  hideContent(drawnCell: number): Node | undefined {
    const cell = this.cells[drawnCell];
    if (cell) mark(cell, []);
    return cell;
  }

  /** Animates the hammer that replaces the found card in the drawn cell. */
  showNewHammer(drawnCell: number): void {
    const cell = this.cells[drawnCell];
    const hammer = cell?.child('hammer');
    if (!cell || !hammer) return;
    mark(cell, ['hammer']);
    hammer.scale = 3;
    tween(hammer)
      .to(0.3, { scale: 0.8 })
      .to(0.2, { scale: 1 })
      .to(0.1, { angle: -30 })
      .to(0.1, { angle: 15 })
      .to(0.05, { angle: 0 })
      .start();
  }

  private get cells(): readonly Node[] {
    return this.page.getNodeWithName('cells')?.children ?? [];
  }

  private light(litCell: number): void {
    this.litCell = litCell;
    this.cells.forEach((cell, i) => {
      const select = cell.child('select');
      if (select) select.active = i === litCell;
    });
  }
}

function mark(cell: Node, marks: readonly Mark[]): void {
  for (const name of MARKS) {
    const node = cell.child(name);
    if (node) node.active = marks.includes(name);
  }
}

function resetCell(cell: Node): void {
  const hammer = cell.child('hammer');
  engine.tweens.stopAllByTarget(cell);
  cell.scale = 1;
  if (!hammer) return;
  engine.tweens.stopAllByTarget(hammer);
  Object.assign(hammer, { scale: 1, angle: 0 });
}
