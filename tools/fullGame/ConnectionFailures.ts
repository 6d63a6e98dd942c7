import { randomElement } from '#framework/lists';
import { handlers } from '#server/requests/handlers';
import type { GameEnvironment } from './GameEnvironment';

/** Seconds between two troubles. */
const SECONDS_BETWEEN_FAILURES = 60;
/** Of the kinds of requests, the first answer to so many gets lost. */
const LOST_ANSWER_SHARE = 1 / 4;
/** Of the visits, so many end in the middle of something. */
const ABRUPT_END_SHARE = 1 / 3;

/** What the line does to somebody who plays on the way; `--cuts`. */
export class ConnectionFailures {
  readonly happened: string[] = [];
  /** The visit ends in the middle of something. */
  readonly endsAbruptly = Math.random() < ABRUPT_END_SHARE;
  private nextFailure = SECONDS_BETWEEN_FAILURES * Math.random();

  constructor(
    private readonly environment: GameEnvironment,
    private readonly uid: string,
  ) {
    const { controls } = environment.server;
    for (const mid of handlers.keys()) if (Math.random() < LOST_ANSWER_SHARE) controls.loseNextAnswer(mid);
  }

  /** Errors that the game may log when its line is cut. */
  static isExpectedError(line: string): boolean {
    return /\[Socket|"code":2000\d|CODE_GOT_REWARD/.test(line);
  }

  /** Asked between two things that the player does, with the seconds that he has played. */
  async failIfDue(playedSeconds: number): Promise<void> {
    if (playedSeconds < this.nextFailure) return;
    this.nextFailure = playedSeconds + SECONDS_BETWEEN_FAILURES * (0.5 + Math.random());
    const { server } = this.environment;
    const failures: Readonly<Record<string, () => unknown>> = {
      cut: () => server.controls.cut(this.uid),
      'cut unseen': () => server.controls.cut(this.uid, true),
      'lost answer': () => server.controls.loseNextAnswer(),
      restart: () => server.restart(),
    };
    const names = Object.keys(failures);
    const name = randomElement(names) ?? '';
    this.happened.push(`${playedSeconds.toFixed(0)} ${name}`);
    await failures[name]?.();
  }

  /** The player has reached the place where he is going. */
  end(): void {
    this.environment.server.faults.clear();
  }
}
