/*
 * Sets the colour of a card's name by card type; Record requires an entry for every type.
 */
import { CardType } from '../CardDefine';

export const cardNameColor: Readonly<Record<CardType, number>> = {
  [CardType.NORMAL]: 0xa08b79,
  [CardType.SILVER]: 0x5196a3,
  [CardType.GOLD]: 0xa85c01,
};
