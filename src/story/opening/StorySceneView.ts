import { Button } from '#engine/components/Button';
import type { Skeleton } from '#engine/components/Skeleton';
import { type Point, ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { trackEvent } from '#framework/hooks/trackEvent';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';

/** Functions of the story's view that a scene can use. */
export interface StoryStage extends BaseView {
  /** Covers the scene. `delay` is the number of seconds before this starts. */
  sceneWillChange(delay: number): Promise<void>;
  playFingerClickAtLocation(world: Point): void;
  hideFinger(): void;
}

/** Position of the finger relative to a button's text. */
const FINGER_OFFSET = { x: 0, y: -20 };

/**
 * A scene of the opening story. It ends with a covered screen, so that the player does not see the change to the next
 * scene.
 */
export abstract class StorySceneView<Template extends keyof PrefabNodes = never> extends ChildView<Template> {
  constructor(protected readonly stage: StoryStage) {
    super(stage);
  }

  abstract present(): Promise<void>;

  /** Shows a button, and a finger that points at it. Resolves when the player taps the button. */
  protected async waitForTap(button: Node, label?: string): Promise<void> {
    button.active = true;
    const fingerTimer = this.nextFrameCall(() => {
      const words = label && button.find(label);
      this.stage.playFingerClickAtLocation(words ? words.toWorld(FINGER_OFFSET) : button.toWorld(ZERO));
    });
    await this.waitForClick(button);
    button.active = false;
    this.timerManager?.cancel(fingerTimer);
    this.stage.hideFinger();
  }

  /**
   * Resolves when the player taps the node. Resolves immediately if the node has no button, so that the story
   * continues.
   */
  protected waitForClick(target: Node | undefined): Promise<void> {
    const button = target?.getComponent(Button);
    if (!button) return Promise.resolve();
    return new Promise((resolve) => this.addClickEventListener(button, resolve));
  }
}

/**
 * Plays the animation `firstAnimation`, then repeats the animation `loopedAnimation`, if there is one. Resolves at the
 * end of `firstAnimation`.
 */
export async function play(
  figure: Skeleton | undefined,
  firstAnimation: string,
  loopedAnimation?: string,
): Promise<void> {
  const end = figure?.play(firstAnimation);
  if (loopedAnimation) figure?.addAnimation(loopedAnimation, true);
  await end;
}

export async function popUp(bubble: Node | undefined): Promise<void> {
  if (!bubble) return;
  bubble.active = true;
  bubble.scale = 0;
  await tween(bubble).to(0.1, { scale: 1.3 }, { easing: 'sineIn' }).to(0.1, { scale: 1 }).finished();
}

/** Reports to analytics how far new players get in the story. */
export const reportPlot = (plotId: number, step?: string): void =>
  trackEvent('plot_new', { plot_id: plotId, ...(step && { step }) });
