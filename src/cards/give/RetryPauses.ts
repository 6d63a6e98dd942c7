import { TickManager } from '#framework/time/TickManager';

/** Seconds until a failed claim is tried again. The pause doubles after each attempt, up to `longest`. */
const RETRY_SECONDS = { first: 60, longest: 3600 } as const;

/** Pauses between automatic attempts to claim a gift. */
export class RetryPauses {
  private readonly pauses = new Map<string, { readonly seconds: number; readonly end: number }>();

  begin(recordId: string): void {
    const { seconds: last = RETRY_SECONDS.first / 2 } = this.pauses.get(recordId) ?? {};
    const seconds = Math.min(2 * last, RETRY_SECONDS.longest);
    this.pauses.set(recordId, { seconds, end: TickManager.timestamp + seconds });
  }

  isRunning(recordId: string): boolean {
    return (this.pauses.get(recordId)?.end ?? 0) > TickManager.timestamp;
  }
}
