import type { Prefab } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import type { BaseTask } from '#tasks/orders/BaseTask';
import { LoopOrderCell } from '../looporder/LoopOrderCell';
import type { LoopRun } from '../looporder/LoopRun';
import { WorkshopTaskNpc } from './WorkshopTaskNpc';

const TEMPLATE = 'remote/-activity/-workShop/order/workshop_task_bottom';

/** Cell for the orders of the workshop. It shows a helper of the workshop as the customer. */
@registerClass('WorkshopTaskBottom')
export class WorkshopTaskBottom extends LoopOrderCell {
  private helper: WorkshopTaskNpc | undefined;

  static async loadPrefab(): Promise<Prefab | undefined> {
    return Entry.getManager(AssetsManager)?.loadPrefabAsync(TEMPLATE);
  }

  protected get run(): LoopRun | undefined {
    return Entry.getController('WorkshopController')?.run;
  }

  override onInit(): void {
    super.onInit();
    const place = this.getNodeWithName('npc');
    if (!place) return;
    this.helper = new WorkshopTaskNpc(this);
    this.helper.bindNode(place);
  }

  override get customer(): string {
    return '';
  }

  /** Does nothing, because the helper is shown instead of a customer. */
  override set customer(_: string) {}

  override onTaskComplete(done: BaseTask): void {
    super.onTaskComplete(done);
    void this.helper?.playTaskCompleteAnim();
  }

  override stopAnim(): void {
    super.stopAnim();
    this.helper?.stopAnim();
  }

  /** Also gives the helper the position and the scale of the usual customer. */
  protected override resize(width: number): void {
    super.resize(width);
    const usual = this.getNodeWithName('task_npc');
    const place = this.getNodeWithName('npc');
    if (usual && place) Object.assign(place, { x: usual.x, y: usual.y, scale: usual.scale });
    const badge = this.getNodeWithName('count_badge');
    if (badge) badge.x = 8 - width / 2;
  }
}
