/*
 * Runs a list of tasks one at a time and tracks the run with a status: idle, flowing, then
 * completed or stopped. `flow` starts the first task, and the callback of each task then either
 * starts the next one or ends the run. `tasks` holds the full list, while `waiting` is a copy that
 * shrinks as tasks start. The list can be edited only while the pipeline is idle, so after a run
 * `reset` or `clear` has to come first.
 */
import { HashObject } from '../utils/HashObject';
import type { Context } from './Context';
import type { Task } from './Task';

export enum PipelineStatus {
  Idle = 0,
  Flowing = 1,
  Completed = 2,
  Stopped = 3,
}

/**
 * Called when the pipeline has ended or was stopped. `output` is missing after a stop, and null if no task has set it.
 */
export type PipelineComplete = (success: boolean, output?: unknown) => void;

/**
 * Runs tasks one after another. They share a `Context`. At the end, `complete` is called with true if all tasks have
 * succeeded.
 */
export class Pipeline extends HashObject {
  stopWhenTaskFailed = false;
  private status = PipelineStatus.Idle;
  private tasks: Task[] = [];
  private waiting: Task[] = [];
  private running: Task | undefined;
  private completed: Task[] = [];
  private failed: Task[] = [];
  private complete: PipelineComplete | undefined;

  constructor(
    name: string,
    readonly context: Context,
  ) {
    super();
    this.name = name;
    // Values that were put into the context before this point are lost.
    context.clear();
  }

  get isEmpty(): boolean {
    return this.tasks.length === 0;
  }

  get isFree(): boolean {
    return this.status === PipelineStatus.Idle;
  }

  get isStopped(): boolean {
    return this.status === PipelineStatus.Stopped;
  }

  get isSuccess(): boolean {
    return this.status === PipelineStatus.Completed && this.failed.length === 0;
  }

  get completedTasks(): readonly Task[] {
    return this.completed;
  }

  get lastFailureTask(): Task | undefined {
    return this.failed.at(-1);
  }

  /** Returns a task by its index. A negative index counts from the end. */
  peekAt(index: number): Task | undefined {
    return this.tasks.at(index);
  }

  /** `wanted` is a task, its name or its hash. */
  contains(wanted: unknown): boolean {
    return this.tasks.some((task) => task === wanted || task.name === wanted || task.hash === wanted);
  }

  append(task: Task): this {
    return this.insertAt(task, this.tasks.length);
  }

  insertAt(task: Task, index: number): this {
    this.assertIdle();
    // The context has a single place for the output, so a second task with output would overwrite
    // the first. A task collection counts as having output if one of its sub tasks has it.
    if (task.hasOutput && this.tasks.some((each) => each.hasOutput)) {
      throw new Error(`Pipeline [${this.name}] has more than one task with output.`);
    }
    task.context = this.context;
    task.inPipeline = true;
    this.tasks.splice(index, 0, task);
    // It has to be a copy, because `startNext` removes tasks from `waiting` while `tasks` must
    // stay whole for `reset`.
    this.waiting = [...this.tasks];
    return this;
  }

  removeAt(index: number): Task | undefined {
    this.assertIdle();
    // An index past the end removes nothing, so `task` is undefined. A negative index counts from
    // the end.
    const [task] = this.tasks.splice(index, 1);
    if (!task) return undefined;
    task.inPipeline = false;
    this.waiting = [...this.tasks];
    return task;
  }

  /**
   * If the tasks end synchronously, `complete` is called before this method returns. Without
   * tasks, the run ends at once as a success.
   */
  flow(complete?: PipelineComplete, input: unknown = null): void {
    this.complete = complete;
    this.context.putInputData(input);
    this.status = PipelineStatus.Flowing;
    this.startNext();
  }

  stop(): void {
    if (this.isStopped) throw new Error(`Pipeline [${this.name}] is already stopped.`);
    if (this.status === PipelineStatus.Completed) return;
    // The status must change before the running task is stopped. That stop calls `onTaskComplete`
    // synchronously, which would otherwise go on with the next task or finish the run.
    this.status = PipelineStatus.Stopped;
    this.running?.stop();
    this.complete?.(false);
  }

  /** Prepares the pipeline to run the same tasks again. */
  reset(): void {
    if (this.status === PipelineStatus.Flowing) throw new Error(`Pipeline [${this.name}] is flowing, can not reset.`);
    for (const task of this.tasks) task.reset();
    this.resetWith(this.tasks);
  }

  clear(): void {
    if (this.status === PipelineStatus.Flowing) throw new Error(`Pipeline [${this.name}] is flowing, can not clear.`);
    this.resetWith([]);
  }

  private resetWith(tasks: Task[]): void {
    // This also drops the input and the output, so a caller that needs the output has to take it
    // before a reset.
    this.context.clear();
    this.tasks = tasks;
    this.waiting = [...tasks];
    this.running = undefined;
    this.completed = [];
    this.failed = [];
    this.complete = undefined;
    this.status = PipelineStatus.Idle;
  }

  private startNext(): void {
    if (this.isStopped) return;
    const task = this.waiting.shift();
    if (!task) {
      this.finish();
      return;
    }
    // Set before `execute`, because a task may end within that call. Setting it afterwards would
    // put an ended task back after `onTaskComplete` has cleared the field.
    this.running = task;
    task.execute(
      (_, success) => this.onTaskComplete(task, success),
      () => this.stop(),
    );
  }

  private onTaskComplete(task: Task, success: boolean): void {
    this.running = undefined;
    // A task that is stopped together with the pipeline also arrives here, with `success` false,
    // so it is listed as completed and as failed.
    this.completed.push(task);
    if (!success) this.failed.push(task);
    if (this.isStopped) return;
    if (!success && this.stopWhenTaskFailed) this.finish();
    else this.startNext();
  }

  private finish(): void {
    // `isSuccess` is true only in the status Completed, so the status has to be set before the
    // callback gets its value.
    this.status = PipelineStatus.Completed;
    this.complete?.(this.isSuccess, this.context.retrieveOutputData());
  }

  private assertIdle(): void {
    if (!this.isFree) throw new Error(`Pipeline [${this.name}] is not free.`);
  }
}
