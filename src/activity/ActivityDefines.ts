export const ActivityEvent = {
  /** Dispatched when the player joins a pass, and at each later start of the game while the pass is open. */
  PassCardParticipate: 'com.game.activity.passcard.participate',
} as const;

/** Not used. */
export const NationalActivityGroupCount = 12;

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [ActivityEvent.PassCardParticipate]: undefined;
  }
}
