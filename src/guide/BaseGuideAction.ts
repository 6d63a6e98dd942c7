import { Circle, type Point, Rect } from '#engine/math';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/GameUtils';
import { AudioPath } from '#framework/generated/AudioPath';
import { Logger } from '#framework/Logger';
import { playSound } from '#framework/playSound';
import { BaseGuide } from './BaseGuide';
import type { GuideData } from './GuideData';

const overlay = () => Entry.getController('TutorialViewController');

/** Seconds of a step in which nothing can be touched. */
const PATIENCE = 4;

/** Seconds until a step that waits for something gives the player back his tabs, and the game its other windows. */
const LONGEST = 20;

const takesLonger = (done: Promise<unknown>, seconds: number): Promise<boolean> =>
  Promise.race([done.then(() => false), delayPromise(seconds).then(() => true)]);

/**
 * What the player has to do, and what it does. It hears every touch on the overlay while its row shows. Its class is
 * found by the name in the row, followed by "Action".
 */
export abstract class BaseGuideAction extends BaseGuide {
  /** So many targets must be there, or the player could never do it. */
  readonly targets: number = 0;
  /** A picture that takes the place of the speech. */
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

  /** The overlay goes first; otherwise both at once. */
  executeInSequence(): boolean {
    return true;
  }

  /** False keeps the guide from showing. */
  satisfy(): boolean {
    return true;
  }

  /** Brings the target into view. */
  beforeShowTutorialPromise(): Promise<unknown> | undefined {
    return undefined;
  }

  onTutorialTouch(_point: Point): void {}
  onTutorialDragStart(_start: Point): void {}
  onTutorialDragMove(_start: Point, _current: Point, _delta: Point): void {}
  onTutorialDragEnd(_start: Point, _end: Point): void {}
  onTutorialRunActions(_auto: boolean): void {}

  /** Does it, and goes on to the next row. A step that fails ends its guide: nobody may be locked under the overlay. */
  async execute(): Promise<void> {
    if (this.executing) return;
    this.executing = true;
    this.answerTouch();
    try {
      const cleared = overlay()?.clearView();
      if (this.executeInSequence()) await cleared;
      await this.end(Promise.all([cleared, this.onExecute()]));
      await this.guideManager.goOn(this.guideData, this.config?.next ?? '');
    } catch (error) {
      Logger.error(`The step ${this.config?.action} of guide ${this.configId} failed.`, error);
      this.guideManager.finishGuideById(this.configId);
    } finally {
      this.executing = false;
    }
  }

  /** A step that takes long may wait for the player, who must not stay locked under the empty overlay. */
  private async end(done: Promise<unknown>): Promise<void> {
    if (await takesLonger(done, PATIENCE)) {
      overlay()?.letThrough();
      if (await takesLonger(done, LONGEST)) {
        Logger.warn(`Guide ${this.configId} ends: its step ${this.config?.action} does not.`);
        this.guideManager.finishGuideById(this.configId);
      }
    }
    await done;
  }

  /** The overlay has taken the place of the button; what happens at once has a sound of its own. */
  protected answerTouch(): void {
    if (this.executeInSequence()) playSound(AudioPath.SFX_BUTTONPRESS);
  }

  /** Among rectangles, or circles where there are too few of them; `margin` leaves out the rim of a rectangle. */
  isLocationInsideRectAtIndex(point: Point, index: number, margin = 0): boolean {
    const targets = this.guideData?.toTutorialParams().targets ?? [];
    const rect = targets.filter((target) => target instanceof Rect)[index];
    if (!rect) return targets.filter((target) => target instanceof Circle)[index]?.contains(point) ?? false;
    const { x, y, width, height } = rect;
    return new Rect(x + margin, y + margin, width - 2 * margin, height - 2 * margin).contains(point);
  }
}
