/*
 * Shows the scrolling list of cups, with one `CupListItem` for each entry that the controller
 * returns. Opening the view or a change in the event's status runs `refresh()`, which gives the
 * entries to the cells in order. Between refreshes, a repeating call updates only the countdowns.
 */
import { runDuringTransition } from '#common/runDuringTransition';
import { Prefab } from '#engine/assets/assets';
import { ScrollView } from '#engine/components/ScrollView';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { CupListItem } from './CupListItem';
import type { CupListViewController } from './CupListViewController';

const CHANGES = [
  EventName.CUP_ACTIVITY_OPEN_STATUS_CHANGE,
  EventName.ACTIVITY_ONLINE_STATUS_CHANGE,
  EventName.ACTIVITY_OPEN_STATUS_CHANGE,
];

@registerClass('CupListView')
export class CupListView extends BaseView<'remote/-cup/cuplist/cup_list_view'> {
  /**
   * Cells belong to positions, not to cups. After a refresh, the same cell may show a different
   * cup, because the controller sorts the entries by type.
   */
  private cells: readonly CupListItem[] = [];

  override onInit(): void {
    this.addClickEventListenerByName('icon_trophy', () => void this.openCabinet());
    for (const change of CHANGES) this.addEventListener(change, () => this.refresh());
    this.loopCall(1, 1, () => {
      for (const cell of this.cells) cell.showTime();
    });
  }

  override onOpen(): void {
    trackEvent('levelChallenge_open', { trigger_type: Entry.getManager('GuideManager')?.isExecuting() ? 1 : 2 });
    this.refresh();
  }

  /**
   * The check for undefined keeps a missing id from matching the last entry, which has no cup.
   */
  cellOf(cupId: string | undefined): CupListItem | undefined {
    return this.cells.find((cell) => cupId !== undefined && cell.cupId === cupId);
  }

  private refresh(): void {
    const datas = this.controller.getDatas();
    const list = this.getComponentWithName('scroll', ScrollView)?.content;
    const template = this.getAssetWithName('item', Prefab);
    // Keeps the present cells if the scroll content or the template is not available.
    if (!list || !template) return;
    this.cells = datas.map((data, i) => {
      const cell = this.cells[i] ?? new CupListItem(this, this.controller);
      // Only a new cell needs a node. It must be bound before `setData()`, which writes to the
      // nodes inside it.
      if (!cell.node) {
        const node = instantiate(template);
        list.addChild(node);
        cell.bindNode(node);
      }
      cell.setData(data);
      return cell;
    });
  }

  private async openCabinet(): Promise<void> {
    await runDuringTransition(
      () =>
        new Promise<void>((shown) =>
          Entry.getController('MyCupsViewController')?.showView({ cupId: '' }, () => shown()),
        ),
    );
  }

  private get controller(): CupListViewController {
    return this.viewController as CupListViewController;
  }
}
