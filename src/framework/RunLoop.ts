import { Component } from '#engine/Component';
import { component } from '#engine/metadata';
import { OperationQueue, QueueAttribute, QueueSchedule } from './OperationQueue';

/**
 * Serves the queue of the save from the frames: at once when it was idle, else one operation a second. Boot puts it on
 * its own node; what is queued before that waits.
 */
@component('RunLoop', { single: true })
export class RunLoop extends Component {
  static readonly serialQueue = new OperationQueue('___default_serial___');
  /** Nothing serves it. */
  static readonly concurrentQueue = new OperationQueue('___default_concurrent___');

  /** Milliseconds of frames since a queue's last operation, while others wait behind it. */
  private readonly markers = new Map<number, number>();

  override onLoad(): void {
    const queue = RunLoop.serialQueue;
    queue.attr = QueueAttribute.Serial;
    queue.hashUnique = true;
    queue.schedule = QueueSchedule.Interval;
    queue.intervalMS = 1000;
  }

  override update(dt: number): void {
    this.serve(RunLoop.serialQueue, dt * 1000);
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

  private serve(queue: OperationQueue, passed: number): void {
    if (queue.isEmpty || queue.schedule !== QueueSchedule.Interval) return;
    const waited = this.markerWith(queue.hash) + passed;
    const paced = this.hasMarker(queue.hash);
    if (paced && waited < queue.intervalMS) {
      this.markers.set(queue.hash, waited);
      return;
    }
    queue.dequeue()?.start();
    this.resetQueueMarker(queue, paced ? 0 : waited);
  }
}
