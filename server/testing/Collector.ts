/*
 * Gives tests a player who owns copies of one card and can give, take and count them. `begin` must
 * come first, because it opens the connection and uploads the album that the other methods work
 * with. Counts and records are requested from the server each time, not remembered here.
 */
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
/**
 * The count stands between the bar and the first comma, where `cards` reads it: `album(3)` gives
 * `100000|3,0,0,0,0,0`, which is read back as 3.
 */
export const album = (count: number): Loose<UserData> => ({
  playerData: { level: 20 },
  cardData: {
    mainDatas: [{ matchId: '1', cardGroupDatas: [{ groupId: '1310001', data: `100000|${count},0,0,0,0,0` }] }],
  },
});

/** A player with cards. */
export class Collector extends TestPlayer {
  async begin(count: number): Promise<this> {
    await this.join();
    await this.upload(album(count));
    return this;
  }

  async upload(data: Loose<UserData>): Promise<void> {
    // Version 1 is only a minimum. `sendRequest` completes the upload and raises the version above
    // that of the server's save.
    await this.sendRequest(uploadOf(1, data));
  }

  async giveCard(): Promise<string> {
    return partOf(await this.sendRequest(make(NcGiveCardSchema, { cardId: CARD })), NsGiveCardSchema).recordId;
  }

  async takeCard(recordId: string): Promise<string | number> {
    const reply = await this.sendRequest(make(NcReceiveCardSchema, { recordId }));
    // A number is the error code of a refusal, a string the id of the received card. Code 0 is
    // falsy and so leads to the card. Without a response, `partOf` throws.
    return reply?.bodies[0]?.errCode || partOf(reply, NsReceiveCardSchema).cardId;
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
