import type { SkyTaskRow } from '#config/skyTaskAt';
import { Opacity } from '#engine/components/Opacity';
import type { Point } from '#engine/math';
import { ZERO } from '#engine/math';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import type { NotebookLine } from './SkyTaskController';
import { showProgress, showTask } from './showTask';

/** X position of the reward in a row with a button or a check mark, and in a row without them. */
const [REWARD_X, REWARD_X_WITHOUT_BUTTON] = [92, 200];
/** Y position of the name in a row with a progress bar, and in a row without one. */
const [NAME_Y_OVER_BAR, NAME_Y] = [24, 0];
const CLAIMED_OPACITY = 160;

/** A row in the notebook of the balloon race. */
export class SkyTaskItem extends ChildView<'remote/-activity/-sky/task/prefab/sky_task_item'> {
  private task: SkyTaskRow | undefined;

  constructor(
    page: BaseView,
    private readonly claim: (task: SkyTaskRow, from: Point) => void,
  ) {
    super(page);
  }

  override onInit(): void {
    this.addClickEventListenerByName('take', () => {
      if (this.task) this.claim(this.task, this.getNodeWithName('reward')?.worldPosition ?? ZERO);
    });
  }

  showLine({ state, task }: NotebookLine): void {
    this.task = task;
    const isClaimed = state === 'paid';
    this.setNodeActive('lock', !task);
    this.setNodeActive('normal', task !== undefined);
    this.setNodeActive('ready', state === 'due');
    this.setNodeActive('take', state === 'due');
    this.setNodeActive('paid', isClaimed);
    if (!task) return;
    showTask(this, task);
    showProgress(this, 'bar', 'progress', task);
    this.setNodeActive('bar', !isClaimed);
    const [name, pays] = [this.getNodeWithName('name'), this.getNodeWithName('pays')];
    if (name) name.y = isClaimed ? NAME_Y : NAME_Y_OVER_BAR;
    if (pays) pays.x = state === 'open' ? REWARD_X_WITHOUT_BUTTON : REWARD_X;
    const content = this.getComponentWithName('normal', Opacity);
    if (content) content.opacity = isClaimed ? CLAIMED_OPACITY : 255;
  }
}
