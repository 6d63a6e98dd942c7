import { dayNumber } from '#framework/time/GameDate';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { type NcDecryptWxData, NcDecryptWxDataSchema, NsDecryptWxDataSchema } from '#schema/pb';
import { Refusal } from '../Refusal';
import { type HandlerResult, handle, type Request } from '../requests/Request';

export const club = [handle(NcDecryptWxDataSchema, openClubData)];

interface ClubData {
  readonly dataList: readonly { readonly dataType: { readonly type: number }; readonly value: number }[];
}

/**
 * Reads the player's actions in the game club.
 * WeChat encrypts them, and this server has no key. So it accepts only unencrypted data, and only with `trustChannels`.
 */
function openClubData({ account, body, world }: Request<NcDecryptWxData>): HandlerResult {
  if (!world.trustChannels)
    throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, 'this server cannot decrypt the data of the game club');
  const data = Buffer.from(body.encryptedData, 'base64').toString();
  const values = Object.fromEntries(read(data).dataList.map(({ dataType, value }) => [dataType.type, value]));
  const day = dayNumber(world.clock.now());
  return {
    parts: [make(NsDecryptWxDataSchema, { data })],
    account: { ...account, runtime: { ...account.runtime, club: { day, values } } },
  };
}

function read(text: string): ClubData {
  try {
    return JSON.parse(text) as ClubData;
  } catch {
    throw new Refusal(EnErrorCode.CODE_INVALID_WX_SESSION_KEY, 'the data of the game club cannot be decrypted');
  }
}
