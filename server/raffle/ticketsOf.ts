import { isOwned, PassReward, type Track } from '#pass/PassReward';
import { EnErrorCode } from '#schema/apiMsg';
import {
  EnRewardType,
  EnValentineLevelType as Kind,
  type PassCardData,
  type RewardItem,
  type SceneData,
} from '#schema/pb';
import type { GameTables } from '../GameTables';
import { Refusal } from '../Refusal';
import { readPart } from '../save/readPart';
import type { SaveParts } from '../save/saveParts';
import type { LiveEvent } from '../World';

const TRACKS: Readonly<Partial<Record<Kind, Track>>> = {
  [Kind.VALENTINE_LEVEL_NORMAL_PASS]: PassReward.Normal,
  [Kind.VALENTINE_LEVEL_MIDDLE_PASS]: PassReward.Middle,
  [Kind.VALENTINE_LEVEL_HEIGHT_PASS]: PassReward.High,
};

/** The event whose pass and room give tickets. */
export type TicketEvent = Pick<LiveEvent, 'activityId' | 'activityParam'>;

interface TicketSources {
  readonly event: TicketEvent;
  readonly passes: readonly PassCardData[];
  readonly rooms: readonly SceneData[];
  readonly tables: GameTables;
}

export const readTicketSources = (parts: SaveParts, event: TicketEvent, tables: GameTables): TicketSources => ({
  event,
  passes: readPart(parts, 'passCardData').passCardDatas,
  rooms: readPart(parts, 'actSceneData').datas,
  tables,
});

export const ticketsIn = (rewards: readonly RewardItem[] = []): number =>
  rewards
    .filter(({ type }) => type === EnRewardType.REWARD_TYPE_LOVER_REWARD_TICKET)
    .reduce((sum, { amount }) => sum + amount, 0);

/** True if the tickets of this type come from a paid track of the pass. */
export const isPaidFor = (kind: Kind): boolean =>
  kind === Kind.VALENTINE_LEVEL_MIDDLE_PASS || kind === Kind.VALENTINE_LEVEL_HEIGHT_PASS;

/** Number of tickets that a level gives. Throws if the player has not reached the level. */
export function ticketsOf(kind: Kind, level: string, sources: TicketSources): number {
  const track = TRACKS[kind];
  if (track !== undefined) return ticketsOfPass(track, level, sources);
  return kind === Kind.VALENTINE_LEVEL_BUILD ? ticketsOfRoom(Number(level), sources) : 0;
}

function ticketsOfPass(track: Track, level: string, { event, passes: records, tables }: TicketSources): number {
  const rows = tables.rows('valentinePasss');
  const index = rows.findIndex(({ id }) => id === level);
  const row = rows[index];
  if (!row) return 0;
  const bundles = {
    [PassReward.Normal]: row.normalGift,
    [PassReward.Middle]: row.xiaokelaoGift,
    [PassReward.High]: row.kelaoGift,
  };
  const record = records.find((each) => each.activityId === event.activityId);
  if (!record || index >= (record.levels ?? 1) || !isOwned(record, track))
    throw notReached(`level ${level} of track ${track}`);
  return ticketsIn(tables.bundle(String(bundles[track])));
}

/**
 * Returns the number of tickets for a reward of the event's room. Counts the next piece of furniture as built, because
 * the game requests the tickets before it builds the piece.
 */
function ticketsOfRoom(position: number, { event, rooms, tables }: TicketSources): number {
  const [roomId = ''] = event.activityParam.split(',');
  const room = tables.row('vipareas', roomId);
  const bundle = room?.unlockreward[position];
  if (!room || !bundle) return 0;
  const built = rooms.find((each) => each.roomId === roomId)?.unlockObjects.length ?? 0;
  if (built + 1 < Number(room.unlockprogress[position])) throw notReached(`reward ${position} of room ${roomId}`);
  return ticketsIn(tables.bundle(bundle));
}

const notReached = (what: string): Refusal => new Refusal(EnErrorCode.CODE_INVALID_PARAM, `${what} is not reached`);
