import { type Loose, make } from '#schema/codec';
import {
  type EnJigsawExchangeType,
  NcGetCardExchangeRecordSchema,
  NcGiveCardSchema,
  NcReceiveCardSchema,
  NsGetCardExchangeRecordSchema,
  NsGiveCardSchema,
  NsReceiveCardSchema,
  type UserData,
} from '#schema/pb';
import { partOf, TestPlayer, uploadOf } from './TestPlayer';

/** Id of the card that `album` contains. */
export const CARD = '1300101';
export const album = (count: number): Loose<UserData> => ({
  playerData: { level: 20 },
  cardData: {
    mainDatas: [{ matchId: '1', cardGroupDatas: [{ groupId: '1310001', data: `100000|${count},0,0,0,0,0` }] }],
  },
});

/** A player with cards. Tests call `upload` after a request, as the real game does, to confirm or undo the grant. */
export class Collector extends TestPlayer {
  private version = 0;

  async begin(count: number): Promise<this> {
    await this.join();
    await this.upload(album(count));
    return this;
  }

  /** Uploads a save. If `known` is false, it does not confirm the last grant. */
  async upload(data: Loose<UserData> = {}, known = true): Promise<void> {
    const preVersion = known ? this.version : 0;
    this.version += 1;
    await this.sendRequest(uploadOf(this.version, data, { preVersion }));
  }

  async giveCard(): Promise<string> {
    const { recordId, change } = partOf(
      await this.sendRequest(make(NcGiveCardSchema, { cardId: CARD })),
      NsGiveCardSchema,
    );
    this.version = change?.version ?? 0;
    return recordId;
  }

  async takeCard(recordId: string): Promise<string | number> {
    const reply = await this.sendRequest(make(NcReceiveCardSchema, { recordId }));
    const code = reply?.bodies[0]?.errCode;
    if (code) return code;
    const { cardId, change } = partOf(reply, NsReceiveCardSchema);
    this.version = change?.version ?? 0;
    return cardId;
  }

  async cards(): Promise<number> {
    const text = (await this.save()).data?.cardData?.mainDatas[0]?.cardGroupDatas[0]?.data ?? '|0';
    return Number(text.split('|')[1]?.split(',')[0]);
  }

  async records(exchangeType: EnJigsawExchangeType): Promise<(readonly string[])[]> {
    const reply = await this.sendRequest(make(NcGetCardExchangeRecordSchema, { exchangeType }));
    return partOf(reply, NsGetCardExchangeRecordSchema).list.map(({ recordId, uid }) => [recordId, uid]);
  }
}
