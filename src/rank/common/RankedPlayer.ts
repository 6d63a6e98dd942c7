import { PlayerManager } from '#data/PlayerManager';
import { i18nManager } from '#framework/i18nManager';
import type { AvatarData } from '#framework/widgets/Avatar';

/** One player of a ranking, as servers tell of him. Name and picture are what somebody else has typed. */
export interface RankedPlayer {
  /** The place, from 1; 0 for one who has none. */
  readonly rankId: number;
  readonly userId: string;
  readonly nickName: string;
  readonly avatarUrl: string;
  readonly systemAvatar: string;
  readonly avatarBox: string;
  readonly level: number;
  readonly value: number;
}

/** The player himself, as the lists show others. */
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

/** Only pictures of the web are fetched for others; everybody else wears the default. */
export const pictureOf = ({ avatarUrl, systemAvatar, avatarBox }: RankedPlayer): AvatarData => ({
  sysAvatarId: systemAvatar,
  avatarUrl: isWebUrl(avatarUrl) ? avatarUrl : '',
  avatarFrameId: avatarBox,
});

/** Breaks of lines, and signs that turn the letters behind them. */
const INVISIBLE_CHARACTERS = /[\s\p{Cc}\u061c\u200e\u200f\u202a-\u202e\u2066-\u2069]+/gu;

/** One line, for a label that cuts what is too long. */
export const nameOf = ({ nickName, userId }: RankedPlayer): string =>
  nickName.replace(INVISIBLE_CHARACTERS, ' ').trim() || userId;

const isWebUrl = (url: string): boolean => /^https?:\/\//i.test(url);
