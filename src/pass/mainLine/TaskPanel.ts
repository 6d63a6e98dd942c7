import { ScrollView } from '#engine/components/ScrollView';
import { Widget } from '#engine/components/Widget';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import type { BaseView } from '#framework/views/BaseView';
import { blockInput } from '#framework/views/blockInput';
import { QXTableView } from '#framework/widgets/QXTableView';
import type { TaskRow } from './dailyTasks';
import { TaskList } from './TaskList';

/** Positions of the panel with the tasks. A tap on the arrow moves the panel to the next position. */
export enum TaskContentStatus {
  SHOWHALF = 0,
  SHOWAll = 1,
  HIDE = 2,
}

const MOVE_SECONDS = 0.45;
/**
 * Additional height of the panel while it moves up. The panel moves a little too far and then back. Without this
 * height, a gap would appear below it.
 */
const EXTRA_HEIGHT = 120;
const BOUNCE_DISTANCE = 80;
const BOUNCE_DELAY_SECONDS = 0.06;
const BOUNCE_EASING = { easing: 'backInOut' } as const;

const dailyTasks = () => Entry.getController('MainBPController');

/** Panel with the daily tasks. The player can enlarge or hide it. */
export class TaskPanel {
  private status = TaskContentStatus.SHOWHALF;
  private readonly list: TaskList;
  private initialPosition: { readonly y: number; readonly height: number } | undefined;
  private readonly levelsBottom: Widget['bottom'];

  constructor(
    private readonly page: BaseView<'remote/-activity/-mainLineBp/passcard/prefab/main_line_bp_pass_card_view'>,
  ) {
    this.list = new TaskList(page, 'ScrollView');
    this.levelsBottom = page.getComponentWithName('scroll_view', Widget)?.bottom;
    page.addClickEventListenerByName('arrow_touch', () => void this.moveToNextPosition());
    page.loopCall(0, 1, () => page.setText('refresh_label', dailyTasks()?.dayRefreshTimeLabel ?? ''));
  }

  /** Shows the tasks, with completed ones at the end. */
  show(): void {
    const tasks = dailyTasks()?.allTasks ?? [];
    const isDone = ({ id }: TaskRow) => dailyTasks()?.findUserTask(id)?.received ?? false;
    this.list.show([...tasks.filter((row) => !isDone(row)), ...tasks.filter(isDone)]);
    this.refresh();
  }

  refresh(): void {
    const finished = dailyTasks()?.finished ?? 0;
    this.page.getNodeWithName('nine')?.children.forEach((step, index) => {
      const done = step.child('done');
      if (done) done.active = index < finished;
    });
    for (const item of this.list.items) item.updateStatus();
  }

  /** Hides the panel, because no more points can be earned. */
  hide(): void {
    this.page.setNodeActive('task_containers', false);
    this.fitLevels(0);
  }

  private async moveToNextPosition(): Promise<void> {
    const { page } = this;
    const panel = page.getNodeWithName('task_containers');
    if (!panel) return;
    this.initialPosition ??= { y: panel.y, height: panel.height };
    const { initialPosition, levelsBottom } = this;
    this.status = (this.status + 1) % 3;
    const { SHOWAll, HIDE } = TaskContentStatus;
    const isHidden = this.status === HIDE;
    const positionNode = this.status === SHOWAll ? 'max_high_node' : isHidden ? 'max_down_node' : undefined;
    const y = (positionNode && page.getNodeWithName(positionNode)?.y) ?? initialPosition.y;
    const height = initialPosition.height + y - initialPosition.y;
    const arrow = page.getNodeWithName('arrow');
    if (arrow) arrow.angle = this.status === SHOWAll ? 180 : 0;
    // Hides the claim button while the panel is fully open, because the button would cover the next reward.
    page.setNodeActive('get_all_btn', this.status !== SHOWAll);
    const resizeList = (to: number) => this.resizeList('ScrollView', () => Object.assign(panel, { height: to }));
    this.list.scrollToTop();
    if (isHidden) this.fitLevels(0);
    else resizeList(height + EXTRA_HEIGHT);
    await blockInput(async () => {
      const move = tween(panel).to(MOVE_SECONDS, { y }, { easing: 'backOut' }).finished();
      await Promise.all([move, ...(isHidden ? [] : this.bounceTasks())]);
    });
    if (!page.isValid()) return;
    resizeList(height);
    if (!isHidden) this.fitLevels(levelsBottom);
  }

  private bounceTasks(): readonly Promise<unknown>[] {
    return this.list.items.map(({ boundNode }, index) => {
      const there = boundNode.y;
      return tween(boundNode)
        .to(BOUNCE_DELAY_SECONDS * index, { y: there - BOUNCE_DISTANCE }, BOUNCE_EASING)
        .to(BOUNCE_DELAY_SECONDS * index, { y: there }, BOUNCE_EASING)
        .finished();
    });
  }

  /** Sets the lower margin of the list of levels. */
  private fitLevels(bottom: Widget['bottom']): void {
    const widget = this.page.getComponentWithName('scroll_view', Widget);
    if (!widget) return;
    this.resizeList('scroll_view', () => {
      widget.bottom = bottom;
      widget.updateAlignment();
    });
  }

  /** Changes the height of a list without scrolling it. */
  private resizeList(name: 'ScrollView' | 'scroll_view', resize: () => void): void {
    const view = this.page.getComponentWithName(name, ScrollView);
    const offset = view?.offset ?? {};
    resize();
    void view?.scrollTo(offset);
    this.page.getComponentWithName(name, QXTableView)?.refresh();
  }
}
