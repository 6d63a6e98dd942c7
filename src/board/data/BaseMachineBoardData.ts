import type * as pb from '#schema/pb';
import type { MachineType } from '../items/ItemDefine';
import type { BaseMachineData } from '../machines/BaseMachineData';
import { BaseBoardData } from './BaseBoardData';

/** A board with machines, such as an oven. The machines are saved separately from the cells. */
export abstract class BaseMachineBoardData extends BaseBoardData {
  machineDatas: readonly BaseMachineData[] = [];

  abstract getMachineData(machineType: MachineType): BaseMachineData;

  resetMachineData(): void {
    this.machineDatas = [];
  }

  /** Removes all cells, bubbles and machines. */
  resetData(): void {
    this.reset();
    for (const machine of this.machineDatas) machine.clear();
    this.resetMachineData();
  }

  override stop(): void {
    super.stop();
    for (const machine of this.machineDatas) machine.stop();
  }

  serializationMachineDatas(): pb.UserBoardMachine[] {
    return this.machineDatas.map((machine) => machine.serialization());
  }
}
