import { PlatformManager } from '#platform/PlatformManager';

/**
 * Links by which friends hand things over. A page keeps its link until the server has decided on it, so a show meanwhile
 * brings it again: each is opened once at a time.
 */
export class GiftLinks {
  private readonly opening = new Map<string, Promise<void>>();

  /** `names`: what such a link says, and loses when it has been dealt with. */
  constructor(private readonly names: readonly string[]) {}

  open(recordId: string, open: () => Promise<void>): Promise<void> {
    const running = this.opening.get(recordId);
    if (running) return running;
    const flow = open().finally(() => this.opening.delete(recordId));
    this.opening.set(recordId, flow);
    return flow;
  }

  forget(): void {
    PlatformManager.instance.platform?.forgetLaunchQuery(this.names);
  }
}
