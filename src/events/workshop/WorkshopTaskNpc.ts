import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import { ChildView } from '#framework/views/ChildView';
import { dressHelper } from '../looporder/dressHelper';

/** Seconds to go, and to come. */
const CHANGE = 0.3;

/** Whoever orders in the workshop: laughs at each done order, and lets the next one take his place. */
export class WorkshopTaskNpc extends ChildView {
  private isGlad = false;

  override onInit(): void {
    const { helper } = this;
    if (helper) dressHelper(helper);
    helper?.setAnimation('idle', true);
  }

  async playTaskCompleteAnim(): Promise<void> {
    const { helper } = this;
    if (this.isGlad || !helper) return;
    this.isGlad = true;
    playSound(AudioPath.WORKSHOP_LAUGH);
    await helper.play('victory');
    if (this.isGlad && helper.isValid) {
      helper.setAnimation('idle', true);
      await tween(helper.node).to(CHANGE, { scale: 0 }, { easing: 'backIn' }).finished();
    }
    if (this.isGlad && helper.isValid) {
      dressHelper(helper);
      await tween(helper.node).to(CHANGE, { scale: 1 }, { easing: 'backOut' }).finished();
    }
    this.isGlad = false;
  }

  /** The card leaves, or moves. */
  stopAnim(): void {
    const { helper } = this;
    this.isGlad = false;
    if (!helper) return;
    engine.tweens.stopAllByTarget(helper.node);
    helper.node.scale = 1;
    helper.setAnimation('idle', true);
  }

  private get helper(): Skeleton | undefined {
    return this.boundNode.getComponentInChildren(Skeleton);
  }
}
