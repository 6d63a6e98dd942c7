import type { Prefab } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { TaskBottom } from '#tasks/cells/TaskBottom';

/** The order cell for an order of the kitchen. It has its own background. */
@registerClass('ChefTaskBottom')
export class ChefTaskBottom extends TaskBottom {
  static async loadPrefab(): Promise<Prefab | undefined> {
    return Entry.getManager(AssetsManager)?.loadPrefabAsync('gameassets/-views/task-3/prefabs/task_bottom');
  }

  override get normalBgName(): string {
    return 'chef_normal_bg';
  }

  override get completeBgName(): string {
    return 'chef_complete_bg';
  }
}
