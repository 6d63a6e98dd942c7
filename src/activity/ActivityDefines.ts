export const ActivityEvent = {
  /** The player has joined the pass of an event. The order bar then checks its orders again. */
  PassCardParticipate: 'com.game.activity.passcard.participate',
} as const;

/** Number of groups that a player can choose from for a pass's ranking. */
export const NationalActivityGroupCount = 12;

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [ActivityEvent.PassCardParticipate]: undefined;
  }
}
