/** What bots need to know of a live event: "play.ts" in its folder exports a `play`. */
export interface EventPlayContext {
  /** Lets time pass for whoever must wait in the event. */
  wait(seconds: number): Promise<void>;
}

/** How far the player has come, for the designers' tables. */
export type ProgressReport = Readonly<Record<string, number>>;

/** Does what a player does who looks into the event during a visit: spends what he has, takes what is due. */
export type EventPlay = (run: EventPlayContext) => ProgressReport | Promise<ProgressReport>;
