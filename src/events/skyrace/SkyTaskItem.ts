import type { SkyTaskRow } from '#config/skyTaskAt';
import { Opacity } from '#engine/components/Opacity';
import type { Point } from '#engine/math';
import { ZERO } from '#engine/math';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { drawProgress, drawTask } from './drawTask';
import type { NoteLine } from './SkyTaskController';

/** Where a reward stands in its line: beside the button or the tick, or in its place. */
const [BESIDE, ALONE] = [92, 200];
/** The name's height, over the bar and without one. */
const [ABOVE, MIDDLE] = [24, 0];
const FADED = 160;

/** A line of the notebook. */
export class SkyTaskItem extends ChildView<'remote/-activity/-sky/task/prefab/sky_task_item'> {
  private task: SkyTaskRow | undefined;

  constructor(
    page: BaseView,
    private readonly take: (task: SkyTaskRow, from: Point) => void,
  ) {
    super(page);
  }

  override onInit(): void {
    this.addClickEventListenerByName('take', () => {
      if (this.task) this.take(this.task, this.getNodeWithName('reward')?.worldPosition ?? ZERO);
    });
  }

  tell({ state, task }: NoteLine): void {
    this.task = task;
    const isPaid = state === 'paid';
    this.setNodeActive('lock', !task);
    this.setNodeActive('normal', task !== undefined);
    this.setNodeActive('ready', state === 'due');
    this.setNodeActive('take', state === 'due');
    this.setNodeActive('paid', isPaid);
    if (!task) return;
    drawTask(this, task);
    drawProgress(this, 'bar', 'progress', task);
    this.setNodeActive('bar', !isPaid);
    const [name, pays] = [this.getNodeWithName('name'), this.getNodeWithName('pays')];
    if (name) name.y = isPaid ? MIDDLE : ABOVE;
    if (pays) pays.x = state === 'open' ? ALONE : BESIDE;
    const look = this.getComponentWithName('normal', Opacity);
    if (look) look.opacity = isPaid ? FADED : 255;
  }
}
