import type { Prefab } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { LoopOrderCell } from '../looporder/LoopOrderCell';
import type { LoopRun } from '../looporder/LoopRun';
import type {} from './ChefController';

const TEMPLATE = 'remote/-activity/-chef/order/prefab/chef_limited_order_task_bottom';

/** The order cell for the timed orders of the kitchen. */
@registerClass('ChefLimitedOrderTaskBottom')
export class ChefLimitedOrderTaskBottom extends LoopOrderCell {
  static async loadPrefab(): Promise<Prefab | undefined> {
    return Entry.getManager(AssetsManager)?.loadPrefabAsync(TEMPLATE);
  }

  protected get run(): LoopRun | undefined {
    return Entry.getController('ChefController')?.run;
  }
}
