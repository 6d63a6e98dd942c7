/*
 * Covers a page with a skeleton animation while the caller's callback swaps the content. The
 * figure is built on first use and then reused, and without one the swap simply happens at once.
 */
import { Skeleton } from '#engine/components/Skeleton';
import { instantiate } from '#engine/prefab/instantiate';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import type { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';

/** Night falls over the page for a moment, and it is another one. */
export class Crossing {
  private figure: Skeleton | undefined;

  constructor(private readonly page: BaseView) {}

  /** Ends when the page is to be seen again. */
  async over(change: () => void): Promise<void> {
    let isChanged = false;
    const turn = () => {
      // The flag is set even when the page is inactive, so a swap skipped for that reason is not
      // tried again.
      if (!isChanged && this.page.isActive()) change();
      isChanged = true;
    };
    this.figure ??= this.make();
    const { figure } = this;
    if (figure) {
      playSound(AudioPath.SHIP_TRANSITION);
      figure.node.active = true;
      figure.onEvent = turn;
      await blockInput(() => figure.play('zhuanchang'));
      // The figure may have been destroyed during the wait, so it is checked before its node is
      // touched.
      if (figure.isValid) figure.node.active = false;
    }
    turn();
  }

  private make(): Skeleton | undefined {
    const template = this.page.getPrefabWithName('loading');
    const layer = this.page.getNodeWithName('animation');
    if (!template || !layer) return undefined;
    const node = instantiate(template);
    layer.addChild(node);
    return node.getComponent(Skeleton);
  }
}
