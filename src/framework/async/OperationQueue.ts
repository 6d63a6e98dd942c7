import { HashObject } from '../utils/HashObject';
import type { Operation } from './Operation';

export enum QueueAttribute {
  Serial = 0,
  Concurrent = 1,
}

export enum QueueSchedule {
  Frame = 0,
  Interval = 1,
}

/** A queue of operations. By default, a new operation replaces an earlier one of the same name and goes to the end. */
export class OperationQueue extends HashObject {
  hashUnique = true;
  attr = QueueAttribute.Serial;
  schedule = QueueSchedule.Frame;
  /**
   * Milliseconds between two operations, if the second one is already in the queue when the first one has ended. Only
   * used with `QueueSchedule.Interval`.
   */
  intervalMS = 500;
  maxConcurrentOperationCount = 1;
  private operations: Operation[] = [];

  constructor(name: string) {
    super();
    this.name = name;
  }

  get isEmpty(): boolean {
    return this.operations.length === 0;
  }

  enqueue(operation: Operation): void {
    if (this.hashUnique) this.operations = this.operations.filter(({ hash }) => hash !== operation.hash);
    this.operations.push(operation);
  }

  dequeue(): Operation | undefined {
    return this.operations.shift();
  }

  clear(): void {
    this.operations = [];
  }
}
