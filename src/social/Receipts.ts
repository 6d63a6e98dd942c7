import { PlayerManager } from '#data/PlayerManager';
import { saveUploaded } from '#data/saveMoments';
import type { OrderType } from '#framework/constants/ResourceDefine';
import { Logger } from '#framework/host/Logger';

/** Number of claimed ids that are kept in the save although the server no longer offers them. */
const MAX_CLOSED_IDS = 50;

/**
 * Remembers for which mails and announcements the player has claimed the rewards.
 * Their ids are stored in the same save as the rewards. When the server has received that save, it is told which ids
 * were claimed.
 */
export class Receipts {
  /**
   * Claimed ids that were not reported to the server yet. The value is the version of the save when the reward was
   * claimed.
   */
  private readonly unreported = new Map<string, number>();

  constructor(
    private readonly type: OrderType,
    private readonly reportToServer: (id: string) => Promise<unknown>,
  ) {}

  /** Starts to report claimed ids after each upload of the save. Call it once, in `onInit`. */
  startReporting(name: string): void {
    saveUploaded.attach(name, (version = 0) => this.reportUntil(version));
  }

  has(id: string): boolean {
    return this.resources?.getHasOrderId(this.type, id) ?? false;
  }

  /** Marks an id as claimed. Call it in the same step that grants the reward, so that the save contains both. */
  add(id: string): void {
    this.resources?.addOrderId(this.type, id);
    this.unreported.set(id, PlayerManager.instance?.userData.version ?? 0);
  }

  /**
   * Compares the claimed ids with `offeredIds`, the ids that the server currently offers. Reports claimed ones again. Of
   * the others, keeps the latest, because the player's other devices may still show their mails as unclaimed.
   */
  updateOffered(offeredIds: readonly string[]): void {
    const closedIds = this.resources?.getOrderIdsByType(this.type).filter((id) => !offeredIds.includes(id)) ?? [];
    const oldIds = closedIds.slice(0, -MAX_CLOSED_IDS);
    this.resources?.cleanOrderIds(this.type, (id) => oldIds.includes(id));
    const claimed = offeredIds.filter((id) => this.has(id) && !this.unreported.has(id));
    if (claimed.length) void this.uploadAndReport(claimed);
  }

  private get resources() {
    return PlayerManager.instance?.userResData;
  }

  /**
   * Uploads the save first. Otherwise, the rewards would be lost if another device replaced this save, because the server
   * no longer offers them.
   */
  private async uploadAndReport(ids: readonly string[]): Promise<void> {
    if (await PlayerManager.upload()) for (const id of ids) void this.report(id);
  }

  /** Reports the ids that were claimed before the save got this version. */
  private reportUntil(uploadedVersion: number): void {
    for (const [id, version] of this.unreported) {
      if (uploadedVersion <= version) continue;
      this.unreported.delete(id);
      void this.report(id);
    }
  }

  /** Tells the server that an id was claimed. If that fails, `updateOffered` repeats it. */
  private async report(id: string): Promise<void> {
    try {
      await this.reportToServer(id);
    } catch (error) {
      Logger.warn(`Can't tell the server that ${id} was claimed.`, error);
    }
  }
}
