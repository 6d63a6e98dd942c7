import type { EntrustData } from '#data/parts/EntrustData';
import type { Prefab } from '#engine/assets/assets';
import { Rect } from '#engine/math';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { ChildView } from '#framework/views/ChildView';
import type { SideCell } from '#tasks/bar/SideCell';
import { registerSideCell } from '#tasks/bar/sideCellRows';
import { bringFriend } from './friendFigure';

const TEMPLATE = 'remote/-entrust/entrance/entrust_entrance';

/** A friend waits among the orders, with a letter in hand. */
@registerClass('EntrustEntrance')
export class EntrustEntrance extends ChildView<typeof TEMPLATE> implements SideCell {
  private entrust: EntrustData | undefined;
  private isTalking = false;

  loadPrefab(): Promise<Prefab | undefined> {
    return Entry.getManager(AssetsManager)?.loadPrefabAsync(TEMPLATE) ?? Promise.resolve(undefined);
  }

  override onInit(): void {
    this.addClickEventListenerByName('click', () => void this.start());
  }

  onCreateRefresh(): void {
    const [first] = Entry.getController('EntrustController')?.canUnlockEntrusts ?? [];
    if (first) this.setData(first);
  }

  setData(entrust: EntrustData): void {
    this.entrust = entrust;
    void bringFriend(this.getNodeWithName('npc_spine'), entrust.configModel?.npc || 'NPC1');
  }

  canShow(): boolean {
    return true;
  }

  getViewRect(): Rect {
    return this.getNodeWithName('click')?.worldBounds ?? new Rect(0, 0, 0, 0);
  }

  showView(): void {
    this.show();
  }

  hideView(): void {
    this.hide();
  }

  private async start(): Promise<void> {
    if (!this.entrust || this.isTalking) return;
    this.isTalking = true;
    try {
      await Entry.getController('EntrustController')?.tryStartEntrust(this.entrust);
    } catch (error) {
      Logger.error('A commission could not begin.', error);
    }
    this.isTalking = false;
  }
}

registerSideCell({
  cell: EntrustEntrance,
  boards: [BoardType.MAIN],
  isWanted: () => (Entry.getController('EntrustController')?.canUnlockEntrusts.length ?? 0) > 0,
});
