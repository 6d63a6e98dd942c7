export const ActivityEvent = {
  /** Dispatched when the player takes part in a pass. */
  PassCardParticipate: 'com.game.activity.passcard.participate',
} as const;

/** Not used. The game loads the number of groups in a ranking from the server. */
export const NationalActivityGroupCount = 12;

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [ActivityEvent.PassCardParticipate]: undefined;
  }
}
