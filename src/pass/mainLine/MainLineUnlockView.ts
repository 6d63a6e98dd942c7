/*
 * Lists the current daily tasks and keeps a label with the time until the next morning. The rows
 * start with their plain points, and once the opening animation is complete, a factor above 1
 * makes them all rise together after a short pause.
 */
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { playSkippable } from '#framework/views/playSkippable';
import { TaskList } from './TaskList';

const LIST_SCALE = 0.9;
const PAUSE_SECONDS = 0.5;

const dailyTasks = () => Entry.getController('MainBPController');

/** Shows the new daily tasks. If some give more points after a long absence, animates the increase. */
@registerClass('MainLineUnlockView')
export class MainLineUnlockView extends BaseView<'remote/-activity/-mainLineBp/passcard/prefab/main_line_unlock_view'> {
  private tasks: TaskList | undefined;

  override onInit(): void {
    this.tasks = new TaskList(this, 'scroll_view', LIST_SCALE);
    this.addClickEventListenerByName('btn_close', () => this.viewController?.hideView());
    this.loopCall(0, 1, () => this.setText('time_label', dailyTasks()?.dayRefreshTimeLabel ?? ''));
  }

  override onOpen(): void {
    this.tasks?.show(dailyTasks()?.allTasks ?? []);
    // Sets the rows back to the lower points, from which the later animation starts.
    for (const task of this.tasks?.items ?? []) task.showPlainPoints();
  }

  override onOpenAnimationComplete(): void {
    // With a factor of 1 the plain points are already the right ones, so nothing is animated.
    if ((dailyTasks()?.RemedyFactory ?? 1) <= 1) return;
    const tasks = () => this.tasks?.items ?? [];
    const steps = [
      () => delayPromise(PAUSE_SECONDS),
      () => Promise.all(tasks().map((task) => task.upGlowRemedyScore())),
    ];
    // The callback sets the raised points directly, so the rows can reach their final state
    // without the glow animation.
    void playSkippable(this, steps, () => {
      for (const task of tasks()) task.showRaisedPoints();
    });
  }
}
