/*
 * Slides a strip in, counts its number up and slides it out again, as a chain of awaited tweens.
 * `onOpen` stores the gain before `slideIn` reads it. `slideIn` and `slideOut` both start with
 * `begin`, which stops the running tweens and takes a new animation number, and a chain with an
 * outdated number gives up at its next check. The controller keeps the number and the idle
 * animation shown last, so that the next opening starts from them.
 */
import { opacityOf } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { LabelChangeAnimation } from '#framework/widgets/LabelChangeAnimation';
import { animateGems } from './animateGems';
import type { BankFloatingWindowController } from './BankFloatingWindowController';

/**
 * What the strip needs to know about one order.
 */
export interface StripGain {
  /** World position of the order. */
  readonly from: Point;
  /** True if the piggy bank was already full, so that the order added nothing. */
  readonly isLost: boolean;
  /** Called when the strip shows the new number of diamonds. */
  readonly shown: () => void;
}

/** Seconds between the end of the animation and the closing of the strip. */
const VISIBLE_SECONDS = 2;

/** A strip at the left edge of the screen that shows the piggy bank and its diamonds. It closes automatically. */
@registerClass('BankFloatingWindow')
export class BankFloatingWindow extends BaseView<'remote/-bank/bankview/prefab/bank_floating_window'> {
  private gain: StripGain | undefined;
  /**
   * The x of the background when the strip is fully visible, read before any slide moves it.
   */
  private visibleX = 0;
  /** Number of the current animation. An older animation stops when this number has changed. */
  private animationNumber = 0;

  override viewPrefabDirectory(): string {
    return 'remote/-bank/bankview/prefab';
  }

  override onInit(): void {
    this.visibleX = this.getNodeWithName('bg')?.x ?? 0;
    this.addClickEventListenerByName('bg', () => this.page.showBankView());
  }

  override onOpen(gain: StripGain): void {
    this.gain = gain;
    void this.slideIn();
  }

  override onClose(): void {
    // Makes a `slideIn` that is still waiting give up at its next check, so `shown` is not called
    // after closing.
    this.animationNumber++;
    this.gain = undefined;
    // The next opening counts up from here, even if this count was cut short.
    this.page.savingValue = this.bankValue;
  }

  async slideIn(): Promise<void> {
    // Keeps `gain` in a local variable, because `onClose` clears the field while the steps below
    // may still be waiting.
    const { bg, gain, label, page, pig } = this;
    if (!bg || !label || !pig) return;
    const animationNumber = this.begin();
    const figure = pig.getComponent(Skeleton);
    // Starts with the old idle animation and the old number. The new ones follow after the count.
    figure?.setAnimation(page.lastPiggyAnim, true);
    this.setText('value_label', page.savingValue);
    playSound(AudioPath.PACK_STAGE_CLAIM);
    playSound(AudioPath.PACK_STAGE_MOVE);
    pig.scale = 0;
    label.scale = 0.3;
    opacityOf(label).opacity = 0;
    // Starts one full width to the left: with a `visibleX` of 120 and a width of 240, at -120.
    bg.x = this.visibleX - bg.width;
    this.nextFrameCall(
      () =>
        gain &&
        !gain.isLost &&
        animateGems(gain.from, pig.parent?.toWorld({ x: pig.x + 15, y: pig.y + 50 }) ?? gain.from),
    );
    await tween(bg)
      .to(0.2, { x: this.visibleX })
      .to(0.13, { x: this.visibleX - 10 })
      .finished();
    await tween(pig).to(0.26, { scale: 1.07 }).to(0.13, { scale: 0.99 }).to(0.13, { scale: 1 }).delay(0.06).finished();
    if (animationNumber !== this.animationNumber) return;
    if (!gain?.isLost) void figure?.play(page.getPigHitSpine());
    tween(opacityOf(label)).to(0.2, { opacity: 255 }).start();
    await tween(label).to(0.2, { scale: 1.07 }).to(0.1, { scale: 1 }).finished();
    if (animationNumber !== this.animationNumber) return;
    await this.countUp();
    if (animationNumber !== this.animationNumber) return;
    // `getPigSpine` also remembers the new idle animation, which the next `slideIn` then starts
    // with.
    figure?.setAnimation(page.getPigSpine(), true);
    if (Entry.getController('BankController')?.getProgress() === 1) playSound(AudioPath.PACK_PIGGY_SPIN_CRASH);
    gain?.shown();
    // The wait is a tween of `bg`, so `begin` can end it. Its result is then not 'finished', and
    // this older chain does not slide out a strip that a newer one controls.
    if ((await tween(bg).delay(VISIBLE_SECONDS).finished()) === 'finished') await this.slideOut();
  }

  async slideOut(): Promise<void> {
    const { bg, label, pig } = this;
    if (!bg || !label || !pig) return;
    const animationNumber = this.begin();
    tween(pig).to(0.13, { scale: 1.25 }).to(0.13, { scale: 0 }).start();
    tween(opacityOf(label)).delay(0.13).to(0.13, { opacity: 0 }).start();
    tween(label).to(0.13, { scale: 1.25 }).to(0.13, { scale: 0.3 }).start();
    await tween(bg)
      .delay(0.2)
      .to(0.2, { x: this.visibleX - bg.width })
      .finished();
    // Hides the view only if no newer animation has begun and the strip has not been closed in the
    // meantime.
    if (animationNumber === this.animationNumber) this.page.hideView();
  }

  private get page(): BankFloatingWindowController {
    return this.viewController as BankFloatingWindowController;
  }

  private get bankValue(): number {
    return Entry.getController('BankController')?.bankValue ?? 0;
  }

  private get bg(): Node | undefined {
    return this.getNodeWithName('bg');
  }

  private get label(): Node | undefined {
    return this.getNodeWithName('saved');
  }

  private get pig(): Node | undefined {
    return this.getNodeWithName('pig');
  }

  /** Stops the running animations, and returns the number of the new one. */
  private begin(): number {
    for (const node of [this.bg, this.label, this.pig]) {
      if (node) engine.tweens.stopAllByTarget(node);
    }
    if (this.label) engine.tweens.stopAllByTarget(opacityOf(this.label));
    // Increments before returning, so the caller's number equals the field until the next `begin`
    // or `onClose`.
    return ++this.animationNumber;
  }

  private async countUp(): Promise<void> {
    const label = this.getNodeWithName('value_label');
    // Adds the counting component on first use and reuses it later.
    const counter = label && (label.getComponent(LabelChangeAnimation) ?? label.addComponent(LabelChangeAnimation));
    await counter?.playAnimationWithInfo({ from: this.page.savingValue, to: this.bankValue, duration: 0.5 });
  }
}
