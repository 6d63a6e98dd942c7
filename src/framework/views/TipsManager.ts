/*
 * Shows one toast at a time on the top layer. show() stores the text and the callback, and
 * present() takes a pooled node if none is on the screen, fills in the text and restarts the
 * animation. When the animation ends, the node goes back to the pool and finish() calls the stored
 * callback.
 */
import { opacityOf } from '#engine/components/Opacity';
import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { RecyclePoolManager } from '../assets/RecyclePoolManager';
import { BaseManager } from '../classes/BaseManager';
import { registerClass } from '../classes/registry';
import { ViewLayer } from '../constants/FrameworkDefine';
import { Entry } from '../Entry';
import { AudioPath } from '../generated/AudioPath';
import { playSound } from '../sound/playSound';
import { i18nManager } from '../texts/i18nManager';
import { Tips } from './Tips';

const TOAST = 'gameassets/common-5/tips_view';

/** Shows short messages above most windows. A new message replaces the previous one. */
@registerClass('TipsManager')
export class TipsManager extends BaseManager {
  private toast: Node | undefined;
  private animation: Tween<Node> | undefined;
  private done: (() => void) | undefined;
  private text = '';
  /**
   * Set while the prefab loads. It is cleared before the waiting present() calls run, and each of
   * them shows the latest `text`, not the one it was requested with.
   */
  private loading: Promise<unknown> | undefined;

  static get instance(): TipsManager | undefined {
    return Entry.getManager(TipsManager);
  }

  override onInit(): void {
    this.loading = Entry.getManager(RecyclePoolManager)
      ?.preloadRecyclePrefab(TOAST)
      .finally(() => {
        this.loading = undefined;
      });
  }

  /** Shows a message. `done` is called when the message has disappeared, was replaced, or could not be shown. */
  show(i18nKey: string, params: readonly (string | number)[] = [], done?: () => void): void {
    this.text = i18nManager.getLabel(i18nKey, params);
    // The new callback is stored before the old one runs, so an old callback that calls show()
    // itself finds the new state.
    const replaced = this.done;
    this.done = done;
    replaced?.();
    // The prefab may still be loading.
    if (this.loading) void this.loading.then(() => this.present());
    else this.present();
  }

  private present(): void {
    // A toast that is still visible is used again, so a quick second message does not take another
    // node.
    this.toast ??= this.takeToast();
    if (!this.toast) {
      this.finish();
      return;
    }
    this.toast.getComponent(Tips)?.setHintText(this.text);
    this.animate(this.toast);
  }

  private takeToast(): Node | undefined {
    const node = Entry.getManager(RecyclePoolManager)?.syncDequeueReuseNode(TOAST);
    if (node) Entry.instance?.viewContainerForLayer(ViewLayer.Top).addChild(node);
    return node;
  }

  private animate(node: Node): void {
    this.animation?.stop();
    const opacity = opacityOf(node);
    opacity.together = true;
    opacity.opacity = 255;
    playSound(AudioPath.SFX_TISHI);
    node.position = { x: 0, y: 0 };
    node.scale = 0.4;
    // Takes 0.15 s to pop in, 1 s to stay and 0.5 s to leave, which makes 1.65 s. The fade waits
    // 0.2 s and lasts 0.3 s, so it ends together with the movement.
    this.animation = tween(node)
      .to(0.05, { scaleX: 1.1, scaleY: 1.1 })
      .to(0.05, { scaleX: 0.95, scaleY: 0.95 })
      .to(0.05, { scaleX: 1, scaleY: 1 })
      .delay(1)
      .parallel(
        tween(node).to(0.5, { x: 0, y: 100 }, { easing: 'sineOut' }),
        tween(opacity).delay(0.2).to(0.3, { opacity: 0 }),
      )
      .call(() => {
        // Forgets the node before finish(), because the callback may call show(), which must not
        // use a node that is back in the pool.
        this.toast = undefined;
        this.animation = undefined;
        Entry.getManager(RecyclePoolManager)?.enqueueReuseNode(TOAST, node);
        this.finish();
      })
      .start();
  }

  private finish(): void {
    const { done } = this;
    // Cleared first, so that the callback runs only once even if it shows another message.
    this.done = undefined;
    done?.();
  }
}
