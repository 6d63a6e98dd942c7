/** The album to which a group, a card or a card box belongs. */
export enum CardMatchType {
  NONE = 0,
  /** The album of the main line, which never ends. */
  MAIN = 1,
  /** The album of a season. */
  MATCH = 2,
}

/** How rare a card looks. */
export enum CardType {
  NORMAL = 0,
  SILVER = 1,
  GOLD = 2,
}

/** Of a card: never owned, owned, its energy taken. Of a group: not open yet, open, its reward taken. */
export enum CardState {
  LOCKED = 0,
  UNLOCK = 1,
  REWARD = 2,
}

/** The two pages of the card screen. */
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

/** Levels of main groups that belong to an activity; all of these lie above 10. */
export enum ActCardGroupLevel {
  CHEF = 11,
  ENTRUST = 12,
}

/** Added to the state of each card in the saved text of a group whose reward was taken. */
export const CardGroupRewardState = 5;
/** Stars that fly from each pip of a new card, times its level; for the eye only. */
export const CardSingleMoonGetStarCount = 10;
/** Seconds; the beat of the album's staggered movements. */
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
