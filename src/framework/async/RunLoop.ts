import { Component } from '#engine/Component';
import { component } from '#engine/metadata';
import { OperationQueue, QueueAttribute, QueueSchedule } from './OperationQueue';

/**
 * Runs the operations in `serialQueue`, at most one in each frame. If the queue is not empty after an operation, the
 * next one usually runs about a second later.
 */
@component('RunLoop', { single: true })
export class RunLoop extends Component {
  static readonly serialQueue = new OperationQueue('___default_serial___');
  /** Operations in this queue never run. */
  static readonly concurrentQueue = new OperationQueue('___default_concurrent___');

  /** Milliseconds since the last operation, by the hash of the queue. */
  private readonly markers = new Map<number, number>();

  override onLoad(): void {
    const queue = RunLoop.serialQueue;
    queue.attr = QueueAttribute.Serial;
    queue.hashUnique = true;
    queue.schedule = QueueSchedule.Interval;
    queue.intervalMS = 1000;
  }

  override update(dt: number): void {
    this.runNextOperation(RunLoop.serialQueue, dt * 1000);
  }

  resetQueueMarker(queue: OperationQueue, value = 0): void {
    if (queue.isEmpty) this.resetMarker(queue.hash);
    else this.markers.set(queue.hash, value);
  }

  hasMarker(hash: number): boolean {
    return this.markers.has(hash);
  }

  markerWith(hash: number): number {
    return this.markers.get(hash) ?? 0;
  }

  resetMarker(hash: number): void {
    this.markers.delete(hash);
  }

  private runNextOperation(queue: OperationQueue, passed: number): void {
    if (queue.isEmpty || queue.schedule !== QueueSchedule.Interval) return;
    const waited = this.markerWith(queue.hash) + passed;
    const hasPrevious = this.hasMarker(queue.hash);
    if (hasPrevious && waited < queue.intervalMS) {
      this.markers.set(queue.hash, waited);
      return;
    }
    queue.dequeue()?.start();
    this.resetQueueMarker(queue, hasPrevious ? 0 : waited);
  }
}
