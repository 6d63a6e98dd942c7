import { Circle, type Point, Rect } from '#engine/math';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/host/Logger';
import { playSound } from '#framework/sound/playSound';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseGuide } from './BaseGuide';
import type { GuideData } from './GuideData';

const overlay = () => Entry.getController('TutorialViewController');

/** Seconds after which the player can touch the game again, although the step's action has not ended. */
const TOUCH_TIMEOUT_SECONDS = 4;

/** Further seconds after which the tutorial ends if the action still has not ended. */
const ACTION_TIMEOUT_SECONDS = 20;

const takesLonger = (done: Promise<unknown>, seconds: number): Promise<boolean> =>
  Promise.race([done.then(() => false), delayPromise(seconds).then(() => true)]);

/**
 * What the player has to do in a tutorial step, and what happens then. For the action "GoNext" in the table "guides",
 * the class `GoNextAction` is used.
 */
export abstract class BaseGuideAction extends BaseGuide {
  /** Number of visible targets that the player needs for this action. */
  readonly targetCount: number = 0;
  /** Picture that is shown instead of the text. Empty if there is none. */
  imageName = '';
  protected guideData: GuideData | undefined;
  private executing = false;

  get isExecuting(): boolean {
    return this.executing;
  }

  abstract onExecute(): Promise<unknown>;

  onPrepare(..._args: readonly string[]): void {}

  prepare(guideData: GuideData, ...args: readonly string[]): void {
    this.guideData = guideData;
    this.onPrepare(...args);
  }

  /** True if the action starts after the overlay has faded out. False if both happen at once. */
  executeInSequence(): boolean {
    return true;
  }

  /** False if the step is not possible now. Then the tutorial ends. */
  satisfy(): boolean {
    return true;
  }

  /** Called before the step is shown, for example to scroll to its target. */
  beforeShowTutorialPromise(): Promise<unknown> | undefined {
    return undefined;
  }

  onTutorialTouch(_point: Point): void {}
  onTutorialDragStart(_start: Point): void {}
  onTutorialDragMove(_start: Point, _current: Point, _delta: Point): void {}
  onTutorialDragEnd(_start: Point, _end: Point): void {}
  onTutorialRunActions(_auto: boolean): void {}

  /**
   * Runs the action, then the next step. If the action fails, the tutorial ends, so that its overlay can't lock the
   * player out.
   */
  async execute(): Promise<void> {
    if (this.executing) return;
    this.executing = true;
    this.playTouchSound();
    try {
      const cleared = overlay()?.clearView();
      if (this.executeInSequence()) await cleared;
      await this.waitForAction(Promise.all([cleared, this.onExecute()]));
      await this.guideManager.showNextStep(this.guideData, this.config?.next ?? '');
    } catch (error) {
      Logger.error(`The action ${this.config?.action} of tutorial step ${this.configId} has failed.`, error);
      this.guideManager.finishGuideById(this.configId);
    } finally {
      this.executing = false;
    }
  }

  /**
   * Waits for the action. If it takes long, it may need something from the player, so the overlay lets touches through.
   * After a further timeout, the tutorial ends.
   */
  private async waitForAction(done: Promise<unknown>): Promise<void> {
    if (await takesLonger(done, TOUCH_TIMEOUT_SECONDS)) {
      overlay()?.letTouchesThrough();
      if (await takesLonger(done, ACTION_TIMEOUT_SECONDS)) {
        Logger.warn(
          `Tutorial step ${this.configId} is closed, because its action ${this.config?.action} does not end.`,
        );
        this.guideManager.finishGuideById(this.configId);
      }
    }
    await done;
  }

  /**
   * Plays the sound of a button, because the overlay gets the touch instead of the button. Does nothing if
   * `executeInSequence()` is false.
   */
  protected playTouchSound(): void {
    if (this.executeInSequence()) playSound(AudioPath.SFX_BUTTONPRESS);
  }

  /**
   * True if `point` is inside the rectangular target number `index`, made smaller by `margin` on each side. If there is
   * no such rectangle, checks the round target number `index`.
   */
  isLocationInsideRectAtIndex(point: Point, index: number, margin = 0): boolean {
    const targets = this.guideData?.toTutorialParams().targets ?? [];
    const rect = targets.filter((target) => target instanceof Rect)[index];
    if (!rect) return targets.filter((target) => target instanceof Circle)[index]?.contains(point) ?? false;
    const { x, y, width, height } = rect;
    return new Rect(x + margin, y + margin, width - 2 * margin, height - 2 * margin).contains(point);
  }
}
