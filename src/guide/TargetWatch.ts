import { isPlayerBusy } from '#board/boardMoments';
import { Circle } from '#engine/math';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { TimerManager } from '#framework/time/TimerManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { ViewManager } from '#framework/views/ViewManager';
import type { GuideData } from './GuideData';
import type { Shape } from './TutorialParams';

const CHECK_INTERVAL_SECONDS = 0.1;
/** Targets whose position or size changes by less than this (in design units) count as unchanged. */
const MAX_CHANGE = 4;
/** Number of checks for which a target may be missing before the tutorial ends. Visible hints end earlier. */
const MAX_MISSING_CHECKS = 20;
/** Number of checks in a row for which the target of a visible hint may be missing before the hint ends. */
const MAX_MISSING_HINT_CHECKS = 2;
const CHECKS_PER_SCROLL = 5;

/**
 * Returns the number of open windows with a mask (the dark layer behind a window), plus 1 if the player is busy with
 * something else, such as the open menu.
 */
const countOpenWindows = (): number =>
  (Entry.getManager(ViewManager)?.showingMaskCount ?? 0) + (isPlayerBusy.ask() ? 1 : 0);

/**
 * Watches the targets of the current tutorial step. The overlay follows them when they move, and the tutorial ends when
 * they disappear.
 */
export class TargetWatch {
  private timer = 0;
  /** Result of `countOpenWindows()` when the step began. It decreases when windows close. */
  private openWindows = 0;

  /** Called when a step begins, to count the windows that are already open. */
  begin(): void {
    this.stop();
    this.openWindows = countOpenWindows();
  }

  /**
   * Waits until the targets are visible and no longer move, or for a maximum time. Resolves to false if the step can't
   * be shown.
   */
  async waitForTargets(data: GuideData): Promise<boolean> {
    for (let checkNumber = 0; checkNumber < MAX_MISSING_CHECKS; checkNumber++) {
      if (this.isHintCovered(data)) return false;
      // Scrolls again from time to time, because a target that appears late can be outside the visible part of its
      // list.
      if (checkNumber % CHECKS_PER_SCROLL === 0) await data.bringIntoView();
      if (!data.lacksTarget && !hasMoved(data)) return true;
      await delayPromise(CHECK_INTERVAL_SECONDS);
    }
    return !data.lacksTarget;
  }

  start(data: GuideData, onMoved: () => void, onLost: () => void): void {
    this.stop();
    const isHint = !data.configModel?.force;
    let missingChecks = 0;
    const checkTargets = (): void => {
      if (data.actions.some(({ isExecuting }) => isExecuting)) return;
      if (this.isHintCovered(data)) {
        onLost();
        return;
      }
      missingChecks = data.lacksTarget ? missingChecks + 1 : 0;
      if (missingChecks > (isHint ? MAX_MISSING_HINT_CHECKS : MAX_MISSING_CHECKS)) onLost();
      else if (missingChecks === 0 && hasMoved(data)) onMoved();
    };
    const checkSafely = (): void => {
      try {
        checkTargets();
      } catch (error) {
        Logger.error(`The targets of tutorial step ${data.configId} could not be measured.`, error);
        onLost();
      }
    };
    this.timer =
      Entry.getManager(TimerManager)?.loopCall(CHECK_INTERVAL_SECONDS, CHECK_INTERVAL_SECONDS, checkSafely) ?? 0;
  }

  stop(): void {
    if (this.timer) Entry.getManager(TimerManager)?.cancel(this.timer);
    this.timer = 0;
  }

  /** True if something has opened above a hint, such as a window. Always false for steps with `force`. */
  private isHintCovered({ configModel }: GuideData): boolean {
    const now = countOpenWindows();
    // Windows that have closed no longer count, so that the next window that opens is noticed.
    this.openWindows = Math.min(this.openWindows, now);
    return !configModel?.force && now > this.openWindows;
  }
}

/** Measures the targets again and returns true if they have moved. Also true at the first measurement. */
function hasMoved(data: GuideData): boolean {
  const oldHoles = data.lastParams?.holes;
  data.clearTutorialParams();
  const { holes } = data.toTutorialParams();
  return oldHoles?.length !== holes.length || holes.some((hole, index) => !isSame(hole, oldHoles[index]));
}

const numbersOf = (shape: Shape): readonly number[] =>
  shape instanceof Circle ? [shape.x, shape.y, shape.radius] : [shape.x, shape.y, shape.width, shape.height];

function isSame(shape: Shape, other: Shape | undefined): boolean {
  if (!other) return false;
  const others = numbersOf(other);
  return numbersOf(shape).every((value, index) => Math.abs(value - (others[index] ?? Number.NaN)) < MAX_CHANGE);
}
