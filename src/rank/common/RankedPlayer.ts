import { isMe } from '#data/isMe';
import { PlayerManager } from '#data/PlayerManager';
import { i18nManager } from '#framework/texts/i18nManager';
import type { AvatarData } from '#framework/widgets/Avatar';

/**
 * A player in a ranking. Use `nameOf()` and `pictureOf()` to show the name and the avatar, because other players may
 * have entered anything.
 */
export interface RankedPlayer {
  /** The place, starting at 1. 0 if the player has none. */
  readonly rankId: number;
  readonly userId: string;
  readonly nickName: string;
  readonly avatarUrl: string;
  readonly systemAvatar: string;
  readonly avatarBox: string;
  readonly level: number;
  readonly value: number;
}

export function ownPlayer(rankId: number, value: number): RankedPlayer {
  const save = PlayerManager.instance?.userData;
  const { avatarUrl = '', sysAvatarId = '', avatarFrameId = '' } = save?.getAvatarData() ?? {};
  return {
    rankId,
    value,
    userId: save?.userId ?? '',
    nickName: save?.playerData.nickName || i18nManager.getLabel('UI_me'),
    level: save?.playerData.level ?? 1,
    avatarUrl,
    systemAvatar: sysAvatarId,
    avatarBox: avatarFrameId,
  };
}

/** Returns the data for an avatar. A picture URL that does not start with http or https is left out. */
export const pictureOf = ({ avatarUrl, systemAvatar, avatarBox }: RankedPlayer): AvatarData => ({
  sysAvatarId: systemAvatar,
  avatarUrl: isWebUrl(avatarUrl) ? avatarUrl : '',
  avatarFrameId: avatarBox,
});

/** White space, control characters, and characters that change the direction of the text. */
const INVISIBLE_CHARACTERS = /[\s\p{Cc}\u061c\u200e\u200f\u202a-\u202e\u2066-\u2069]+/gu;

/** Returns the name in one line. If it is empty, returns the user id, or "我" (me) for the player of this device. */
export const nameOf = ({ nickName, userId }: RankedPlayer): string =>
  nickName.replace(INVISIBLE_CHARACTERS, ' ').trim() || (isMe({ userId }) ? i18nManager.getLabel('UI_me') : userId);

const isWebUrl = (url: string): boolean => /^https?:\/\//i.test(url);
