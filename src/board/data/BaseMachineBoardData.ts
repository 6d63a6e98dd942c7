import type * as pb from '#schema/pb';
import type { MachineType } from '../items/ItemDefine';
import type { BaseMachineData } from '../machines/BaseMachineData';
import { BaseBoardData } from './BaseBoardData';

/** A board with machines. They are saved beside its cells, by whoever owns the part of the save. */
export abstract class BaseMachineBoardData extends BaseBoardData {
  machineDatas: readonly BaseMachineData[] = [];

  abstract getMachineData(machineType: MachineType): BaseMachineData;

  resetMachineData(): void {
    this.machineDatas = [];
  }

  /** The event begins a new round. */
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
