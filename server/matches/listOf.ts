import { make } from '#schema/codec';
import { type RankEntry, RankEntrySchema } from '#schema/pb';
import { entryOf } from '../rank/requests';
import type { Request } from '../requests/Request';
import type { Contender } from './MatchRooms';

/** Entries of a match for the response to the game. */
export const listOf = (standings: readonly Contender[], request: Request): readonly RankEntry[] =>
  standings.map((each, i) => make(RankEntrySchema, { ...entryOf(each, i + 1, request), extraParam: each.extra ?? '' }));
