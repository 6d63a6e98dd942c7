/*
 * Models a synchronous piece of work that moves one way from ready through executing to finished,
 * or to cancelled. `start` runs the inserted operations first, then the action and then the
 * completion callback, all within the same call. Inner operations can be added only while the
 * state is ready, and no method here sets the state back to ready, so an instance is used for one
 * run.
 */
import { HashObject } from '../utils/HashObject';

export enum OperationState {
  Ready = 0,
  Execute = 1,
  Finish = 2,
  Cancel = 3,
}

export enum OperationMode {
  Sync = 0,
  Async = 1,
}

/** A named piece of work that runs once. Operations that were added with `insert` run before its own action. */
export class Operation extends HashObject {
  state = OperationState.Ready;
  mode = OperationMode.Sync;
  private inner: Operation[] = [];
  private action: (() => void) | undefined;
  private complete: (() => void) | undefined;

  static operationWith(name: string, action?: () => void, complete?: () => void): Operation {
    const operation = new Operation();
    operation.name = name;
    operation.action = action;
    operation.complete = complete;
    return operation;
  }

  get isReady(): boolean {
    return this.state === OperationState.Ready;
  }

  get isExcuting(): boolean {
    return this.state === OperationState.Execute;
  }

  get isFinished(): boolean {
    return this.state === OperationState.Finish;
  }

  get isCancelled(): boolean {
    return this.state === OperationState.Cancel;
  }

  get isAsynchronous(): boolean {
    return this.mode === OperationMode.Async;
  }

  insert(operation: Operation | undefined): void {
    if (!this.isReady) throw new Error('-[insert] Operation is not ready.');
    if (operation) this.inner.push(operation);
  }

  start(): void {
    if (this.isExcuting) throw new Error('-[start] Operation is excuting.');
    if (this.isFinished) throw new Error('-[start] Operation is finished.');
    if (this.isCancelled) throw new Error('-[start] Operation is cancelled.');
    this.state = OperationState.Execute;
    if (!this.action && this.inner.length === 0) {
      throw new Error('-[#start] Operation action function is not defined.');
    }
    // Inner operations that already ran or were cancelled on their own are skipped, because
    // `start` would throw on them.
    for (const operation of this.inner) if (operation.isReady) operation.start();
    this.action?.();
    this.state = OperationState.Finish;
    // The state is already Finish here, so the callback sees `isFinished` as true.
    this.complete?.();
  }

  waitUntilFinished(): void {
    this.start();
  }

  cancel(): void {
    if (this.isCancelled) throw new Error('-[cancel] Operation is cancelled.');
    // A second `cancel` throws, so inner operations that are already cancelled are left out.
    // Finished ones keep their state.
    for (const operation of this.inner) if (!operation.isFinished && !operation.isCancelled) operation.cancel();
    this.state = OperationState.Cancel;
  }

  clear(): void {
    if (this.isExcuting) throw new Error('-[clear] Operation is excuting.');
    this.inner = [];
  }

  /**
   * Finds the method by name at run time, so private methods can be reached too. `apply` keeps
   * `this` bound to the operation.
   */
  invoke(name: string, ...args: unknown[]): unknown {
    const method = (this as unknown as Record<string, unknown>)[name];
    if (typeof method !== 'function') throw new Error(`-[invoke] Operation method ${name} is not defined.`);
    return method.apply(this, args);
  }
}
