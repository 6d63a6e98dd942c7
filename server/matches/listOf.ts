import { make } from '#schema/codec';
import { type RankEntry, RankEntrySchema } from '#schema/pb';
import { entryOf } from '../rank/requests';
import type { Request } from '../requests/Request';
import type { Contender } from './MatchRooms';

/**
 * Converts the players of a match into list entries for the response. The game must sort them. If `hasPlaces` is false,
 * the entries contain no places, but players with equal scores are listed in the right order.
 */
export function listOf(standings: readonly Contender[], request: Request, hasPlaces = false): readonly RankEntry[] {
  const entries = standings.map((each, i) => {
    const { userId, value, nickName, systemAvatar, avatarBox } = entryOf(each, i + 1, request);
    const place = hasPlaces && { rankId: i + 1 };
    return make(RankEntrySchema, {
      userId,
      value,
      nickName,
      systemAvatar,
      avatarBox,
      extraParam: each.extra,
      ...place,
    });
  });
  return hasPlaces ? entries.reverse() : entries.sort((a, b) => a.value - b.value);
}
