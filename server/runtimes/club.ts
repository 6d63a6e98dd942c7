import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { type NcDecryptWxData, NcDecryptWxDataSchema, NsDecryptWxDataSchema } from '#schema/pb';
import { Refusal } from '../Refusal';
import { type HandlerResult, handle, type Request } from '../requests/Request';

export const club = [handle(NcDecryptWxDataSchema, openClubData)];

/**
 * Reads the player's actions in the game club.
 * WeChat encrypts them, and this server has no key. So it accepts only unencrypted data, and only with `trustChannels`.
 */
function openClubData({ body, world }: Request<NcDecryptWxData>): HandlerResult {
  if (!world.trustChannels)
    throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, 'this server cannot decrypt the data of the game club');
  return { parts: [make(NsDecryptWxDataSchema, { data: Buffer.from(body.encryptedData, 'base64').toString() })] };
}
