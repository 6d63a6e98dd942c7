import { engine } from '#engine/Engine';
import { type Point, Rect } from '#engine/math';
import { tween } from '#engine/Tween';
import type { BoardType } from '#framework/constants/BoardType';
import { AudioPath } from '#framework/generated/AudioPath';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { playSound } from '#framework/sound/playSound';
import { ChildView } from '#framework/views/ChildView';
import type { Bar } from './Bar';
import type { TrailingCell } from './SideCell';

const EASE_OUT = { easing: 'sineOut' } as const;
/** Scale of the cell while it is in front of the other cells. */
const FRONT_SCALE = 0.72;

/**
 * A cell to the right of the orders, such as the piggy bank. If it is outside of the screen, `showInFront` moves it
 * into view for a moment.
 */
export abstract class ForwardCell<Template extends keyof PrefabNodes>
  extends ChildView<Template>
  implements TrailingCell
{
  boardType?: BoardType;
  onAnimationOver?: (cell: TrailingCell) => void;
  /** x position to which the cell must move after it has returned from the front. -1 if there is none. */
  needMoveToPosX = -1;
  private isInFront = false;
  /** Position on the strip to which the cell returns. */
  private positionOnStrip: Point | undefined;
  /** World coordinates of the cell while it is in front. They stay the same when the bar scrolls. */
  private frontPosition: Point | undefined;

  constructor(protected readonly bar: Bar) {
    super(bar);
  }

  protected abstract refresh(): void;

  get isAnimating(): boolean {
    return this.isInFront;
  }

  getViewRect(): Rect {
    const { x, y } = this.boundNode.worldPosition;
    return new Rect(x - this.width / 2, y - this.height / 2, this.width, this.height);
  }

  moveTo(x: number, done?: () => void): void {
    if (this.isInFront) {
      this.needMoveToPosX = x;
      return;
    }
    this.needMoveToPosX = -1;
    const move = tween(this.boundNode).to(0.5, { x }, EASE_OUT);
    if (done) move.call(done);
    move.start();
  }

  resetOrgPos(x: number): void {
    this.positionOnStrip = { x, y: this.positionOnStrip?.y ?? this.boundNode.y };
  }

  onScroll(): void {
    const { parent } = this.boundNode;
    if (this.frontPosition && parent) this.boundNode.x = parent.toLocal(this.frontPosition).x;
  }

  /** Moves the cell to the front if it is not visible, runs `show`, and puts the cell back, even if `show` fails. */
  protected async showInFront(show: () => Promise<void>): Promise<void> {
    this.isInFront = true;
    try {
      const hasMoved = this.moveToFront();
      await show();
      if (hasMoved) await this.moveBackToStrip();
    } finally {
      this.isInFront = false;
      if (this.isValid()) this.resetOnStrip();
    }
  }

  /** Moves the cell to the front. Returns false if the cell is already visible and stays where it is. */
  private moveToFront(): boolean {
    playSound(AudioPath.PACK_STAGE_CLAIM);
    playSound(AudioPath.PACK_STAGE_MOVE);
    const node = this.boundNode;
    const { x, y } = node.worldPosition;
    const others = this.bar.trailing.filter((cell) => cell !== this && cell.isAnimating);
    const right = engine.screen.visibleSize.width - others.reduce((sum, { width }) => sum + width, 0);
    const target = { x: right - this.width / 2, y };
    if (x < target.x + this.width) return false;
    this.positionOnStrip ??= node.position;
    this.frontPosition = target;
    engine.tweens.stopAllByTarget(node);
    this.onScroll();
    node.moveToEnd();
    node.scale = 0.4;
    node.y = this.positionOnStrip.y + ((1 - FRONT_SCALE) * node.height) / 2;
    tween(node).to(0.3, { scale: FRONT_SCALE }, EASE_OUT).start();
    return true;
  }

  private async moveBackToStrip(): Promise<void> {
    this.frontPosition = undefined;
    if (this.positionOnStrip && this.isValid())
      await tween(this.boundNode)
        .to(0.3, { ...this.positionOnStrip, scale: 1 }, EASE_OUT)
        .finished();
  }

  private resetOnStrip(): void {
    const x = this.needMoveToPosX;
    this.frontPosition = undefined;
    Object.assign(this.boundNode, { scale: 1, y: this.positionOnStrip?.y ?? this.boundNode.y });
    this.positionOnStrip = undefined;
    this.refresh();
    if (x >= 0) this.moveTo(x, () => this.onAnimationOver?.(this));
    else this.onAnimationOver?.(this);
  }
}
