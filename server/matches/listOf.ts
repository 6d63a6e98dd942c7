import { make } from '#schema/codec';
import { type RankEntry, RankEntrySchema } from '#schema/pb';
import { entryOf } from '../rank/requests';
import type { Request } from '../requests/Request';
import type { Contender } from './MatchRooms';

/** Converts the players of a match into list entries for the response. The game must sort them. */
export function listOf(standings: readonly Contender[], request: Request): readonly RankEntry[] {
  const entries = standings.map((each, i) => {
    const { rankId, userId, value, nickName, systemAvatar, avatarBox } = entryOf(each, i + 1, request);
    const extraParam = each.extra;
    return make(RankEntrySchema, { rankId, userId, value, nickName, systemAvatar, avatarBox, extraParam });
  });
  return entries.reverse();
}
