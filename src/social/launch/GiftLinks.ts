import { PlatformManager } from '#platform/PlatformManager';

/**
 * Opens links with gifts from friends. A link that is already being opened is not opened again. Call
 * `removeFromAddress` when the link is no longer needed.
 */
export class GiftLinks {
  private readonly opening = new Map<string, Promise<void>>();

  /** `names` are the URL parameters of a link with a gift. `removeFromAddress` removes them from the address. */
  constructor(private readonly names: readonly string[]) {}

  open(recordId: string, open: () => Promise<void>): Promise<void> {
    const running = this.opening.get(recordId);
    if (running) return running;
    const flow = open().finally(() => this.opening.delete(recordId));
    this.opening.set(recordId, flow);
    return flow;
  }

  removeFromAddress(): void {
    PlatformManager.instance.platform?.removeLaunchQuery(this.names);
  }
}
