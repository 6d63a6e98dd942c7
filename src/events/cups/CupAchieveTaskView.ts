/*
 * Shows a row of panels for achievements whose progress has just changed. Progress arrives through
 * onOpen for the first update and through the event listener while the view is active; both end in
 * show. Each panel grows in, waits, and then removePanel shifts the row and takes it out. Panels
 * are kept by achievement id for reuse, and the view hides itself when the row is empty.
 */
import { canOpenWindowNow, runAfterMove } from '#board/registry/automaticWindows';
import { Prefab } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import type { CupAchieveData } from './CupAchieveData';
import type { AchieveProgress } from './CupAchieveTaskController';
import { CupAchieveTaskItem } from './CupAchieveTaskItem';

const VISIBLE_SECONDS = 2.5;
const MOVE_SECONDS = 0.5;

@registerClass('CupAchieveTaskView')
export class CupAchieveTaskView extends BaseView<'remote/-cup/task/prefab/cup_achieve_task_view'> {
  /** The panels that were already created, by the id of their achievement. */
  private readonly panels = new Map<string, CupAchieveTaskItem>();
  /** The current panels, from left to right. */
  private visiblePanels: CupAchieveTaskItem[] = [];

  override onInit(): void {
    this.addEventListener(EventName.CUP_ACHIEVE_TASK_VALUE_UPDATE, (progress) => this.show(progress));
  }

  override onOpen(progress: AchieveProgress): void {
    this.show(progress);
  }

  private show({ datas }: AchieveProgress): void {
    // An update that comes while the view is inactive is dropped here, because the view controller
    // opens the view with that same progress.
    if (!this.isActive()) return;
    for (const data of datas) {
      const panel = this.panels.get(data.id) ?? this.createPanel(data);
      panel?.updateView(data);
      if (panel && !this.visiblePanels.includes(panel)) this.showPanel(panel);
    }
  }

  /**
   * Returns undefined if the prefab or parent node is missing. Nothing is stored then, so the next
   * update tries again.
   */
  private createPanel({ id }: CupAchieveData): CupAchieveTaskItem | undefined {
    const template = this.getAssetWithName('achieve_task_item', Prefab);
    const parent = this.getNodeWithName('anim_node');
    if (!template || !parent) return undefined;
    const panel = new CupAchieveTaskItem(this);
    const node = instantiate(template);
    parent.addChild(node);
    panel.bindNode(node);
    this.panels.set(id, panel);
    return panel;
  }

  private showPanel(panel: CupAchieveTaskItem): void {
    this.visiblePanels.push(panel);
    const { boundNode: node } = panel;
    // A panel shown again may still be sliding out, and that old move would pull it away from its
    // new place.
    engine.tweens.stopAllByTarget(node);
    panel.show();
    node.x = this.panelX(this.visiblePanels.length - 1);
    tween(node)
      .set({ scale: 0.3 })
      .to(MOVE_SECONDS, { scale: 1 }, { easing: 'sineOut' })
      .delay(VISIBLE_SECONDS)
      .call(() => void this.removePanel(panel))
      .start();
  }

  /** Moves all panels to the left by one position, and hides `panel`. */
  private async removePanel(panel: CupAchieveTaskItem): Promise<void> {
    // Positions come from the row before the panel is taken out: index 1 moves to place 0, index 0
    // to place -1.
    const moving = this.visiblePanels.map((each, i) =>
      tween(each.boundNode)
        .to(MOVE_SECONDS, { x: this.panelX(i - 1) }, { easing: 'sineOut' })
        .finished(),
    );
    // The row shrinks before the wait, so an update during the move can show this panel again.
    this.visiblePanels = this.visiblePanels.filter((each) => each !== panel);
    await Promise.all(moving);
    if (!this.isValid()) return;
    // A panel that was shown again during the move must stay visible.
    if (!this.visiblePanels.includes(panel)) panel.hide();
    if (this.isActive()) runAfterMove(() => this.openIfClaimable(panel.data));
    if (!this.visiblePanels.length) this.viewController?.hideView();
  }

  /** Opens the list of achievements if this achievement can be claimed and a window can open now. */
  private openIfClaimable(data: CupAchieveData | undefined): void {
    if (data?.canReward() && canOpenWindowNow()) Entry.getController('CupIntroViewController')?.showView();
  }

  /**
   * Uses the first created panel's width for the whole row. With a visible width of 720 and panels
   * of 200, index 0 gives -252 and index 1 gives -52.
   */
  private panelX(index: number): number {
    const width = [...this.panels.values()][0]?.width ?? 0;
    return -engine.screen.visibleSize.width / 2 + (index + 0.5) * width + 8;
  }
}
