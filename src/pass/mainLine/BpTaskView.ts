import { isMasked } from '#activity/playerLocation';
import { canOpenWindowNow, runAfterMove } from '#board/registry/automaticWindows';
import { BoardController } from '#board/registry/BoardController';
import type { Prefab } from '#engine/assets/assets';
import { Skeleton } from '#engine/components/Skeleton';
import { type Point, ZERO } from '#engine/math';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { statusBar } from '#shell/status/StatusBarViewController';
import { ForwardCell } from '#tasks/bar/ForwardCell';
import type { PointsChange } from '../entrance/Gain';
import { PassGauge } from '../entrance/PassGauge';
import { BpPassCardViewTriggerType, type MainLinePass, rulesSeen } from '../MainLinePass';

const TEMPLATE = 'remote/-activity/-mainLineBp/mainboard/prefab/bp_task_view';
/** Number of icons in the animation. It does not depend on the earned points. */
const ICON_COUNT = 10;
const START_DELAY_SECONDS = 1.8;
const MOVE_SECONDS = 0.8;
const PAUSE_SECONDS = 0.7;
/** Seconds for which the new cell stays in view when the daily tasks begin. */
const INTRODUCTION_SECONDS = 4;

/** Order bar cell of the daily tasks. Shows the progress of their pass. */
@registerClass('BpTaskView')
export class BpTaskView extends ForwardCell<typeof TEMPLATE> {
  /**
   * World position of the last notice about a completed task. The animation of new points starts at the same horizontal
   * position.
   */
  static worldPos: Point = ZERO;
  private readonly gauge = new PassGauge(this);
  /** True if the animation of new points must still start. */
  private hasNewPoints = false;

  static async loadPrefab(): Promise<Prefab | undefined> {
    return Entry.getManager(AssetsManager)?.loadPrefabAsync(TEMPLATE);
  }

  override onInit(): void {
    this.addClickEventListenerByName('click_btn', () =>
      this.rules?.showView(BpPassCardViewTriggerType.CLICKRECT, () => this.refresh()),
    );
    this.addEventListener(EventName.UP_PASSCARD_RES, (change) => this.onPointsChanged(change));
    this.refresh();
    const dailyTasks = Entry.getController('MainBPController');
    if (!dailyTasks?.hasJustBegun) return;
    dailyTasks.hasJustBegun = false;
    this.showOnce().catch((error: unknown) => Logger.error("Can't show the cell of the daily tasks.", error));
  }

  override onDestroy(): void {
    Entry.getManager(AssetsManager)?.releaseAsset(TEMPLATE, 'prefab');
  }

  protected refresh(): void {
    if (!this.isAnimating) this.gauge.refresh(this.rules);
  }

  private get rules(): MainLinePass | undefined {
    return Entry.getController('MainLineBpPassCardViewController');
  }

  /** Moves the new cell into view for a few seconds, because it is after the orders, where players may not see it. */
  private async showOnce(): Promise<void> {
    await delayPromise(START_DELAY_SECONDS);
    if (!this.isValid() || this.isAnimating || this.boardType !== BoardController.curBoardType || isMasked()) return;
    await this.showInFront(async () => {
      void this.getComponentWithName('mainSpine$sp.Skeleton', Skeleton)?.play('LittleCake');
      await delayPromise(INTRODUCTION_SECONDS);
    });
    if (this.hasNewPoints && this.isValid()) await this.showNewPoints();
  }

  private onPointsChanged(change?: PointsChange): void {
    const { rules } = this;
    const isOurs = change?.passCardId !== undefined && change.passCardId === rules?.passCardData.activityId;
    if (!isOurs || change.isNotShowAnimation || !rules?.isOpen) this.refresh();
    else if (this.boardType !== BoardController.curBoardType || isMasked()) {
      rules.passCardUpLevel();
      this.refresh();
    } else
      this.showNewPoints().catch((error: unknown) =>
        Logger.error("Can't animate new points of the daily tasks.", error),
      );
  }

  /** Animates the new points, then updates the level of the pass. */
  private async showNewPoints(): Promise<void> {
    this.hasNewPoints = true;
    if (this.isAnimating) return;
    await delayPromise(START_DELAY_SECONDS);
    if (!this.isValid() || this.isAnimating || !this.hasNewPoints) return;
    await this.showInFront(async () => {
      while (this.hasNewPoints && this.isValid()) {
        this.hasNewPoints = false;
        this.animateIcons();
        await delayPromise(MOVE_SECONDS);
        if (!this.isValid()) return;
        void this.getComponentWithName('mainSpine$sp.Skeleton', Skeleton)?.play('LittleCake');
        await this.gauge.countUp(this.rules);
      }
      await delayPromise(PAUSE_SECONDS);
    });
    if (this.isValid()) this.checkLevel();
  }

  private animateIcons(): void {
    const { x, y } = this.boundNode.worldPosition;
    const flight = { resourceType: ResourceType.MainBp, addValue: ICON_COUNT };
    const way = { animationPoint: { x: BpTaskView.worldPos.x, y: y - 100 }, targetWorldPoint: { x, y } };
    statusBar()?.playCustomizeResourceAmination({ ...flight, ...way }, this.getSpriteFrameWithName('point'));
  }

  private checkLevel(): void {
    const { rules } = this;
    const isHigher = rules?.passCardUpLevel();
    this.refresh();
    if (isHigher) runAfterMove(() => this.isValid() && this.showNewLevel());
  }

  private showNewLevel(): void {
    if (!canOpenWindowNow()) return;
    // Players who have reached a new level don't need the help window.
    rulesSeen.mark();
    this.rules?.showView(BpPassCardViewTriggerType.POP, () => this.refresh());
  }
}
