import { PlayerManager } from '#data/PlayerManager';
import type { TownPlayer } from './lastLook';

export const isMe = ({ userId }: Pick<TownPlayer, 'userId'>): boolean =>
  userId === PlayerManager.instance?.userData.userId;

/** Their names stand in two colours. */
const [OWN, OTHERS] = [0x8354a1, 0xdb5284];
export const inkOf = (player: Pick<TownPlayer, 'userId'>): number => (isMe(player) ? OWN : OTHERS);

/** Names on the road and in lists have room for so many signs. */
const SIGNS = 4;

export function shortName({ userName }: Pick<TownPlayer, 'userName'>, more = ''): string {
  const signs = [...userName];
  return signs.length > SIGNS ? signs.slice(0, SIGNS).join('') + more : userName;
}
