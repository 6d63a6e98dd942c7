/*
 * Hides a change of page content behind a skeleton animation that blocks input while it plays. The
 * caller's change is triggered by an event of the animation, with a final call as a fallback, and
 * runs at most once.
 */
import { Skeleton } from '#engine/components/Skeleton';
import { instantiate } from '#engine/prefab/instantiate';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';

/** Transition animation between the ships and the map of the planets. */
export class PageTransition {
  private figure: Skeleton | undefined;

  constructor(private readonly page: BaseView) {}

  /** Plays the transition. `change` switches the content of the page. */
  async play(change: () => void): Promise<void> {
    let isChanged = false;
    const changeOnce = () => {
      // An inactive page is left unchanged, yet the attempt counts as done.
      if (!isChanged && this.page.isActive()) change();
      isChanged = true;
    };
    // A failed creation leaves the field undefined, so the next call tries again.
    this.figure ??= this.createFigure();
    const { figure } = this;
    if (figure) {
      playSound(AudioPath.SHIP_TRANSITION);
      figure.node.active = true;
      figure.onEvent = changeOnce;
      await blockInput(() => figure.play('zhuanchang'));
      if (figure.isValid) figure.node.active = false;
    }
    // Does the change if the animation sent no event or there is no figure. Otherwise the flag
    // makes this call do nothing.
    changeOnce();
  }

  private createFigure(): Skeleton | undefined {
    const template = this.page.getPrefabWithName('loading');
    const layer = this.page.getNodeWithName('animation');
    if (!template || !layer) return undefined;
    const node = instantiate(template);
    layer.addChild(node);
    return node.getComponent(Skeleton);
  }
}
