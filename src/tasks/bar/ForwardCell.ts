import { engine } from '#engine/Engine';
import { type Point, Rect } from '#engine/math';
import { tween } from '#engine/Tween';
import type { BoardType } from '#framework/BoardType';
import { AudioPath } from '#framework/generated/AudioPath';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { playSound } from '#framework/playSound';
import { ChildView } from '#framework/views/ChildView';
import type { Bar } from './Bar';
import type { TrailingCell } from './SideCell';

const EASE_OUT = { easing: 'sineOut' } as const;
/** In front it leaves the button of the order beneath to the finger. */
const FRONT_SCALE = 0.72;

/** Stands behind the orders, and comes to the front when it is given something: to the right end of the screen. */
export abstract class ForwardCell<Template extends keyof PrefabNodes>
  extends ChildView<Template>
  implements TrailingCell
{
  boardType?: BoardType;
  onAnimationOver?: (cell: TrailingCell) => void;
  /** Asked for while it is in front. */
  needMoveToPosX = -1;
  private isInFront = false;
  /** Where it belongs on the strip, as long as it stands elsewhere. */
  private positionOnStrip: Point | undefined;
  /** In the world; the bar may scroll beneath it. */
  private frontPosition: Point | undefined;

  constructor(protected readonly orders: Bar) {
    super(orders);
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

  /** However the show ends, the cell is back in its row afterwards. */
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

  /** Not when it is in sight anyway; true when it has left its place. */
  private moveToFront(): boolean {
    playSound(AudioPath.PACK_STAGE_CLAIM);
    playSound(AudioPath.PACK_STAGE_MOVE);
    const node = this.boundNode;
    const { x, y } = node.worldPosition;
    const others = this.orders.trailing.filter((cell) => cell !== this && cell.isAnimating);
    const right = engine.screen.visibleSize.width - others.reduce((sum, { width }) => sum + width, 0);
    const stand = { x: right - this.width / 2, y };
    if (x < stand.x + this.width) return false;
    this.positionOnStrip ??= node.position;
    this.frontPosition = stand;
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
