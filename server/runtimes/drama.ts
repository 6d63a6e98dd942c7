import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { EnMid, NsDramaLinkSchema, UserShopDataSchema } from '#schema/pb';
import { Refusal } from '../Refusal';
import type { Handler, HandlerResult, Request } from '../requests/Request';
import { readPart } from '../save/readPart';
import { Part } from '../save/SaveChange';
import { md5 } from '../sign';

/** Data from the partner that shows the short drama. */
export interface DramaPartner {
  readonly playId: string;
  readonly promotionId: string;
  /** Secret for the signature of links. */
  readonly key: string;
}

export const drama: readonly [EnMid, Handler][] = [[EnMid.MID_NC_DRAMA_LINK, signLink]];

/** Creates a link to the short drama for a player who has bought it. */
function signLink({ account, world }: Request): HandlerResult {
  if (!world.drama) throw new Refusal(EnErrorCode.CODE_INVALID_PARAM, 'this server has no partner for the short drama');
  const shop = readPart(account.save.parts, Part.Shop, UserShopDataSchema);
  if (!shop.shortVideoGift?.isPaied)
    throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, 'the player has not bought the short drama');
  const { playId, promotionId, key } = world.drama;
  const query = new URLSearchParams({
    playId,
    episode: '1',
    promotionId,
    sign: md5(`${promotionId}${account.uid}${key}`),
    roleId: account.uid,
  });
  return { parts: [make(NsDramaLinkSchema, { path: `pages/index/index?${query}` })] };
}
