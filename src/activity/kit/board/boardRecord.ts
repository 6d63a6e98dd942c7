import type { DescMessage, Message, MessageShape } from '@bufbuild/protobuf';
import type { BaseBoardData } from '#board/data/BaseBoardData';
import type { ISerializationModel } from '#data/models/ISerializationModel';
import { type FieldsOf, type SavedRecord, savedRecord } from '#data/models/savedRecord';
import type { UserBoardData } from '#schema/pb';

interface LiveBoard<Board> extends Required<Pick<ISerializationModel, 'leave' | 'recoverProduceItemStore'>> {
  readonly board: Board;
}

type Stored = Message & { boardData?: UserBoardData };

/**
 * Creates a `savedRecord` class for an event with its own board. The board is stored in the field "boardData" of the
 * message. Each event run starts with a new board.
 *
 *     export class YuanXiaoData extends boardRecord(
 *       YuanXiaoDataSchema,
 *       { activityId: '', ... },
 *       () => new YuanXiaoMiniBoardData(),
 *     ) {}
 */
export function boardRecord<Schema extends DescMessage, Board extends BaseBoardData>(
  schema: Schema,
  defaults: Omit<FieldsOf<Schema>, 'boardData'>,
  newBoard: () => Board,
): new () => Omit<FieldsOf<Schema>, 'boardData'> & SavedRecord<Schema> & LiveBoard<Board> {
  const RecordWithoutBoard = savedRecord(schema, defaults as FieldsOf<Schema>) as new () => SavedRecord<Schema>;

  class RecordWithBoard extends RecordWithoutBoard implements LiveBoard<Board> {
    /**
     * Set by `startAfresh`, which the base constructor calls. `declare` tells the type checker that the field needs no
     * initial value here.
     */
    declare board: Board;

    override startAfresh(first?: Partial<FieldsOf<Schema>>): void {
      super.startAfresh(first);
      this.board?.stop();
      this.board = newBoard();
    }

    override serialization(): MessageShape<Schema> {
      return Object.assign(super.serialization(), { boardData: this.board.serialization() });
    }

    override deserialization(message: MessageShape<Schema> | undefined): this {
      super.deserialization(message);
      this.board.deserialization((message as Stored | undefined)?.boardData);
      return this;
    }

    override recoverProduceItemStore(lastLoginTime: number): void {
      this.board.recoverProduceItemStore(lastLoginTime);
    }

    override leave(): void {
      this.board.stop();
    }
  }
  return RecordWithBoard as unknown as new () => Omit<FieldsOf<Schema>, 'boardData'> &
    SavedRecord<Schema> &
    LiveBoard<Board>;
}
