import { isMe } from '#data/isMe';
import { shortenName } from '#framework/shortenName';
import type { TownPlayer } from './lastLook';

/** Their names stand in two colours. */
const [OWN, OTHERS] = [0x8354a1, 0xdb5284];
export const inkOf = (player: Pick<TownPlayer, 'userId'>): number => (isMe(player) ? OWN : OTHERS);

/** Names on the road and in lists have room for so many signs. */
const SIGNS = 4;

export const calledInShort = ({ userName }: Pick<TownPlayer, 'userName'>, more = ''): string =>
  shortenName(userName, SIGNS, more);
