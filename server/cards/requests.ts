/*
 * Pairs the schema of each card request with the function that answers it. Most of these functions
 * come from the neighbouring modules; the request for saved season albums is simple enough to be
 * answered here.
 */
import { make } from '#schema/codec';
import {
  NcCardMatchSattleSchema,
  NcCardWishSchema,
  NcGetCardExchangeRecordSchema,
  type NcGetCardMatch,
  NcGetCardMatchSchema,
  NcGiveCardSchema,
  NcOpenCardBoxSchema,
  NcReceiveCardGroupGatherRewardSchema,
  NcReceiveCardSchema,
  NcReceiveCardUnlockRewardSchema,
  NsGetCardMatchSchema,
} from '#schema/pb';
import { type HandlerResult, handle, type Request } from '../requests/Request';
import { readPart } from '../save/readPart';
import { claimCardEnergy, claimGroup, settleSeasons } from './claims';
import { giveCard, listGifts, receiveCard } from './gifts';
import { openCardBox } from './openCardBox';
import { wishForCard } from './wish';

export const cards = [
  handle(NcOpenCardBoxSchema, openCardBox),
  handle(NcReceiveCardUnlockRewardSchema, claimCardEnergy),
  handle(NcReceiveCardGroupGatherRewardSchema, claimGroup),
  handle(NcCardMatchSattleSchema, settleSeasons),
  handle(NcCardWishSchema, wishForCard),
  handle(NcGetCardMatchSchema, albumsOfSeasons),
  handle(NcGiveCardSchema, giveCard),
  handle(NcReceiveCardSchema, receiveCard),
  handle(NcGetCardExchangeRecordSchema, listGifts),
];

/**
 * Returns the saved albums whose ids were asked for, in the order of the save. An id without a
 * saved album is left out and causes no error. The save is only read, so the result carries no
 * changed account.
 */
function albumsOfSeasons({ account, body }: Request<NcGetCardMatch>): HandlerResult {
  const { matchDatas } = readPart(account.save.parts, 'cardData');
  const list = matchDatas.filter(({ matchId = '' }) => body.matchId.includes(matchId));
  return { parts: [make(NsGetCardMatchSchema, { list })] };
}
