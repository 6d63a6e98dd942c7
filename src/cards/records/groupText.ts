import { CardGroupRewardState, CardState } from '../CardDefine';

/**
 * The two lists in the text of a saved group. For example, "2100|1,3,0,0" means four cards: their states are 2, 1, 0
 * and 0, and the player has 1, 3, 0 and 0 copies.
 */
export interface GroupText {
  readonly cardStateList: readonly number[];
  readonly cardCountList: readonly number[];
}

export interface CardAmount {
  readonly state: CardState;
  readonly count: number;
}

export function parseGroupText(text = ''): GroupText {
  const [states = '', counts = ''] = text.split('|');
  return {
    cardStateList: [...states].map((digit) => Number.parseInt(digit, 10)),
    cardCountList: counts ? counts.split(',').map((count) => Number.parseInt(count, 10)) : [],
  };
}

/** True if the group's reward was claimed. This stays true when new cards are added to the group later. */
export const isRewardedText = ({ cardStateList }: GroupText): boolean =>
  cardStateList.some((digit) => digit >= CardGroupRewardState);

/**
 * Returns the state and the number of copies of the card at `index`. Cards that are missing in the text count as not
 * owned.
 */
export function amountAt({ cardStateList, cardCountList }: GroupText, index: number): CardAmount {
  const digit = cardStateList[index] || 0;
  const state = digit >= CardGroupRewardState ? digit - CardGroupRewardState : digit;
  return { state, count: cardCountList[index] || 0 };
}

/** Returns the text of a group for the save, or "" if the player owns none of its cards. */
export function writeGroupText(cards: readonly CardAmount[], isRewarded: boolean): string {
  if (cards.every(({ state }) => state === CardState.LOCKED)) return '';
  const digits = cards.map(({ state }) => state + (isRewarded ? CardGroupRewardState : 0));
  return `${digits.join('')}|${cards.map(({ count }) => count).join()}`;
}

interface SavedGroup {
  readonly groupId?: string;
  readonly data?: string;
}

/** Finds the saved group by its id. Very old saves have no ids, so there the index counts. */
export function savedGroupAt<Group extends SavedGroup>(
  saved: readonly Group[],
  id: string,
  index: number,
): Group | undefined {
  const groupAtIndex = saved[index];
  return saved.find(({ groupId }) => groupId === id) ?? (groupAtIndex?.groupId ? undefined : groupAtIndex);
}
