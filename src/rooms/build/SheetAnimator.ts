import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { registerClass } from '#framework/registry';
import { ViewDefaultAnimator } from '#framework/views/ViewAnimators';

/** A sheet rises by itself, and sinks below the screen when it closes. */
@registerClass('SheetAnimator')
export class SheetAnimator extends ViewDefaultAnimator {
  /** Where nothing of it can be seen. */
  static readonly HIDDEN_Y = -1250;

  protected override createShowTween(node: Node): Tween<Node> {
    return tween(node).delay(0.02);
  }

  protected override createHideTween(node: Node): Tween<Node> {
    return tween(node).to(0.18, { y: SheetAnimator.HIDDEN_Y }, { easing: 'quadIn' });
  }
}
