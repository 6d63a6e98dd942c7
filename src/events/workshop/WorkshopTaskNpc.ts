import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { ChildView } from '#framework/views/ChildView';
import { changeHelperSkin } from '../looporder/decorateWindow';

/** Seconds for one helper to shrink, and for the next one to grow. */
const SCALE_SECONDS = 0.3;

/**
 * The helper in an order cell of the workshop. After a completed order, it celebrates and is replaced by another one.
 */
export class WorkshopTaskNpc extends ChildView {
  private isCelebrating = false;

  override onInit(): void {
    const { helper } = this;
    if (helper) changeHelperSkin(helper);
    helper?.setAnimation('idle', true);
  }

  async playTaskCompleteAnim(): Promise<void> {
    const { helper } = this;
    if (this.isCelebrating || !helper) return;
    this.isCelebrating = true;
    playSound(AudioPath.WORKSHOP_LAUGH);
    await helper.play('victory');
    if (this.isCelebrating && helper.isValid) {
      helper.setAnimation('idle', true);
      await tween(helper.node).to(SCALE_SECONDS, { scale: 0 }, { easing: 'backIn' }).finished();
    }
    if (this.isCelebrating && helper.isValid) {
      changeHelperSkin(helper);
      await tween(helper.node).to(SCALE_SECONDS, { scale: 1 }, { easing: 'backOut' }).finished();
    }
    this.isCelebrating = false;
  }

  stopAnim(): void {
    const { helper } = this;
    this.isCelebrating = false;
    if (!helper) return;
    engine.tweens.stopAllByTarget(helper.node);
    helper.node.scale = 1;
    helper.setAnimation('idle', true);
  }

  private get helper(): Skeleton | undefined {
    return this.boundNode.getComponentInChildren(Skeleton);
  }
}
