import { create } from '@bufbuild/protobuf';
import { type FieldsOf, savedRecord } from '#data/models/savedRecord';
import * as pb from '#schema/pb';

/** The symbols on the cards. */
export enum BingoResType {
  None = 0,
  Seven = 1,
  Crown = 2,
  Diamond = 3,
  Gold = 4,
}

type InitialValues = Partial<FieldsOf<typeof pb.BingoGameSchema>> & { readonly activityId?: string };

export class BingoData extends savedRecord(pb.BingoGameSchema, {
  participate: false,
  /** Id of the event run to which this data belongs. */
  id: '',
  /** Id of the list from which the symbols are taken. */
  curCycleId: '',
  /** Index of the last used symbol in the list `curCycleId`. */
  curCycleNum: 0,
  /** The latest rewards, newest first. */
  rewardList: [],
  /** Energy that was already spent for the next ticket. */
  outPutScore: 0,
  /** Energy that the next ticket costs. */
  tragetScore: 0,
  /** Number of symbols that the player has collected in each row. */
  resourceList: [],
}) {
  get activityId(): string {
    return this.id;
  }

  override startAfresh({ activityId, ...first }: InitialValues = {}): void {
    super.startAfresh({ ...first, ...(activityId !== undefined && { id: activityId }) });
  }

  countOf(symbol: BingoResType): number {
    return this.resourceList.find(({ type }) => type === symbol)?.value ?? 0;
  }

  setCount(symbol: BingoResType, value: number): void {
    const row = this.resourceList.find(({ type }) => type === symbol);
    if (row) row.value = value;
    else this.resourceList.push(create(pb.ResMapSchema, { type: symbol, value }));
  }
}
