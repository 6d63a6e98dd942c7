/*
 * Lets several tasks act as one task with a single result. The base class prepares the sub tasks,
 * passes on the context, stops them and works out the result, while `proceed` in a subclass
 * decides when each one starts. Sub tasks report back through the callback given to `execute`.
 */
import { registerClass } from '../classes/registry';
import { Task } from './Task';

/** Several tasks that are used like one task. The collection succeeds if all of them succeed. */
export abstract class TaskCollection extends Task {
  subTasks: readonly Task[] = [];

  static of(..._tasks: Task[]): TaskCollection {
    throw new Error('Must implement in subclass.');
  }

  override get hasOutput(): boolean {
    return this.subTasks.some((task) => task.hasOutput);
  }

  get isAllSubTasksExecuted(): boolean {
    // A stopped task counts as executed but not as successful, so it makes the whole collection
    // fail.
    return this.subTasks.every((task) => task.isCompleted || task.isStopped);
  }

  get isAllSubTasksSuccess(): boolean {
    return this.subTasks.every((task) => task.isSuccess);
  }

  protected override onExecute(): void {
    for (const task of this.subTasks) {
      // States left from an earlier run would make `isAllSubTasksExecuted` true too early. Running
      // tasks are left out because `reset` throws on them.
      if (!task.isRunning) task.reset();
      task.context = this.context;
    }
    this.proceed();
  }

  protected override onStop(): void {
    for (const task of this.subTasks) if (task.isRunning) task.stop();
  }

  protected abstract proceed(): void;

  protected reportWhenDone(): void {
    if (this.isAllSubTasksExecuted) this.onExecuteComplete(this.isAllSubTasksSuccess);
  }
}

/** Runs all its tasks at the same time. */
@registerClass('TaskGroup')
export class TaskGroup extends TaskCollection {
  static override of(...tasks: Task[]): TaskGroup {
    const group = new TaskGroup();
    group.subTasks = tasks;
    return group;
  }

  protected proceed(): void {
    for (const task of this.subTasks) task.execute(() => this.reportWhenDone());
    // Without sub tasks no callback would ever come, so the group reports success itself.
    if (this.subTasks.length === 0) this.reportWhenDone();
  }
}

/** Runs its tasks one after another, even if one fails. */
@registerClass('TaskSequence')
export class TaskSequence extends TaskCollection {
  static override of(...tasks: Task[]): TaskSequence {
    const sequence = new TaskSequence();
    sequence.subTasks = tasks;
    return sequence;
  }

  protected proceed(): void {
    this.runFrom(0);
  }

  private runFrom(index: number): void {
    // Stopping the current sub task also calls its callback. Without this check, that would start
    // the next task of a stopped sequence.
    if (this.isStopped) return;
    const task = this.subTasks[index];
    if (task) task.execute(() => this.runFrom(index + 1));
    else this.reportWhenDone();
  }
}
