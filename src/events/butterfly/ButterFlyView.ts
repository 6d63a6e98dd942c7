import type { GameBoardGrid } from '#board/grid/GameBoardGrid';
import type { BaseActivityPayload } from '#board/marks/BaseActivityPayload';
import { MarkKind } from '#board/marks/MarkKind';
import { Sprite } from '#engine/components/Sprite';
import { type Point, ZERO } from '#engine/math';
import { tween } from '#engine/Tween';
import { flapWing } from '#shell/status/flapWing';
import { MarkOverlay } from '../collecting/MarkOverlay';

const WINGS = ['left', 'right'] as const;
const PICTURES = {
  plain: { left: 'butterfly/CBL', center: 'butterfly/HD', right: 'butterfly/CBR' },
  colourful: { left: 'butterfly/CSCBL', center: 'butterfly/CSHD', right: 'butterfly/CSCBR' },
} as const;
/** Shortest and longest pause after the wings have beaten three times. */
const WING_PAUSE_SECONDS = [5, 8] as const;

/** Shows the butterfly on a board cell. A coloured one also shows its remaining time. */
export class ButterFlyView extends MarkOverlay {
  /** Position of the butterfly in the prefab. */
  private bodyPosition: Point = ZERO;

  override onInit(): void {
    this.bodyPosition = this.getNodeWithName('bf')?.position ?? ZERO;
  }

  protected markOn({ item }: GameBoardGrid): BaseActivityPayload | undefined {
    return item?.payload.butterFly;
  }

  protected showKind(kind: MarkKind): void {
    const pictures = PICTURES[kind === MarkKind.Special ? 'colourful' : 'plain'];
    for (const [name, frame] of Object.entries(pictures)) {
      const sprite = this.getComponentWithName(name, Sprite);
      if (sprite) sprite.spriteFrame = this.getSpriteFrameWithName(frame);
    }
  }

  /** Animates the butterfly from the side to its position. */
  protected playAppearance(): void {
    const body = this.getNodeWithName('bf');
    this.resetParts();
    if (!body) return;
    const isColourful = this.getNodeWithName('count')?.active ?? false;
    this.setNodeActive('count', false);
    const { x, y } = body;
    tween(body)
      .set({ scale: 0.3, x: x - 26, y: y + 18 })
      .to(0.26, { scaleX: 1.12, scaleY: 0.92, x: x + 6, y: y + 10 }, { easing: 'sineOut' })
      .to(0.14, { scaleX: 0.96, scaleY: 1.05, x, y }, { easing: 'sineInOut' })
      .to(0.12, { scale: 1 })
      .delay(0.3)
      .call(() => this.setNodeActive('count', isColourful))
      .delay(0.18)
      .call(() => this.playIdle())
      .start();
    for (const name of WINGS) {
      const wing = this.getNodeWithName(name);
      if (wing) flapWing(wing).start();
    }
  }

  /** Beats the wings from time to time. Nothing changes during the pauses, so no frame needs to be rendered. */
  protected playIdle(): void {
    this.resetParts();
    const pause = WING_PAUSE_SECONDS[0] + Math.random() * (WING_PAUSE_SECONDS[1] - WING_PAUSE_SECONDS[0]);
    for (const name of WINGS) {
      const wing = this.getNodeWithName(name);
      if (wing) tween(wing).sequence(flapWing(wing)).delay(pause).repeatForever().start();
    }
  }

  protected resetParts(): void {
    this.stopTweens('bf', ...WINGS);
    const body = this.getNodeWithName('bf');
    if (body) Object.assign(body, { scale: 1, x: this.bodyPosition.x, y: this.bodyPosition.y });
    for (const name of WINGS) {
      const wing = this.getNodeWithName(name);
      if (wing) wing.scaleX = 1;
    }
  }
}
