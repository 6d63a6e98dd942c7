import type { EventCell } from '#activity/kit/EventCell';
import { canOpenWindowNow, runAfterMove } from '#board/registry/automaticWindows';
import { BoardController } from '#board/registry/BoardController';
import type { Point } from '#engine/math';
import type { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { FrameworkEvent } from '#framework/FrameworkDefine';
import { EventName } from '#framework/GameEnum';
import { delayPromise } from '#framework/GameUtils';
import { Logger } from '#framework/Logger';
import { ChildView } from '#framework/views/ChildView';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import type { Gain, PassNews } from './Gain';
import { PassGauge } from './PassGauge';

/** Seconds until points set out, and until they arrive. */
const START = 0.3;
const FLIGHT = 1.5;

/** How points come to the cell, and when a new level has to wait. */
export interface PassWays {
  /** What flies in: a frame of the cell's template, or of the common atlas. */
  readonly points?: string;
  /** Something else flies, in its own way; over when it has arrived. */
  readonly fly?: ((gain: Gain, to: Point) => Promise<unknown>) | undefined;
  readonly isBusy?: (() => boolean) | undefined;
  /** The points are here, and are counted now. */
  readonly landed?: (gain: Gain) => void;
  /** For cells that count something else, and whose event opens the pass itself: in place of the gauge and a new level's show. */
  readonly arrived?: () => void;
}

type Cell = EventCell & { readonly boardType?: BoardType };
type Rules = () => BasePassCardViewController | undefined;

/**
 * Lets a cell among the orders drive a pass, from its `onInit` on: what somebody earns flies in, the gauge of its template
 * (`passGauge` of the prefab kit) counts it, and a new level opens the pass as soon as nothing else speaks.
 */
export function followPass(cell: Cell, rules: Rules, ways: PassWays = {}): PassFollower {
  return new PassFollower(cell, rules, ways);
}

/** A child of the cell without a node: what it listens to ends with the cell, and is not in the way of the cell's own. */
export class PassFollower extends ChildView {
  private readonly gauge: PassGauge;
  /** A level is to be shown as soon as nothing else speaks. */
  private hasNewLevel = false;

  constructor(
    private readonly cell: Cell,
    private readonly rules: Rules,
    private readonly ways: PassWays,
  ) {
    super(cell);
    this.gauge = new PassGauge(cell);
    this.addEventListener(EventName.UP_PASSCARD_RES, (news) => this.follow(news));
    for (const event of [EventName.GUIDE_END, FrameworkEvent.HideView]) {
      this.addEventListener(event, () => this.delayCall(0.1, () => this.offerNewLevel()));
    }
    // Who has been in the pass has seen it.
    this.addEventListener(FrameworkEvent.OpenView, () => {
      if (this.rules()?.isViewVisible) this.hasNewLevel = false;
    });
  }

  refresh(): void {
    this.gauge.refresh(this.rules());
  }

  private follow(gain?: PassNews): void {
    const { cell } = this;
    const rules = this.rules();
    const board = BoardController.curBoardType;
    // A pass may stand on two boards; its points fly where the player is.
    const isElsewhere = board !== undefined && cell.boardType !== undefined && board !== cell.boardType;
    const isOurs = gain?.passCardId !== undefined && gain.passCardId === rules?.pointsId;
    if (!isOurs || isElsewhere || gain.isNotShowAnimation || !rules?.isPlayable) {
      this.refresh();
      return;
    }
    this.take(gain).catch((error: unknown) => Logger.error('Points of a pass did not fly in.', error));
  }

  private async take(gain: Gain): Promise<void> {
    const { cell, gauge } = this;
    await Promise.all([delayPromise(START), cell.scrollIntoView()]);
    if (!cell.isValid()) return;
    await this.fly(gain).catch((error: unknown) =>
      Logger.warn('What was earned for a pass could not be shown.', error),
    );
    if (!cell.isValid()) return;
    this.ways.landed?.(gain);
    if (this.ways.arrived) {
      this.rules()?.passCardUpLevel();
      this.rules()?.refreshRedDot();
      this.ways.arrived();
      return;
    }
    await gauge.countUp(this.rules());
    if (cell.isValid()) this.checkPassCardlevelUp();
  }

  private async fly(gain: Gain): Promise<void> {
    const { cell, ways } = this;
    const to = this.gauge.barEnd;
    if (ways.fly) {
      await ways.fly(gain, to);
      return;
    }
    const name = gain.frame ?? ways.points ?? '';
    const frame = cell.getSpriteFrameWithName(name) ?? (await RewardManager.frame(name));
    if (!cell.isValid()) return;
    Entry.getController('StatusBarViewController')?.playCustomizeResourceAmination(
      { ...gain, targetWorldPoint: to },
      frame,
    );
    await delayPromise(FLIGHT);
  }

  private checkPassCardlevelUp(): void {
    if (this.rules()?.passCardUpLevel()) this.hasNewLevel = true;
    // What keeps the new level from being shown may take a quarter of an hour.
    if (!this.hasNewLevel || this.ways.isBusy?.()) this.refresh();
    this.offerNewLevel();
  }

  private offerNewLevel(): void {
    if (this.hasNewLevel) runAfterMove(() => this.cell.isValid() && this.showNewLevel());
  }

  private showNewLevel(): void {
    if (!this.hasNewLevel || this.ways.isBusy?.() || !canOpenWindowNow(this.cell.boardType)) return;
    if (Entry.getController('TutorialViewController')?.isViewVisible) return;
    // The player may have left a cup meanwhile, or the run is over.
    if (!this.rules()?.isPlayable) return;
    this.hasNewLevel = false;
    this.rules()?.showView(true);
  }
}
