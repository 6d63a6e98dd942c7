/*
 * Moves, scales and fades views when they open and close. The base class runs the sequence: init()
 * once for a node, then show() and hide(), which stop the running tweens of the node before they
 * start a new one. Subclasses supply only the tweens, the delay and the starting pose through
 * hooks. The callback `done` also runs when there is nothing to animate or the node is no longer
 * valid. Opacity is tweened on its own target, so subclasses that fade must stop those tweens
 * themselves.
 */
import { type Opacity, opacityOf } from '#engine/components/Opacity';
import { Widget } from '#engine/components/Widget';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { type Tween, tween } from '#engine/Tween';
import { registerClass } from '../classes/registry';
import { AudioPath } from '../generated/AudioPath';
import { playSound } from '../sound/playSound';

type Done = () => void;

/** Base class for the opening and closing animations of a view. This class itself has no animation. */
@registerClass('ViewDefaultAnimator')
export class ViewDefaultAnimator {
  protected animated: Node | undefined;

  init(node: Node): void {
    this.animated = node;
    // Aligns before onInit(), because a subclass may remember the position there, as
    // `ViewLeftSlideAnimator` does with `originX`.
    this.align();
    this.onInit(node);
  }

  show(done?: Done): void {
    const node = this.animated;
    if (!node?.isValid) {
      done?.();
      return;
    }
    // Also stops a closing tween that is still running. Otherwise both would change the same
    // properties.
    engine.tweens.stopAllByTarget(node);
    const opening = this.createShowTween(node);
    if (!opening) {
      // Without an opening tween, the pose is still reset and the view counts as shown at once.
      this.resetBeforeTween(node);
      done?.();
      return;
    }
    const start = () => {
      node.active = true;
      this.resetBeforeTween(node);
      play(opening, () => {
        // Aligns again, because the tween may have moved the node away from where its `Widget`
        // puts it.
        this.align();
        this.onShowComplete(done);
      });
    };
    const delay = this.showDelay();
    if (delay <= 0) {
      start();
      return;
    }
    // Hides the node during the delay, so that it is not visible in its old pose before
    // resetBeforeTween() runs. The delay is a tween of the same node, so hide() or another show()
    // stops it too.
    node.active = false;
    tween(node).delay(delay).call(start).start();
  }

  hide(done?: Done): void {
    const node = this.animated;
    if (!node?.isValid) {
      done?.();
      return;
    }
    engine.tweens.stopAllByTarget(node);
    const closing = this.createHideTween(node);
    if (closing) play(closing, () => this.onHideComplete(done));
    else done?.();
  }

  onShowComplete(done?: Done): void {
    done?.();
  }

  onHideComplete(done?: Done): void {
    done?.();
  }

  protected createShowTween(_node: Node): Tween<Node> | undefined {
    return undefined;
  }

  protected createHideTween(_node: Node): Tween<Node> | undefined {
    return undefined;
  }

  /**
   * Seconds before the opening starts. With 0, show() starts it in the same call and leaves out
   * the hidden phase.
   */
  protected showDelay(): number {
    return 0;
  }

  protected onInit(_node: Node): void {}

  /**
   * Puts the node into the pose from which the opening starts. Must undo what the closing has left
   * behind, because the same node can be shown again.
   */
  protected resetBeforeTween(_node: Node): void {}

  private align(): void {
    this.animated?.getComponent(Widget)?.updateAlignment();
  }
}

/** Plays an animation. Calls `ended` at its end, and also if it is stopped or its node is destroyed. */
function play(movement: Tween<Node>, ended: () => void): void {
  // A tween that runs to its end calls `ended` through call(), and the promise then gives
  // 'finished', so `ended` does not run twice. After a stop, only the promise calls it, and
  // therefore after the code that stopped the tween.
  void movement
    .call(ended)
    .finished()
    .then((end) => end !== 'finished' && ended());
}

const screenWidth = (): number => engine.screen.windowSize.width;
const screenHeight = (): number => engine.screen.windowSize.height;

@registerClass('ViewLeftSlideAnimator')
export class ViewLeftSlideAnimator extends ViewDefaultAnimator {
  /**
   * Resting x after the first alignment. The view comes in from the left and leaves to the right:
   * with a width of 750 and an origin of 0, x goes from -750 to 0 and later to 750.
   */
  private originX = 0;

  protected override onInit(node: Node): void {
    this.originX = node.x;
  }

  protected override showDelay(): number {
    return 0.02;
  }

  protected override resetBeforeTween(node: Node): void {
    node.x = this.originX - screenWidth();
  }

  protected override createShowTween(node: Node): Tween<Node> {
    return tween(node).to(0.2, { x: this.originX }, { easing: 'circOut' });
  }

  protected override createHideTween(node: Node): Tween<Node> {
    return tween(node).to(0.2, { x: this.originX + screenWidth() }, { easing: 'circIn' });
  }
}

@registerClass('ViewScaleAnimator')
export class ViewScaleAnimator extends ViewDefaultAnimator {
  protected opacity: Opacity | undefined;

  protected override onInit(node: Node): void {
    this.opacity = opacityOf(node);
    // Fades the whole window as one picture. Otherwise the panel would be visible behind its half-transparent buttons.
    this.opacity.together = true;
  }

  protected override showDelay(): number {
    return 0.05;
  }

  protected override resetBeforeTween(node: Node): void {
    if (this.opacity) {
      // The tweens of the opacity have another target than the node, so show() has not stopped
      // them. A leftover fade would make the reopened view transparent.
      engine.tweens.stopAllByTarget(this.opacity);
      this.opacity.opacity = 255;
    }
    node.scale = 1;
  }

  /**
   * Resets the scale. A `SafeArea` in the view measures the screen as soon as the view is shown again, and could get a
   * wrong size with another scale.
   */
  override onHideComplete(done?: Done): void {
    // The closing ends at 0.75. The check is needed because this also runs when the node was
    // destroyed during the animation.
    if (this.animated?.isValid) this.animated.scale = 1;
    super.onHideComplete(done);
  }

  protected override createShowTween(node: Node): Tween<Node> {
    return tween(node)
      .to(0.2, { scaleX: 1.1, scaleY: 1.1 }, { easing: 'sineOut' })
      .to(0.15, { scaleX: 1, scaleY: 1 }, { easing: 'sineIn' });
  }

  protected override createHideTween(node: Node): Tween<Node> {
    // The fade runs beside the scaling and ends with it: 0.2 + 0.15 s is as long as 0.15 + 0.2 s.
    // Only the scaling tween is returned, so only its end completes the closing.
    if (this.opacity) tween(this.opacity).delay(0.2).to(0.15, { opacity: 0 }).start();
    return tween(node)
      .to(0.15, { scaleX: 1.1, scaleY: 1.1 }, { easing: 'sineOut' })
      .to(0.2, { scaleX: 0.75, scaleY: 0.75 }, { easing: 'sineIn' });
  }
}

@registerClass('ViewMinScaleAnimator')
export class ViewMinScaleAnimator extends ViewScaleAnimator {
  protected override resetBeforeTween(node: Node): void {
    // Must come first, because it sets the scale to 1.
    super.resetBeforeTween(node);
    node.scale = 0;
  }

  protected override createShowTween(node: Node): Tween<Node> {
    return tween(node)
      .to(0.16, { scaleX: 1.025, scaleY: 1.025 }, { easing: 'sineOut' })
      .to(0.15, { scaleX: 1, scaleY: 1 }, { easing: 'sineIn' });
  }
}

/** Plays a sound and enlarges the window when it opens, and shrinks the window when it closes. */
@registerClass('ViewPopAnimator')
export class ViewPopAnimator extends ViewScaleAnimator {
  override hide(done?: () => void): void {
    // The fade from resetBeforeTween() may still run if the view closes within 0.1 s of opening.
    // It would work against the fade of the closing.
    if (this.opacity) engine.tweens.stopAllByTarget(this.opacity);
    super.hide(done);
  }

  protected override showDelay(): number {
    return 0;
  }

  protected override resetBeforeTween(node: Node): void {
    // Stops old fades and sets the opacity to 255. Called after the new fade has started, it would
    // stop that one.
    super.resetBeforeTween(node);
    node.scale = 0.7;
    if (this.opacity) {
      this.opacity.opacity = 0;
      tween(this.opacity).to(0.1, { opacity: 255 }).start();
    }
    playSound(AudioPath.POPUP_SHOW);
  }

  protected override createShowTween(node: Node): Tween<Node> {
    // The easing 'backOut' goes a little beyond 1 before it settles, so one step is enough for the
    // bounce.
    return tween(node).to(0.28, { scaleX: 1, scaleY: 1 }, { easing: 'backOut' });
  }

  protected override createHideTween(node: Node): Tween<Node> {
    if (this.opacity) tween(this.opacity).to(0.16, { opacity: 0 }, { easing: 'quadIn' }).start();
    return tween(node).to(0.16, { scaleX: 0.86, scaleY: 0.86 }, { easing: 'quadIn' });
  }
}

/**
 * Has no reset, so the opening starts wherever the node is. After a closing that is one screen
 * width to the right, and the view slides back in from there.
 */
@registerClass('ViewReleaseLeftSlideAnimator')
export class ViewReleaseLeftSlideAnimator extends ViewDefaultAnimator {
  protected override createShowTween(node: Node): Tween<Node> {
    return tween(node).to(0.2, { x: 0 }, { easing: 'circOut' });
  }

  protected override createHideTween(node: Node): Tween<Node> {
    return tween(node).to(0.2, { x: screenWidth() }, { easing: 'circIn' });
  }
}

/**
 * Works like the slide above, but along y: the closing leaves the node at minus one screen height,
 * and the next opening brings it back to 0.
 */
@registerClass('ViewDownUpSlideAnimator')
export class ViewDownUpSlideAnimator extends ViewDefaultAnimator {
  protected override createShowTween(node: Node): Tween<Node> {
    return tween(node).to(0.2, { y: 0 }, { easing: 'circOut' });
  }

  protected override createHideTween(node: Node): Tween<Node> {
    return tween(node).to(0.2, { y: -screenHeight() }, { easing: 'circIn' });
  }
}

@registerClass('ViewDelayDefaultAnimator')
export class ViewDelayDefaultAnimator extends ViewDefaultAnimator {
  protected override createShowTween(node: Node): Tween<Node> {
    // Changes nothing on the node, but the view counts as shown only after 0.05 s. There is no
    // closing tween, so hide() completes at once.
    return tween(node).delay(0.05);
  }
}
