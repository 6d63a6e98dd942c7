import type { Prefab } from '#engine/assets/assets';
import { registerClass } from '#framework/classes/registry';
import { FrameworkEvent } from '#framework/constants/FrameworkDefine';
import { EventName } from '#framework/constants/GameEnum';
import { TickManager } from '#framework/time/TickManager';
import { TaskBottom } from '#tasks/cells/TaskBottom';
import { TaskEvent } from '#tasks/TaskInterface';
import { createPart, loadCell } from './cellParts';
import { MatchCardTaskCountdown } from './MatchCardTaskCountdown';
import { MatchCardTaskSpine } from './MatchCardTaskSpine';

/** Vertical position of the remaining time, measured from the center of the cell. */
const COUNTDOWN_Y = -64;

/** Order cell of an order that gives a card box of the season. It shows the remaining time as a ring and as text. */
@registerClass('MatchCardTaskBottom')
export class MatchCardTaskBottom extends TaskBottom {
  taskSpine: MatchCardTaskSpine | undefined;
  taskCountdown: MatchCardTaskCountdown | undefined;
  private taskDelayHandler = 0;
  private shownEnd = 0;

  static loadPrefab(): Promise<Prefab | undefined> {
    return loadCell('match_card_task_bottom', 'match_card_task_spine', 'match_card_task_countdown');
  }

  override onInit(): void {
    super.onInit();
    this.taskSpine = new MatchCardTaskSpine(this);
    this.taskCountdown = new MatchCardTaskCountdown(this);
    const [ring, time] = [createPart('match_card_task_spine'), createPart('match_card_task_countdown')];
    time.y = COUNTDOWN_Y;
    this.boundNode.addChild(time);
    // Adds the ring directly in front of the background.
    this.boundNode.addChild(ring, (this.getNodeWithName('bottom_bg')?.siblingIndex ?? 0) + 1);
    this.taskSpine.bindNode(ring);
    this.taskCountdown.bindNode(time);
    // Checks the time again at these events, because the prompt for more time can't open during a tutorial or above
    // other windows.
    for (const event of [TaskEvent.CheckMatchCardTaskKeep, EventName.GUIDE_END, FrameworkEvent.HideView]) {
      this.addEventListener(event, () => this.updateView());
    }
  }

  /** Unix time in seconds at which the order ends. 0 if it is unknown. */
  get taskEndTime(): number {
    return (this.task && this.taskHandler?.getTaskLimitedTimeData(this.task)?.timestamp) ?? 0;
  }

  override updateView(): void {
    // A cell without an order still receives events.
    if (!this.task) return;
    super.updateView();
    // Hides the time if the order can be handed in, because the button covers the same area.
    const showsTime = !this.isReady && !this.isAnimating;
    if (showsTime) this.taskCountdown?.show();
    else this.taskCountdown?.hide();
    this.startProgressAnim();
  }

  startProgressAnim(): void {
    const { task, taskEndTime: end } = this;
    const now = TickManager.timestamp;
    if (!task) return;
    if (end <= now) {
      this.stopProgressAnim();
      if (!this.isAnimating) this.onTimeoutHandler?.(task);
      return;
    }
    if (end === this.shownEnd) return;
    this.stopProgressAnim();
    this.shownEnd = end;
    const accepted = this.taskManager?.matchCardTaskAcceptTimeMap;
    const start = accepted?.get(task.taskId) ?? now;
    accepted?.set(task.taskId, start);
    this.taskSpine?.startProgressAnim(end - start, now - start);
    this.taskCountdown?.startCountdown(end - now, () => this.taskSpine?.moveLight());
    this.taskDelayHandler = this.delayCall(end - now, () => this.startProgressAnim());
  }

  stopProgressAnim(): void {
    this.shownEnd = 0;
    this.taskSpine?.stopProgressAnim();
    this.taskCountdown?.stopCountdown();
    this.timerManager?.cancel(this.taskDelayHandler);
  }

  override stopAnim(): void {
    super.stopAnim();
    this.stopProgressAnim();
  }

  protected override resize(width: number): void {
    super.resize(width);
    this.taskSpine?.resize(width);
  }
}
