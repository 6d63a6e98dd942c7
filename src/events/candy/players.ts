/*
 * Decides how players' names look in the town: the player's own name gets its own color, and names
 * are shortened with a limit of 4.
 */
import { isMe } from '#data/isMe';
import { shortenName } from '#framework/texts/shortenName';
import type { TownPlayer } from './shownTownStore';

const [OWN_NAME_COLOR, OTHER_NAME_COLOR] = [0x8354a1, 0xdb5284];
export const nameColorOf = (player: Pick<TownPlayer, 'userId'>): number =>
  isMe(player) ? OWN_NAME_COLOR : OTHER_NAME_COLOR;

const MAX_NAME_LENGTH = 4;

export const shortNameOf = ({ userName }: Pick<TownPlayer, 'userName'>, more = ''): string =>
  shortenName(userName, MAX_NAME_LENGTH, more);
