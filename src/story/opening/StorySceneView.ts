import { Button } from '#engine/components/Button';
import type { Skeleton } from '#engine/components/Skeleton';
import { type Point, ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import type { PrefabNodes } from '#framework/generated/PrefabNodes';
import { trackEvent } from '#framework/trackEvent';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';

/** What a scene may ask of the screen that it plays on. */
export interface StoryStage extends BaseView {
  /** Resolves when the cover hides everything. */
  sceneWillChange(delay: number): Promise<void>;
  playFingerClickAtLocation(world: Point): void;
  hideFinger(): void;
}

/** The finger does not cover the words. */
const FINGER_OFFSET = { x: 0, y: -20 };

/** One scene of the opening story. It ends behind the cover, so that the next one can take its place. */
export abstract class StorySceneView<Template extends keyof PrefabNodes = never> extends ChildView<Template> {
  constructor(protected readonly stage: StoryStage) {
    super(stage);
  }

  abstract present(): Promise<void>;

  /** Shows the one thing to tap, with a finger on its label; resolves when it is tapped. */
  protected async waitForTap(button: Node, label?: string): Promise<void> {
    button.active = true;
    const finger = this.nextFrameCall(() => {
      const words = label && button.find(label);
      this.stage.playFingerClickAtLocation(words ? words.toWorld(FINGER_OFFSET) : button.toWorld(ZERO));
    });
    await this.waitForClick(button);
    button.active = false;
    this.timerManager?.cancel(finger);
    this.stage.hideFinger();
  }

  /** At once for something that cannot be tapped: the story goes on. */
  protected waitForClick(target: Node | undefined): Promise<void> {
    const button = target?.getComponent(Button);
    if (!button) return Promise.resolve();
    return new Promise((resolve) => this.addClickEventListener(button, resolve));
  }
}

/** Plays once, and goes on with what loops; resolves at the end of the first. */
export async function play(figure: Skeleton | undefined, once: string, then?: string): Promise<void> {
  const end = figure?.play(once);
  if (then) figure?.addAnimation(then, true);
  await end;
}

export async function popUp(bubble: Node | undefined): Promise<void> {
  if (!bubble) return;
  bubble.active = true;
  bubble.scale = 0;
  await tween(bubble).to(0.1, { scale: 1.3 }, { easing: 'sineIn' }).to(0.1, { scale: 1 }).finished();
}

/** How far new players come. */
export const reportPlot = (plotId: number, step?: string): void =>
  trackEvent('plot_new', { plot_id: plotId, ...(step && { step }) });
