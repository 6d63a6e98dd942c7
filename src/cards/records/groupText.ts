import { CardGroupRewardState, CardState } from '../CardDefine';

/** The saved text of a group, "2100|1,3,0,0": a digit for each card, then how many there are of each. */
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

/** The reward of the whole group was taken. Cards that joined it later are still missing. */
export const isRewardedText = ({ cardStateList }: GroupText): boolean =>
  cardStateList.some((digit) => digit >= CardGroupRewardState);

/** The card at a place; what the text does not know is missing. */
export function amountAt({ cardStateList, cardCountList }: GroupText, place: number): CardAmount {
  const digit = cardStateList[place] || 0;
  const state = digit >= CardGroupRewardState ? digit - CardGroupRewardState : digit;
  return { state, count: cardCountList[place] || 0 };
}

/** Empty while no card is owned. */
export function writeGroupText(cards: readonly CardAmount[], isRewarded: boolean): string {
  if (cards.every(({ state }) => state === CardState.LOCKED)) return '';
  const digits = cards.map(({ state }) => state + (isRewarded ? CardGroupRewardState : 0));
  return `${digits.join('')}|${cards.map(({ count }) => count).join()}`;
}

interface SavedGroup {
  readonly groupId?: string;
  readonly data?: string;
}

/** A saved group is known by its id; very old saves know only its place. */
export function savedGroupAt<Group extends SavedGroup>(
  saved: readonly Group[],
  id: string,
  place: number,
): Group | undefined {
  const atPlace = saved[place];
  return saved.find(({ groupId }) => groupId === id) ?? (atPlace?.groupId ? undefined : atPlace);
}
