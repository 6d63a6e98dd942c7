import { RichmanthingsModel as Thing } from '#config/generated/models';

export { Thing };

/** What a thing on a field does. */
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

/** Fires when a move ends there, or also when it passes. */
const PASSING_TRIGGER = 2;
/** From this level on the second list of prizes is drawn from. */
const SECOND_LIST_LEVEL = 15;

const { FORWARD_ONE, FORWARD_TWO, FORWARD_THREE, REWARD, LIMITED_TIME_REWARD } = MonopolyEventType;
const FORWARD: readonly number[] = [FORWARD_ONE, FORWARD_TWO, FORWARD_THREE];

export const canMove = ({ eventTime }: Thing): boolean => eventTime > 0;
export const triggersInPassing = ({ triggerType }: Thing): boolean => triggerType === PASSING_TRIGGER;
export const isBubble = ({ eventType }: Thing): boolean => eventType === REWARD || eventType === LIMITED_TIME_REWARD;
/** 0 for what does not send anybody forward. */
export const stepsOf = ({ eventType }: Thing): number => FORWARD.indexOf(eventType) + 1;

/** Bundles with their weights. */
export const prizesOf = (thing: Thing, level: number) =>
  (level >= SECOND_LIST_LEVEL ? thing.eventGift2 : thing.eventGift1).map((entry) => {
    const [bundle = '', weight] = entry.split('_');
    return { bundle, weight: Number(weight) };
  });
