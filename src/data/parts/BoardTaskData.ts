/*
 * Stores the order state inherited from `TaskData` together with the board it belongs to.
 */
import { create } from '@bufbuild/protobuf';
import type { BoardType } from '#framework/constants/BoardType';
import * as pb from '#schema/pb';
import { TaskData } from './TaskData';

/** The orders of one board, as they are saved. */
export class BoardTaskData extends TaskData {
  constructor(readonly boardType: BoardType) {
    super();
  }

  serialization(): pb.BoardTaskData {
    return create(pb.BoardTaskDataSchema, {
      boardType: this.boardType,
      typeTaskDatas: this.serializationTypeTaskDatas(),
    });
  }

  /**
   * Adds the orders to those already held, because the inherited method clears nothing. The board
   * stays the one given to the constructor.
   */
  deserialization(message: pb.BoardTaskData): this {
    this.deserializationTypeTaskDatas(message.typeTaskDatas);
    return this;
  }
}
