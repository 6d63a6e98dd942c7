import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { ViewDefaultAnimator } from '#framework/views/ViewAnimators';

/**
 * Moves a window down out of the screen when it closes. Windows with this animator animate their opening themselves.
 */
@registerClass('SheetAnimator')
export class SheetAnimator extends ViewDefaultAnimator {
  static readonly HIDDEN_Y = -1250;

  protected override createShowTween(node: Node): Tween<Node> {
    return tween(node).delay(0.02);
  }

  protected override createHideTween(node: Node): Tween<Node> {
    return tween(node).to(0.18, { y: SheetAnimator.HIDDEN_Y }, { easing: 'quadIn' });
  }
}
