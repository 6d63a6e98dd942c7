import { registerClass } from '#framework/registry';
import { BaseItem } from './BaseItem';
import type { MachineType } from './ItemDefine';

/** Cooks on the chef's board. */
@registerClass('MachineItem')
export class MachineItem extends BaseItem {
  constructor(readonly machineType: MachineType) {
    super();
  }
}
