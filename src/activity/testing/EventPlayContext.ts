/**
 * What a bot can use to play a live event. "play.ts" in the event's folder exports a function `play` of the type
 * `EventPlay`.
 */
export interface EventPlayContext {
  /** Lets game time pass, for example until an event item is ready. */
  wait(seconds: number): Promise<void>;
}

/** Progress in the event, as numbers with names. */
export type ProgressReport = Readonly<Record<string, number>>;

/** Plays one visit to the event, and returns the player's progress. */
export type EventPlay = (run: EventPlayContext) => ProgressReport | Promise<ProgressReport>;
