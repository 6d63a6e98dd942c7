import { registerClass } from '#framework/registry';
import { BaseItem } from './BaseItem';
import type { MachineType } from './ItemDefine';

/** A machine on the chef's board, such as the oven. */
@registerClass('MachineItem')
export class MachineItem extends BaseItem {
  constructor(readonly machineType: MachineType) {
    super();
  }
}
