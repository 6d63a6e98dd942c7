import { make } from '#schema/codec';
import { type RankEntry, RankEntrySchema } from '#schema/pb';
import { entryOf } from '../rank/requests';
import type { Request } from '../requests/Request';
import type { Contender } from './MatchRooms';

/** Converts the players of a match into list entries for the response. */
export const listOf = (standings: readonly Contender[], request: Request): readonly RankEntry[] =>
  standings.map((each, i) => make(RankEntrySchema, { ...entryOf(each, i + 1, request), extraParam: each.extra ?? '' }));
