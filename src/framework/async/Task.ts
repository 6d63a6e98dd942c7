import { nameOf } from '../classes/registry';
import { Logger } from '../host/Logger';
import { HashObject } from '../utils/HashObject';
import type { Context } from './Context';

enum TaskState {
  Idle,
  Running,
  Completed,
  Stopped,
}

export type TaskComplete = (task: Task, success: boolean) => void;

/** A piece of work that can be asynchronous. It runs in a pipeline or alone. */
export abstract class Task extends HashObject {
  /** undefined if the task runs without a pipeline. */
  context: Context | undefined;
  inPipeline = false;
  private state = TaskState.Idle;
  private succeeded = false;
  private failure: unknown;
  private complete: TaskComplete | undefined;
  private stopRequest: (() => void) | undefined;

  constructor() {
    super();
    this.name = nameOf(this) ?? this.constructor.name;
  }

  /** Does the work, then calls `onExecuteComplete`. If it throws or rejects before that, the task fails. */
  protected abstract onExecute(): void | Promise<void>;
  protected onStop(): void {}
  protected onReset(): void {}

  get isRunning(): boolean {
    return this.state === TaskState.Running;
  }

  get isCompleted(): boolean {
    return this.state === TaskState.Completed;
  }

  get isStopped(): boolean {
    return this.state === TaskState.Stopped;
  }

  get isSuccess(): boolean {
    return this.isCompleted && this.succeeded;
  }

  get error(): unknown {
    return this.failure;
  }

  /** True if the task sets the output of the pipeline. Only one task of a pipeline may do so. */
  get hasOutput(): boolean {
    return false;
  }

  execute(complete?: TaskComplete, stopRequest?: () => void): void {
    this.complete = complete;
    this.stopRequest = stopRequest;
    this.state = TaskState.Running;
    try {
      this.onExecute()?.catch((error: unknown) => this.fail(error));
    } catch (error) {
      this.fail(error);
    }
  }

  /** Ends the task. Does nothing if the task has already ended or was stopped. */
  onExecuteComplete(success: boolean, error?: unknown): void {
    if (this.isCompleted || this.isStopped) return;
    this.state = TaskState.Completed;
    this.succeeded = success;
    this.failure = error;
    this.complete?.(this, success);
  }

  /** Runs the task without a pipeline. */
  run(complete?: TaskComplete): void {
    if (this.inPipeline) throw new Error(`Task [${this.name}] is in pipeline, can't run directly.`);
    this.execute(complete);
  }

  stop(): void {
    if (this.isStopped) throw new Error(`Task [${this.name}] is already stopped.`);
    if (this.isCompleted) return;
    this.state = TaskState.Stopped;
    this.onStop();
    this.complete?.(this, false);
  }

  stopPipeline(): void {
    if (!this.isRunning || !this.stopRequest) throw new Error(`Task [${this.name}] can't stop pipeline.`);
    this.stopRequest();
  }

  setCompleteCallback(complete: TaskComplete | undefined): void {
    this.complete = complete;
  }

  putOutputInContext(data: unknown): void {
    if (!this.hasOutput) throw new Error(`Task [${this.name}] can't put output.`);
    this.context?.putOutputData(data);
  }

  reset(): void {
    if (this.isRunning) throw new Error(`Task [${this.name}] is running, can't reset.`);
    this.failure = undefined;
    this.complete = undefined;
    this.stopRequest = undefined;
    this.state = TaskState.Idle;
    this.onReset();
  }

  invokePrivateMethod(name: string, ...args: unknown[]): unknown {
    const method = (this as unknown as Record<string, unknown>)[name];
    if (typeof method !== 'function') throw new Error(`-invoke method [${name}] is not defined.`);
    return method.apply(this, args);
  }

  private fail(error: unknown): void {
    Logger.error(`Task [${this.name}] failed.`, error);
    this.onExecuteComplete(false, error);
  }
}
