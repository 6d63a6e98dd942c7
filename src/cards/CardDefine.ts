/** Kind of album to which a group, a card or a card box belongs. */
export enum CardMatchType {
  NONE = 0,
  /** Permanent album, available in all seasons. */
  MAIN = 1,
  /** Album of one season. */
  MATCH = 2,
}

/** Rarity of a card, which decides its background. */
export enum CardType {
  NORMAL = 0,
  SILVER = 1,
  GOLD = 2,
}

/** State of a card (not owned, owned, energy claimed) or of a group of cards (closed, open, reward claimed). */
export enum CardState {
  LOCKED = 0,
  UNLOCK = 1,
  REWARD = 2,
}

/** Tabs of the album page: the current season, or the permanent albums. */
export enum CardGroupSelectType {
  MATCH = 0,
  MAIN = 1,
}

export enum CardBgColor {
  NONE = 0,
  GREEN = 1,
  BLUE = 2,
  PURPLE = 3,
  ORANGE = 4,
  BROWN = 5,
  PINK = 6,
}

/** Values of `groupLevel` for the groups of the chef event and of commissions. */
export enum ActCardGroupLevel {
  CHEF = 11,
  ENTRUST = 12,
}

/** If the reward of a group was claimed, this number is added to the state of each of its cards in the saved text. */
export const CardGroupRewardState = 5;
export const CardSingleMoonGetStarCount = 10;
/** Seconds of one animation frame. */
export const AnimFrameTime = 1 / 30;

export const SingleCardViewPrefabPath = 'remote/-card/singlecard/single_card_view';
export const MatchRecordAtlasPath = 'remote/-card/-atlas/-match/-record/';
export const MatchRecordAtlasName = 'card_record';
export const MatchIntroAtlasPath = 'remote/-card/-atlas/-match/-intro/';
export const MatchIntroAtlasName = 'card_intro';

export function cardTypeOf(level: number): CardType {
  if (level === 5) return CardType.GOLD;
  return level === 3 || level === 4 ? CardType.SILVER : CardType.NORMAL;
}
