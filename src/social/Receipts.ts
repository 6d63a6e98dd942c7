import { PlayerManager } from '#data/PlayerManager';
import { saveUploaded } from '#data/saveMoments';
import { Logger } from '#framework/Logger';
import type { OrderType } from '#framework/ResourceDefine';

/**
 * What the player has taken of the goods that the game itself puts into the save, like those of mails. The ids lie in the
 * same save as the goods, so both are there or neither. The server hears of each when it has that save, and again as long
 * as it goes on offering what was taken.
 */
export class Receipts {
  /** Taken in this run, with the save's version at that moment. */
  private readonly untold = new Map<string, number>();

  constructor(
    private readonly type: OrderType,
    private readonly tell: (id: string) => Promise<unknown>,
  ) {}

  /** Call it once, as the controller begins. */
  watch(name: string): void {
    saveUploaded.attach(name, () => this.tellArrived());
  }

  has(id: string): boolean {
    return this.resources?.getHasOrderId(this.type, id) ?? false;
  }

  /** In one step with the goods, before the save is asked for. */
  add(id: string): void {
    this.resources?.addOrderId(this.type, id);
    this.untold.set(id, PlayerManager.instance?.userData.version ?? 0);
  }

  /** After a fresh list of what the server offers: only what it does not offer any more can be forgotten. */
  compare(offered: readonly string[]): void {
    this.resources?.cleanOrderIds(this.type, (id) => !offered.includes(id));
    for (const id of offered) if (this.has(id) && !this.untold.has(id)) void this.report(id);
  }

  private get resources() {
    return PlayerManager.instance?.userResData;
  }

  private tellArrived(): void {
    const uploaded = PlayerManager.instance?.lastUpedUserDataVersion ?? 0;
    for (const [id, version] of this.untold) {
      if (uploaded <= version) continue;
      this.untold.delete(id);
      void this.report(id);
    }
  }

  /** What does not get through is told with the next list. */
  private async report(id: string): Promise<void> {
    try {
      await this.tell(id);
    } catch (error) {
      Logger.warn(`The server has not heard that ${id} was taken.`, error);
    }
  }
}
