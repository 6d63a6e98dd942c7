import type { MainBpTaskRecord } from '#data/parts/UserMainBpTaskDataModel';
import { engine } from '#engine/Engine';
import { instantiate } from '#engine/prefab/instantiate';
import { delayPromise } from '#framework/GameUtils';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { MainBpAchieveTaskItem } from './MainBpAchieveTaskItem';
import type { MainBpAchieveTaskViewController } from './MainBpAchieveTaskViewController';

const STAY = 2.5;

/** Shows the progress of daily tasks as notices beside each other. Each notice disappears after a few seconds. */
@registerClass('MainBpAchieveTaskView')
export class MainBpAchieveTaskView extends BaseView<'remote/-activity/-mainLineBp/floatingtask/prefab/main_bp_achieve_task_view'> {
  /** Notices by task id. They are reused. */
  private readonly cards = new Map<string, MainBpAchieveTaskItem>();
  /** Visible notices, the oldest first. */
  private shown: readonly MainBpAchieveTaskItem[] = [];

  viewPrefabDirectory(): string {
    return 'remote/-activity/-mainLineBp/floatingtask/prefab/';
  }

  override onOpen(): void {
    const tasks = (this.viewController as MainBpAchieveTaskViewController).takeTasks();
    for (const task of tasks) {
      const card = this.cards.get(task.id) ?? this.make(task.id);
      if (!card || this.shown.includes(card)) continue;
      this.present(card, task).catch((error: unknown) =>
        Logger.error('A task that moved on could not be shown.', error),
      );
    }
  }

  override onClose(): void {
    for (const card of this.shown) card.hide();
    this.shown = [];
  }

  private async present(card: MainBpAchieveTaskItem, task: MainBpTaskRecord): Promise<void> {
    const place = this.placeAt(this.shown.length + 0.5);
    this.shown = [...this.shown, card];
    const grown = card.animShow(place);
    card.setData(task);
    await grown;
    await delayPromise(STAY);
    if (!this.isValid() || !this.shown.includes(card)) return;
    await Promise.all(this.shown.map((each, index) => each.animMove(this.placeAt(index - 0.5))));
    if (!this.isValid()) return;
    this.shown = this.shown.filter((each) => each !== card);
    card.hide();
    if (!this.shown.length) this.viewController?.hideView();
  }

  /** Returns the position of a notice, `slots` widths away from the left edge of the screen. */
  private placeAt(slots: number) {
    const width = this.getPrefabWithName('main_bp_achieve_task_item')?.data.root.size?.[0] ?? 0;
    return { x: slots * width - engine.screen.visibleSize.width / 2, y: 0 };
  }

  private make(id: string): MainBpAchieveTaskItem | undefined {
    const template = this.getPrefabWithName('main_bp_achieve_task_item');
    const parent = this.getNodeWithName('anim_node');
    if (!template || !parent) return undefined;
    const card = new MainBpAchieveTaskItem(this);
    const node = instantiate(template);
    parent.addChild(node);
    card.bindNode(node);
    card.hide();
    this.cards.set(id, card);
    return card;
  }
}
