import { Label } from '#engine/components/Label';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { TickManager } from '#framework/time/TickManager';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { setTripPicture } from './setTripPicture';

const FRAME_SECONDS = 1 / 30;

/** Vertical offset from the position of a figure to its countdown. */
const COUNTDOWN_Y = -22;

/** A bubble or an elk on a field of the board. */
export abstract class FieldFigure extends ChildView {
  private isMoving = false;

  constructor(page: BaseView, node: Node, position: Point) {
    super(page);
    this.bindNode(node);
    node.position = position;
    // In a layer of its own, because the figure on the field below would cover it.
    const countdown = this.getNodeWithName('countdown');
    if (countdown) page.getNodeWithName('countdown_layer')?.addChild(countdown);
  }

  async moveTo(position: Point): Promise<void> {
    this.isMoving = true;
    this.setNodeActive('countdown', false);
    await this.playMove(position);
    this.isMoving = false;
  }

  protected abstract playMove(position: Point): Promise<void>;

  /** Shows the time until the next move. Hidden if `leavesAt` is undefined, and while the figure moves. */
  showTime(leavesAt: number | undefined): void {
    const countdown = this.getNodeWithName('countdown');
    if (!countdown) return;
    countdown.active = leavesAt !== undefined && !this.isMoving;
    countdown.position = { x: this.boundNode.x, y: this.boundNode.y + COUNTDOWN_Y };
    const label = this.getComponentWithName('countdown_label', Label);
    const left = Math.max(0, (leavesAt ?? 0) - TickManager.timestamp);
    if (label) label.text = TickManager.formatTimeWithoutUnit(left);
  }
}

/** A reward in a glass bubble. It is hidden while a player stands on its field. */
export class Bubble extends FieldFigure {
  showReward(kind: number): void {
    setTripPicture(this.parentView, this.getComponentWithName('award', Sprite), `award_${kind}`);
    this.wobble();
  }

  get rewardPosition(): Point {
    return (this.getNodeWithName('award') ?? this.boundNode).worldPosition;
  }

  get isHidden(): boolean {
    return !this.getNodeWithName('bubble')?.active;
  }

  /** Hides or shows the bubble and the reward. `burst()` hides only the bubble. */
  set isHidden(isHidden: boolean) {
    for (const name of ['award', 'bubble'] as const) this.setNodeActive(name, !isHidden);
  }

  async appear(): Promise<void> {
    const body = this.getNodeWithName('container');
    if (!body) return;
    engine.tweens.stopAllByTarget(body);
    this.isHidden = false;
    playSound(AudioPath.APPEAR_DISAPPEAR);
    body.scale = 0;
    await Promise.all([tween(body).to(0.4, { scale: 1 }).finished(), this.play('generate')]);
    if (this.isValid()) this.wobble();
  }

  async burst(): Promise<void> {
    this.setNodeActive('bubble', false);
    playSound(AudioPath.BUBBLE_RUPTURE);
    await this.play('open');
  }

  protected override async playMove(position: Point): Promise<void> {
    const body = this.getNodeWithName('container');
    if (!body) return;
    engine.tweens.stopAllByTarget(body);
    if (!this.isHidden) await tween(body).to(0.1, { scale: 1.1 }).to(0.5, { scale: 0 }).finished();
    if (!this.isValid()) return;
    this.boundNode.position = position;
    await this.appear();
  }

  private async play(animation: 'generate' | 'open'): Promise<void> {
    const node = this.getNodeWithName('spine');
    const spine = node?.getComponent(Skeleton);
    if (!node || !spine) return;
    node.active = true;
    await spine.play(animation);
    if (node.isValid) node.active = false;
  }

  /** Squeezes the reward a little every few seconds. */
  private wobble(): void {
    const award = this.getNodeWithName('award');
    if (!award) return;
    engine.tweens.stopAllByTarget(award);
    award.scale = 1;
    tween(award)
      .to(5 * FRAME_SECONDS, { scaleX: 1.07, scaleY: 0.85 })
      .to(5 * FRAME_SECONDS, { scaleX: 0.97, scaleY: 1.1 })
      .to(5 * FRAME_SECONDS, { scaleX: 1, scaleY: 1 })
      .delay(4 + Math.floor(Math.random() * 2))
      .repeatForever()
      .start();
  }
}

/** An elk that jumps from field to field. */
export class Elk extends FieldFigure {
  get cupPosition(): Point {
    return (this.getNodeWithName('spine') ?? this.boundNode).worldPosition;
  }

  protected override async playMove(position: Point): Promise<void> {
    const spine = this.getComponentWithName('spine', Skeleton);
    const body = this.getNodeWithName('scale');
    if (!spine || !body) return;
    await spine.play('qiehuan1');
    if (!this.isValid()) return;
    const { boundNode: node } = this;
    body.scaleX = position.x > node.x ? -1 : 1;
    tween(node).to(spine.durationOf('jump'), { x: position.x, y: position.y }).start();
    await spine.play('jump');
    if (!this.isValid()) return;
    node.position = position;
    body.scaleX = 1;
    await spine.play('qiehuan2');
    if (this.isValid()) spine.setAnimation('idle1', true);
  }
}
