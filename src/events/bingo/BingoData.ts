import { create } from '@bufbuild/protobuf';
import { type FieldsOf, savedRecord } from '#data/savedRecord';
import * as pb from '#schema/pb';

/** The symbols on the cards. */
export enum BingoResType {
  None = 0,
  Seven = 1,
  Crown = 2,
  Diamond = 3,
  Gold = 4,
}

type Beginning = Partial<FieldsOf<typeof pb.BingoGameSchema>> & { readonly activityId?: string };

/** What the save remembers of bingo. */
export class BingoData extends savedRecord(pb.BingoGameSchema, {
  participate: false,
  /** The run to which this belongs. */
  id: '',
  /** The list of symbols that is played, and the place of the one that was drawn last. */
  curCycleId: '',
  curCycleNum: 0,
  /** The latest prizes, the newest first. */
  rewardList: [],
  /** Energy spent since the last ticket, and what the next one needs. */
  outPutScore: 0,
  tragetScore: 0,
  /** How many of each symbol lie in its row. */
  resourceList: [],
}) {
  get activityId(): string {
    return this.id;
  }

  override startAfresh({ activityId, ...first }: Beginning = {}): void {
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
