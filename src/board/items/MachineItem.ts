import { registerClass } from '#framework/classes/registry';
import { BaseItem } from './BaseItem';
import type { MachineType } from './ItemDefine';

/** Item that fills a cell of a machine. A machine, such as the oven, covers several cells. */
@registerClass('MachineItem')
export class MachineItem extends BaseItem {
  constructor(readonly machineType: MachineType) {
    super();
  }
}
