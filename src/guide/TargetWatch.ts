import { isPlayerBusy } from '#board/boardMoments';
import { Circle } from '#engine/math';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/GameUtils';
import { Logger } from '#framework/Logger';
import { TimerManager } from '#framework/TimerManager';
import { ViewManager } from '#framework/views/ViewManager';
import type { GuideData } from './GuideData';
import type { Shape } from './TutorialParams';

const PAUSE = 0.1;
/** Design units by which a target can change without being measured again. Buttons that pulse stay below this. */
const STILL = 4;
/** Number of checks after which a missing target counts as lost. */
const PATIENCE = 20;
/** The same for a hint, which must disappear together with its target. */
const BLINK = 2;
const SCROLLS = 5;

/** Number of open windows, plus 1 if something else needs the player's attention, such as the menu of the room. */
const wantAttention = (): number =>
  (Entry.getManager(ViewManager)?.showingMaskCount ?? 0) + (isPlayerBusy.ask() ? 1 : 0);

/**
 * Watches the targets of the current tutorial step. The overlay follows them when they move, and the step ends when
 * they disappear.
 */
export class TargetWatch {
  private timer = 0;
  /** Result of `countOpenWindows()` when the step began. It decreases when windows close. */
  private open = 0;

  /** Called when a step begins. Windows that open from now on are above it. */
  begin(): void {
    this.stop();
    this.open = wantAttention();
  }

  /** Waits until all targets are visible and no longer move. Resolves to false if one does not appear. */
  async waitForTargets(data: GuideData): Promise<boolean> {
    for (let look = 0; look < PATIENCE; look++) {
      if (this.isPassedOver(data)) return false;
      // A target that appears late can be outside the visible part of its list.
      if (look % SCROLLS === 0) await data.bringIntoView();
      if (!data.lacksTarget && !hasMoved(data)) return true;
      await delayPromise(PAUSE);
    }
    return !data.lacksTarget;
  }

  start(data: GuideData, moved: () => void, lost: () => void): void {
    this.stop();
    const isHint = !data.configModel?.force;
    let missing = 0;
    const look = (): void => {
      if (data.actions.some(({ isExecuting }) => isExecuting)) return;
      if (this.isPassedOver(data)) {
        lost();
        return;
      }
      missing = data.lacksTarget ? missing + 1 : 0;
      if (missing > (isHint ? BLINK : PATIENCE)) lost();
      else if (missing === 0 && hasMoved(data)) moved();
    };
    const guarded = (): void => {
      try {
        look();
      } catch (error) {
        Logger.error(`What guide ${data.configId} points at cannot be found any more.`, error);
        lost();
      }
    };
    this.timer = Entry.getManager(TimerManager)?.loopCall(PAUSE, PAUSE, guarded) ?? 0;
  }

  stop(): void {
    if (this.timer) Entry.getManager(TimerManager)?.cancel(this.timer);
    this.timer = 0;
  }

  /** True if a window has opened above a hint, which then ends. Steps with `force` stay. */
  private isPassedOver({ configModel }: GuideData): boolean {
    const now = wantAttention();
    // A window that was still closing must not hide that another one opens.
    this.open = Math.min(this.open, now);
    return !configModel?.force && now > this.open;
  }
}

/** Measures the targets again and returns true if they have moved. Also true at the first measurement. */
function hasMoved(data: GuideData): boolean {
  const before = data.measured?.holes;
  data.clearTutorialParams();
  const { holes } = data.toTutorialParams();
  return before?.length !== holes.length || holes.some((hole, index) => !isSame(hole, before[index]));
}

const numbersOf = (shape: Shape): readonly number[] =>
  shape instanceof Circle ? [shape.x, shape.y, shape.radius] : [shape.x, shape.y, shape.width, shape.height];

function isSame(shape: Shape, other: Shape | undefined): boolean {
  if (!other) return false;
  const others = numbersOf(other);
  return numbersOf(shape).every((value, index) => Math.abs(value - (others[index] ?? Number.NaN)) < STILL);
}
