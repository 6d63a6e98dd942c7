import type { SpriteFrame } from '#engine/assets/assets';
import { Component } from '#engine/Component';
import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import type { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { component, stored } from '#engine/metadata';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { Entry } from '../Entry';
import { AudioPath } from '../generated/AudioPath';
import { playSound } from '../sound/playSound';

/**
 * Covers the screen and blocks touches on the nodes below, for example behind a window. It can be dark or transparent.
 */
@component('Mask', { single: true })
export class Mask extends Component {
  @stored snapshot: Sprite | undefined = undefined;
  @stored mask: Node | undefined = undefined;
  hideOnClick = false;
  clickHandler: (() => void) | undefined;
  /** True if the mask darkens the screen. False if it is transparent. */
  isDimming = false;
  private animating = false;
  private tapped = false;
  private picture: SpriteFrame | undefined;

  override onLoad(): void {
    // Shows the screenshot if it was taken before the mask was added to the scene.
    if (this.snapshot) this.snapshot.node.active = this.picture !== undefined;
    this.mask?.on('click', this.onClick, this);
  }

  show(opacity = 0, delay = 0): void {
    this.isDimming = opacity > 0;
    this.tapped = false;
    if (this.mask) this.mask.inputPaused = false;
    this.fade(0, opacity, 0.2, undefined, delay);
  }

  /**
   * Fades the mask out. Touches pass through it at once. But if a tap has closed the mask, it blocks touches until it
   * has disappeared, because a second tap may follow.
   */
  hide(done?: () => void): void {
    if (this.mask) this.mask.inputPaused = !this.tapped;
    this.fade(undefined, 0, 0.1, done);
  }

  showMask(): void {
    if (this.mask) this.mask.active = true;
  }

  hideMask(): void {
    if (this.mask) this.mask.active = false;
  }

  set blocking(blocking: boolean) {
    const blocker = this.mask?.getComponent(BlockInput);
    if (blocker) blocker.enabled = blocking;
  }

  takeSnapshot(): void {
    const { snapshot } = this;
    if (!snapshot) return;
    this.picture = Entry.captureCamera();
    snapshot.spriteFrame = this.picture;
    snapshot.node.active = true;
  }

  destroySnapshot(): void {
    if (this.snapshot) {
      this.snapshot.node.active = false;
      this.snapshot.spriteFrame = undefined;
    }
    this.picture?.free();
    this.picture = undefined;
  }

  private fade(from: number | undefined, to: number, seconds: number, done?: () => void, delay = 0): void {
    const opacity = this.mask?.getComponent(Opacity);
    if (!opacity) {
      done?.();
      return;
    }
    engine.tweens.stopAllByTarget(opacity);
    this.animating = true;
    if (from !== undefined) opacity.opacity = from;
    tween(opacity)
      .delay(delay)
      .to(seconds, { opacity: to })
      .call(() => {
        this.animating = false;
        done?.();
      })
      .start();
  }

  private onClick(): void {
    if (!this.hideOnClick || this.animating) return;
    playSound(AudioPath.SFX_BUTTONPRESS);
    this.tapped = true;
    this.clickHandler?.();
  }
}
