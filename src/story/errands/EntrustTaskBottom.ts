import { EntrustModel } from '#config/generated/models';
import type { Prefab } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { TaskBottom } from '#tasks/cells/TaskBottom';
import { DetailType } from './EntrustDetailViewController';
import { EntrustTask } from './EntrustTask';

const TEMPLATE = 'remote/-entrust/order/entrust_task_bottom';

/** The cell of an order that belongs to a commission. A tap on its letter shows the rewards. */
@registerClass('EntrustTaskBottom')
export class EntrustTaskBottom extends TaskBottom {
  static async loadPrefab(): Promise<Prefab | undefined> {
    return Entry.getManager(AssetsManager)?.loadPrefabAsync(TEMPLATE);
  }

  override onInit(): void {
    super.onInit();
    this.addClickEventListenerByName('gift', () => {
      const { task } = this;
      if (!(task instanceof EntrustTask)) return;
      void Entry.getController('EntrustDetailViewController')?.showViewWithData({ type: DetailType.DETAIL, task });
    });
  }

  override get customer(): string {
    return super.customer;
  }

  /** Shows the character of the commission as the customer. If the commission has no character, shows `name`. */
  override set customer(name: string) {
    const { task } = this;
    const characterName = task instanceof EntrustTask ? EntrustModel.getModelById(task.linkEntrustId)?.npc : '';
    super.customer = characterName || name;
  }

  override get normalBgName(): string {
    return 'entrust_normal';
  }

  override get completeBgName(): string {
    return 'entrust_complete';
  }

  protected override resize(width: number): void {
    super.resize(width);
    const letter = this.getNodeWithName('gift');
    if (letter) letter.x = width / 2 - 30;
  }
}
