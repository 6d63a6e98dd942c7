export const ActivityEvent = {
  /** Dispatched when the player joins a pass, and again later while the pass is open. Nothing listens to it. */
  PassCardParticipate: 'com.game.activity.passcard.participate',
} as const;

/** Not used. */
export const NationalActivityGroupCount = 12;

declare module '#framework/hooks/EventPayloads' {
  interface EventPayloads {
    [ActivityEvent.PassCardParticipate]: undefined;
  }
}
