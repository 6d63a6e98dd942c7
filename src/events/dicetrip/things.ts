import { RichmanthingsModel as Thing } from '#config/generated/models';

export { Thing };

/** The effects of objects on the board. */
export enum MonopolyEventType {
  LUCKY_DICE = 101,
  ROLL_AGAIN = 102,
  DOUBLE_DICE = 103,
  FORWARD_ONE = 104,
  FORWARD_TWO = 105,
  FORWARD_THREE = 106,
  LIMITED_TIME_REWARD = 107,
  LIMITED_TIME_SCORE = 108,
  END_SCORE = 109,
  REWARD = 110,
}

/** Value of `triggerType` for objects that also have their effect when a player only passes them. */
const PASSING_TRIGGER = 2;
/** From this player level on, the rewards come from `eventGift2` instead of `eventGift1`. */
export const SECOND_LIST_LEVEL = 15;

const { FORWARD_ONE, FORWARD_TWO, FORWARD_THREE, REWARD, LIMITED_TIME_REWARD } = MonopolyEventType;
const FORWARD: readonly number[] = [FORWARD_ONE, FORWARD_TWO, FORWARD_THREE];

export const canMove = ({ eventTime }: Thing): boolean => eventTime > 0;
export const triggersInPassing = ({ triggerType }: Thing): boolean => triggerType === PASSING_TRIGGER;
export const isBubble = ({ eventType }: Thing): boolean => eventType === REWARD || eventType === LIMITED_TIME_REWARD;
/** Number of fields that the object moves a player forward. 0 if it does not. */
export const stepsOf = ({ eventType }: Thing): number => FORWARD.indexOf(eventType) + 1;

/** Returns the reward bundles that the object can give at this player level, and their weights for the random draw. */
export const rewardsOf = (thing: Thing, level: number) =>
  (level >= SECOND_LIST_LEVEL ? thing.eventGift2 : thing.eventGift1).map((entry) => {
    const [bundle = '', weight] = entry.split('_');
    return { bundle, weight: Number(weight) };
  });
