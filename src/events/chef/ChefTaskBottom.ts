import { registerClass } from '#framework/registry';
import { TaskBottom } from '#tasks/cells/TaskBottom';

/** An order of the kitchen, on a card of its own. */
@registerClass('ChefTaskBottom')
export class ChefTaskBottom extends TaskBottom {
  override get normalBgName(): string {
    return 'chef_normal_bg';
  }

  override get completeBgName(): string {
    return 'chef_complete_bg';
  }

  override canOpenZcm(): boolean {
    return false;
  }
}
