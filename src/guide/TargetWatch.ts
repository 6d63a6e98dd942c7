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
/** Design units that a breathing button may grow. */
const STILL = 4;
/** Looks for a target that is on its way, or has gone. */
const PATIENCE = 20;
/** The same for a hint that shows: it goes with its target. */
const BLINK = 2;
const SCROLLS = 5;

/** Windows, and what wants the player's whole attention without being one: the menu of the room. */
const wantAttention = (): number =>
  (Entry.getManager(ViewManager)?.showingMaskCount ?? 0) + (isPlayerBusy.ask() ? 1 : 0);

/** Keeps the overlay on the targets of the row that shows. The guide manager owns it. */
export class TargetWatch {
  private timer = 0;
  /** What was open when the row began, or later when some of it had closed. */
  private open = 0;

  /** A row begins: what opens from now on opens over it, also while it is still on its way. */
  begin(): void {
    this.stop();
    this.open = wantAttention();
  }

  /** Waits until all targets are there and at rest. False when one does not come. */
  async waitForTargets(data: GuideData): Promise<boolean> {
    for (let look = 0; look < PATIENCE; look++) {
      if (this.isPassedOver(data)) return false;
      // What comes late may lie beyond an edge.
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

  /** The player is somewhere else by now, and a hint may be passed over. */
  private isPassedOver({ configModel }: GuideData): boolean {
    const now = wantAttention();
    // One that was still closing must not hide that another opens.
    this.open = Math.min(this.open, now);
    return !configModel?.force && now > this.open;
  }
}

/** Measures anew; what was never measured counts as moved. */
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
