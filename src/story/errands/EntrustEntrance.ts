/*
 * Puts a character on the order bar of the main board while a commission can be unlocked, and
 * starts that commission on a tap. onCreateRefresh takes the first candidate from the controller,
 * and setData stores it and shows its character, so start works with whatever was stored last. The
 * registration at the end tells the bar when the cell is wanted.
 */
import type { EntrustData } from '#data/parts/EntrustData';
import type { Rect } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { registerSideCell } from '#tasks/bar/sideCellRows';
import { TemplateCell } from '#tasks/bar/TemplateCell';
import { showCharacter } from './showCharacter';

const TEMPLATE = 'remote/-entrust/entrance/entrust_entrance';

/** A character on the order bar who offers a commission. A tap starts the talk. */
@registerClass('EntrustEntrance')
export class EntrustEntrance extends TemplateCell<typeof TEMPLATE> {
  protected readonly template = TEMPLATE;
  private entrust: EntrustData | undefined;
  private isTalking = false;

  override onInit(): void {
    this.addClickEventListenerByName('click', () => void this.start());
    // After the player has accepted a commission, this entrance offers the next one, if there is one.
    this.addEventListener(EventName.REFRESH_TASK_TEMP_VIEW, () => this.onCreateRefresh());
  }

  onCreateRefresh(): void {
    const [first] = Entry.getController('EntrustController')?.canUnlockEntrusts ?? [];
    // Does nothing if the first candidate is already shown, which avoids setting up the same
    // character again. An empty list leaves the current commission in place.
    if (first && first !== this.entrust) this.setData(first);
  }

  setData(entrust: EntrustData): void {
    this.entrust = entrust;
    // The fallback also covers an empty name, which ?? would let through.
    void showCharacter(this.getNodeWithName('npc_spine'), entrust.configModel?.npc || 'NPC1');
  }

  override getViewRect(): Rect {
    return this.getNodeWithName('click')?.worldBounds ?? super.getViewRect();
  }

  private async start(): Promise<void> {
    if (!this.entrust || this.isTalking) return;
    this.isTalking = true;
    try {
      await Entry.getController('EntrustController')?.tryStartEntrust(this.entrust);
    } catch (error) {
      Logger.error('A commission could not be started.', error);
    }
    // Reached after a failure too, because the error is caught above, so the player can tap again.
    this.isTalking = false;
  }
}

registerSideCell({
  cell: EntrustEntrance,
  boards: [BoardType.MAIN],
  isWanted: () => (Entry.getController('EntrustController')?.canUnlockEntrusts.length ?? 0) > 0,
});
