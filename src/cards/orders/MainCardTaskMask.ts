import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import { minChefLevel } from './MainCardTask';

/** Covers an order on the chef board and names the level of the chef pass that unlocks it. */
@registerClass('MainCardTaskMask')
export class MainCardTaskMask extends ChildView<'remote/-card/task/prefab/main_card_task_mask'> {
  override onInit(): void {
    this.setText('level', minChefLevel());
  }

  showView(): void {
    this.setNodeActive('mask', true);
  }

  hideView(): void {
    this.setNodeActive('mask', false);
  }

  resize(width: number): void {
    const veil = this.getNodeWithName('veil');
    if (veil) veil.width = width;
  }
}
