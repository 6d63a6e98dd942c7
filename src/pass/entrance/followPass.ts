import type { EventCell } from '#activity/kit/widgets/EventCell';
import { canOpenWindowNow, runAfterMove } from '#board/registry/automaticWindows';
import { BoardController } from '#board/registry/BoardController';
import type { Point } from '#engine/math';
import type { BoardType } from '#framework/constants/BoardType';
import { FrameworkEvent } from '#framework/constants/FrameworkDefine';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { ChildView } from '#framework/views/ChildView';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import type { Gain, PointsChange } from './Gain';
import { PassGauge } from './PassGauge';

const START_DELAY_SECONDS = 0.3;
const MOVE_SECONDS = 1.5;

/** Options for the animation of points to the cell, and for opening the page. */
export interface PassCellOptions {
  /** Sprite frame of the points, from the cell's prefab or the atlas "common". */
  readonly points?: string;
  /** Replaces the default animation. Resolves when the points have arrived. */
  readonly animateIcons?: ((gain: Gain, to: Point) => Promise<unknown>) | undefined;
  readonly isBusy?: (() => boolean) | undefined;
  /** Called when the points have arrived, before the bar is updated. */
  readonly onIconsArrived?: (gain: Gain) => void;
  /** Called instead of animating the bar and opening the page. */
  readonly showArrival?: () => void;
}

type Cell = EventCell & { readonly boardType?: BoardType };
type Rules = () => BasePassCardViewController | undefined;

/**
 * Connects an order bar cell with a pass. Call it in `onInit`.
 * By default, the cell animates earned points, and opens the page of the pass after a new level.
 */
export function followPass(cell: Cell, rules: Rules, options: PassCellOptions = {}): PassFollower {
  return new PassFollower(cell, rules, options);
}

/**
 * Listens to events for an order bar cell. This is a child view, so that its listeners end with the cell, but don't
 * replace the cell's own listeners.
 */
export class PassFollower extends ChildView {
  private readonly gauge: PassGauge;
  /** True if the page must open to show a new level. */
  private hasNewLevel = false;

  constructor(
    private readonly cell: Cell,
    private readonly rules: Rules,
    private readonly options: PassCellOptions,
  ) {
    super(cell);
    this.gauge = new PassGauge(cell);
    this.addEventListener(EventName.UP_PASSCARD_RES, (change) => this.onPointsChanged(change));
    for (const event of [EventName.GUIDE_END, FrameworkEvent.HideView]) {
      this.addEventListener(event, () => this.delayCall(0.1, () => this.showNewLevelAfterMove()));
    }
    // If the player has already opened the page, it need not open again for the new level.
    this.addEventListener(FrameworkEvent.OpenView, () => {
      if (this.rules()?.isViewVisible) this.hasNewLevel = false;
    });
  }

  refresh(): void {
    this.gauge.refresh(this.rules());
  }

  private onPointsChanged(change?: PointsChange): void {
    const { cell } = this;
    const rules = this.rules();
    const board = BoardController.curBoardType;
    // A pass can have cells on two boards. Only the one on the current board shows the animation.
    const isElsewhere = board !== undefined && cell.boardType !== undefined && board !== cell.boardType;
    const isOurs = change?.passCardId !== undefined && change.passCardId === rules?.pointsId;
    if (!isOurs || isElsewhere || change.isNotShowAnimation || !rules?.isPlayable) {
      this.refresh();
      return;
    }
    this.animatePoints(change).catch((error: unknown) => Logger.error("Can't show new points of a pass.", error));
  }

  private async animatePoints(gain: Gain): Promise<void> {
    const { cell, gauge } = this;
    await Promise.all([delayPromise(START_DELAY_SECONDS), cell.scrollIntoView()]);
    if (!cell.isValid()) return;
    await this.moveIcons(gain).catch((error: unknown) => Logger.warn("Can't animate new points of a pass.", error));
    if (!cell.isValid()) return;
    this.options.onIconsArrived?.(gain);
    if (this.options.showArrival) {
      this.rules()?.passCardUpLevel();
      this.rules()?.refreshRedDot();
      this.options.showArrival();
      return;
    }
    await gauge.countUp(this.rules());
    if (cell.isValid()) this.checkPassCardlevelUp();
  }

  private async moveIcons(gain: Gain): Promise<void> {
    const { cell, options } = this;
    const to = this.gauge.barEnd;
    if (options.animateIcons) {
      await options.animateIcons(gain, to);
      return;
    }
    const name = gain.frame ?? options.points ?? '';
    const frame = cell.getSpriteFrameWithName(name) ?? (await RewardManager.frame(name));
    if (!cell.isValid()) return;
    Entry.getController('StatusBarViewController')?.playCustomizeResourceAmination(
      { ...gain, targetWorldPoint: to },
      frame,
    );
    await delayPromise(MOVE_SECONDS);
  }

  private checkPassCardlevelUp(): void {
    if (this.rules()?.passCardUpLevel()) this.hasNewLevel = true;
    // If the page opens for a new level, the cell is updated when the page closes.
    if (!this.hasNewLevel || this.options.isBusy?.()) this.refresh();
    this.showNewLevelAfterMove();
  }

  private showNewLevelAfterMove(): void {
    if (this.hasNewLevel) runAfterMove(() => this.cell.isValid() && this.showNewLevel());
  }

  private showNewLevel(): void {
    if (!this.hasNewLevel || this.options.isBusy?.() || !canOpenWindowNow(this.cell.boardType)) return;
    if (Entry.getController('TutorialViewController')?.isViewVisible) return;
    // The player may have left the cup, or the event may have ended.
    if (!this.rules()?.isPlayable) return;
    this.hasNewLevel = false;
    this.rules()?.showView(true);
  }
}
