/*
 * Shows one achievement's icon and count, drawn anew by each updateView call, and opens the cup's
 * intro window when clicked.
 */
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { ChildView } from '#framework/views/ChildView';
import type { CupAchieveData } from './CupAchieveData';

/** A small panel with the progress of one achievement. */
@registerClass('CupAchieveTaskItem')
export class CupAchieveTaskItem extends ChildView<'remote/-cup/task/prefab/achieve_task_item'> {
  data: CupAchieveData | undefined;

  override onInit(): void {
    this.addClickEventListener(this.boundNode, () => Entry.getController('CupIntroViewController')?.showView());
  }

  updateView(data: CupAchieveData): void {
    this.data = data;
    this.getComponentWithName('icon', Sprite)?.setFrameByName(`icon_${data.type}`);
    this.setText('value', `${data.value}/${data.limit}`);
    // The count and the done mark replace each other: 20/20 unclaimed shows only the mark, while
    // 19/20 shows the count.
    this.setNodeActive('value', !data.canReward());
    this.setNodeActive('done', data.canReward());
  }
}
