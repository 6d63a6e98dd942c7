/*
 * Supplies the first items, the colours and the machines of the chef board. Machines come either
 * from saved records or from the first request for their type, and both ways fill the same
 * `machineDatas` list, which the base class stops, clears and saves.
 */
import { create } from '@bufbuild/protobuf';
import { FoodBoardModel } from '#config/generated/models';
import { BoardType } from '#framework/constants/BoardType';
import * as pb from '#schema/pb';
import { BoardSize } from '../grid/BoardSizes';
import { GameBoardHelper } from '../grid/GameBoardHelper';
import type { MachineType } from '../items/ItemDefine';
import type { BaseMachineData } from '../machines/BaseMachineData';
import { ChefMachineData } from '../machines/ChefMachineData';
import { BaseMachineBoardData } from './BaseMachineBoardData';

/** The board of the chef event, with an oven and a juicer. */
export class ChefBoardData extends BaseMachineBoardData {
  readonly boardType = BoardType.CHEF;

  initBoardData(): void {
    GameBoardHelper.initBoardFromConfig(this.gameBoard, BoardSize, FoodBoardModel.modelsArray);
  }

  override getBoardBgColor(): string {
    return 'f4b973';
  }

  override getBoardGridColors(): readonly string[] {
    return ['ffd6af', 'ffdbb9'];
  }

  initMachineDataWithCache(records: readonly pb.UserBoardMachine[] = []): void {
    // The old machines are about to leave the list, and `stop()` of the board reaches only
    // machines that are in it. Without records the list becomes empty.
    for (const machine of this.machineDatas) machine.stop();
    this.machineDatas = records.map((record) => new ChefMachineData(record));
  }

  /** Returns the machine of this type. Creates it if there is none yet. */
  getMachineData(machineType: MachineType): BaseMachineData {
    const known = this.machineDatas.find((machine) => machine.machineType === machineType);
    if (known) return known;
    const machine = new ChefMachineData(create(pb.UserBoardMachineSchema, { machineType }));
    // The new machine is kept in the list, so the next request for this type returns the same
    // object and its state is saved with the others.
    this.machineDatas = [...this.machineDatas, machine];
    return machine;
  }
}
