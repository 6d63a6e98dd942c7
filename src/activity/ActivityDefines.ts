export const ActivityEvent = {
  /** The player has joined the pass of an event: the order bar looks at its orders again. */
  PassCardParticipate: 'com.game.activity.passcard.participate',
} as const;

/** How many groups the choice of a pass's leaderboard offers. */
export const NationalActivityGroupCount = 12;

declare module '#framework/EventPayloads' {
  interface EventPayloads {
    [ActivityEvent.PassCardParticipate]: undefined;
  }
}
