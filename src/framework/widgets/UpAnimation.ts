/*
 * Plays a burst: a big node pops up while small nodes fly out from the centre, spin, grow and
 * shrink away. `reset` puts all nodes back to scale 0 at the centre. `showAnimation` does this
 * itself for the small nodes only, so the big one grows from whatever scale it has.
 */
import { Component } from '#engine/Component';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';

const { random, cos, sin, PI } = Math;

/** Enlarges one big node, and moves small ones outwards from it. */
@component('UpAnimation')
export class UpAnimation extends Component {
  @stored subsets: readonly Node[] = [];
  @stored bigStyle: Node | undefined = undefined;

  reset(): void {
    for (const node of [this.bigStyle, ...this.subsets]) if (node) this.hideAtStart(node);
    if (this.bigStyle) this.bigStyle.active = false;
  }

  /** Plays the animation. `done` is called once for each small node. */
  showAnimation(done?: () => void): void {
    const big = this.bigStyle;
    if (big) {
      big.active = true;
      tween(big).to(0.35, { scaleX: 2, scaleY: 2 }, { easing: 'backOut' }).start();
    }
    this.subsets.forEach((piece, index) => {
      // Pieces are 40 degrees apart, give or take 20. The piece with index 2 gets 60 to 100
      // degrees.
      const angle = ((40 * index + 40 * random() - 20) * PI) / 180;
      // With a big node 100 wide, a piece flies 180 to 360 units.
      const distance = (big?.width ?? 0) + 80 + 180 * random();
      this.hideAtStart(piece);
      tween(piece)
        .delay(0.15)
        .parallel(
          tween(piece).to(0.8, { x: -cos(angle) * distance, y: -sin(angle) * distance }),
          tween(piece)
            .to(0.4, { scaleX: 1, scaleY: 1 })
            .to(0.4, { scaleX: 0, scaleY: 0 })
            .call(() => done?.()),
          tween(piece).to(0.8, { angle: 180 + 360 * random() }),
        )
        .start();
    });
  }

  private hideAtStart(node: Node): void {
    node.scale = 0;
    node.position = { x: 0, y: 0 };
  }
}
