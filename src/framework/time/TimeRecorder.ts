/*
 * Measures durations by label: `record` stores the start, and `stop` removes it and logs the
 * difference in milliseconds. A label that is already running keeps its first start, so
 * measurements that overlap need different labels.
 */
import { Logger } from '../host/Logger';
import { ports } from '../host/ports';

/** Logs how long the steps of the start take. */
export class TimeRecorder {
  private static readonly starts = new Map<string, number>();

  static record(label: string): void {
    if (TimeRecorder.starts.has(label)) {
      Logger.debug(`[TimeRecorder] ${label} is already recorded.`);
      return;
    }
    TimeRecorder.starts.set(label, ports.clock.now());
  }

  static stop(label: string): void {
    const start = TimeRecorder.starts.get(label);
    if (start === undefined) {
      Logger.debug(`[TimeRecorder] ${label} is not recorded.`);
      return;
    }
    TimeRecorder.starts.delete(label);
    Logger.debug(`[${label}] took: ${ports.clock.now() - start}ms`);
  }

  static async promiseTaken<T>(fn: () => Promise<T>, label = `time taken ${fn.name}`): Promise<T> {
    TimeRecorder.record(label);
    try {
      // Without `await`, `finally` would end the measurement when `fn` returns its promise, not
      // when that promise settles.
      return await fn();
    } finally {
      TimeRecorder.stop(label);
    }
  }

  static timeTaken<T>(fn: () => T, label = fn.name): T {
    const full = `time taken ${label}`;
    TimeRecorder.record(full);
    try {
      return fn();
    } finally {
      TimeRecorder.stop(full);
    }
  }
}
