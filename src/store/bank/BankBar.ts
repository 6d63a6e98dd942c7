/*
 * Sets the progress bar and its marks to a starting pose and then animates them, looking up the
 * nodes by name in the view. `prepare` ends whatever still runs and hides the parts, and `play`
 * continues from that pose, so `prepare` has to come first and with the same progress. `stop` ends
 * the tweens of both the nodes and their opacities, including the endless ones that `play` starts.
 */
import { opacityOf } from '#engine/components/Opacity';
import { ProgressBar } from '#engine/components/ProgressBar';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { JumpAnimation } from '#framework/widgets/JumpAnimation';
import type { BankView } from './BankView';

/** Seconds per frame of the animation, which was designed with 30 frames per second. */
const FRAME_SECONDS = 1 / 30;
/** The node "value_tag" is this far to the left of the end of the bar's filled part. */
const TAG_DISTANCE = 75;
const BOB_DISTANCE = 15;
const SOFT_EASING = { easing: 'sineOut' } as const;
const PARTS = ['bar', 'value_tag', 'buy_mark', 'buy_mark_value', 'full_mark', 'full_mark_value'] as const;

/** The progress bar in the window of the piggy bank, with its opening animation. */
export class BankBar {
  /**
   * Resting height of the tag, read once before any bobbing, so that `prepare` can undo a bob that
   * was stopped halfway.
   */
  private readonly tagHeight: number;

  constructor(private readonly view: BankView) {
    this.tagHeight = view.getNodeWithName('value_tag')?.y ?? 0;
  }

  /** Hides all parts of the bar before their animation starts. */
  prepare(progress: number): void {
    this.stop();
    const { bar } = this;
    const tag = this.view.getNodeWithName('value_tag');
    for (const name of PARTS) {
      const node = this.view.getNodeWithName(name);
      if (node) opacityOf(node).opacity = 0;
    }
    if (!bar) return;
    bar.node.scaleX = 0;
    bar.progress = 0;
    const { x, width, anchorX } = bar.node;
    // For a width of 400, an `anchorX` of 0.5 and a progress of 0.75, the fill ends at x + 100, so
    // the tag goes to x + 25.
    if (tag) tag.position = { x: x + width * (progress - anchorX) - TAG_DISTANCE, y: this.tagHeight };
  }

  async play(progress: number): Promise<void> {
    const { bar } = this;
    if (!bar) return;
    tween(bar.node)
      .to(10 * FRAME_SECONDS, { scaleX: 1 })
      .start();
    this.fadeIn('bar', 4);
    this.popUp('buy_mark', 7);
    this.popUp('full_mark', 10);
    const filling = tween(bar).delay(10 * FRAME_SECONDS);
    // The duration equals the progress, so a fill to 0.4 takes 0.4 seconds and the speed is the
    // same for each amount. After an interruption the endless effects below must not start.
    if ((await filling.to(progress, { progress }).finished()) !== 'finished') return;
    if (progress >= 1) this.playFullEffects();
    this.fadeIn('value_tag', 6);
    const tag = this.view.getNodeWithName('value_tag');
    if (tag)
      tween(tag)
        .by(2, { y: BOB_DISTANCE }, SOFT_EASING)
        .by(2, { y: -BOB_DISTANCE }, SOFT_EASING)
        .repeatForever()
        .start();
  }

  stop(): void {
    const { bar } = this;
    if (bar) engine.tweens.stopAllByTarget(bar);
    // The glow is not in `PARTS`, because it is switched by its active flag and not faded in.
    for (const name of [...PARTS, 'glow'] as const) {
      const node = this.view.getNodeWithName(name);
      if (!node) continue;
      engine.tweens.stopAllByTarget(node);
      // The opacity is a tween target of its own, so stopping the node alone would leave its fade
      // running.
      engine.tweens.stopAllByTarget(opacityOf(node));
    }
    this.view.getComponentWithName('full_mark_sign', JumpAnimation)?.stop();
    this.view.setNodeActive('glow', false);
  }

  private get bar(): ProgressBar | undefined {
    return this.view.getComponentWithName('bar', ProgressBar);
  }

  private fadeIn(name: (typeof PARTS)[number], frames: number, delay = 0): void {
    const node = this.view.getNodeWithName(name);
    if (!node) return;
    tween(opacityOf(node))
      .delay(delay * FRAME_SECONDS)
      .to(frames * FRAME_SECONDS, { opacity: 255 })
      .start();
  }

  private popUp(name: 'buy_mark' | 'full_mark', delay: number): void {
    const node = this.view.getNodeWithName(name);
    if (!node) return;
    node.scale = 0.5;
    tween(node)
      .delay(delay * FRAME_SECONDS)
      .to(6 * FRAME_SECONDS, { scale: 1.07 })
      .to(5 * FRAME_SECONDS, { scale: 1 })
      .start();
    this.fadeIn(name, 6, delay);
    // The number follows its mark by 3 frames: the buy mark starts at frame 7 and its number at
    // frame 10.
    this.fadeIn(`${name}_value`, 6, delay + 3);
  }

  /** Plays the effects of a full piggy bank. */
  private playFullEffects(): void {
    this.view.setNodeActive('glow', true);
    const glow = this.view.getNodeWithName('glow');
    if (glow) tween(glow).by(5, { angle: -180 }).repeatForever().start();
    this.view.getComponentWithName('full_mark_sign', JumpAnimation)?.play();
  }
}
