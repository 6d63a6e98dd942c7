export const ActivityEvent = {
  /** Dispatched when the player has joined the pass of an event. */
  PassCardParticipate: 'com.game.activity.passcard.participate',
} as const;

/** Number of groups that a player can choose from for a pass's ranking. */
export const NationalActivityGroupCount = 12;

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [ActivityEvent.PassCardParticipate]: undefined;
  }
}
