/*
 * Queues callbacks and starts them in the order in which they were added. `addRequest` starts the
 * chain if it is idle, and each timer callback then schedules the next entry.
 */
import { Logger } from '#framework/host/Logger';
import { TimerManager } from '#framework/time/TimerManager';

interface WaitingCall {
  readonly index: number;
  readonly request: () => void;
}

const IDLE = -1;

/** Runs requests that are not urgent, one per second. */
export class RequestList {
  private static shared: RequestList | undefined;
  private readonly requestList: WaitingCall[] = [];
  private doingRequest = IDLE;
  private lastIndex = IDLE;

  static get instance(): RequestList {
    RequestList.shared ??= new RequestList();
    return RequestList.shared;
  }

  addRequest(request: () => void): void {
    this.requestList.push({ index: ++this.lastIndex, request });
    this.scheduleNext();
  }

  private scheduleNext(): void {
    // A timer is pending, and its callback will reach the new entry.
    if (this.doingRequest >= 0) return;
    const next = this.requestList.shift();
    if (!next) return;
    this.doingRequest = next.index;
    TimerManager.instance?.delayCall(1, () => {
      try {
        next.request();
      } catch (error) {
        Logger.error('A request of RequestList failed.', error);
      }
      // Must come before `scheduleNext`, which would otherwise return at its first check and leave
      // the queue stopped.
      this.doingRequest = IDLE;
      this.scheduleNext();
    });
  }
}
