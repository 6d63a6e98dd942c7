import { randomElement } from '#framework/utils/lists';
import { handlers } from '#server/requests/handlers';
import type { GameEnvironment } from './GameEnvironment';

/** Average time between two failures. */
const SECONDS_BETWEEN_FAILURES = 60;
/** Share of the request types whose first answer is lost. */
const LOST_ANSWER_SHARE = 1 / 4;
/** Share of the pages that end without waiting for answers of the server. */
const ABRUPT_END_SHARE = 1 / 3;

/** Causes random connection failures on one page. Used by `npm run test:soak -- --days 30 --cuts`. */
export class ConnectionFailures {
  readonly happened: string[] = [];
  /** True if this page ends without waiting for answers of the server. */
  readonly endsAbruptly = Math.random() < ABRUPT_END_SHARE;
  private nextFailure = SECONDS_BETWEEN_FAILURES * Math.random();

  constructor(
    private readonly environment: GameEnvironment,
    private readonly uid: string,
  ) {
    const { controls } = environment.server;
    for (const mid of handlers.keys()) if (Math.random() < LOST_ANSWER_SHARE) controls.loseNextResponse(mid);
  }

  /** True for an error that the game may log after a connection failure. */
  static isExpectedError(line: string): boolean {
    return /\[Socket|\bcode"?: ?2000\d|CODE_GOT_REWARD/.test(line);
  }

  /** Causes a failure if it is time for the next one. `playedSeconds` is the time since the page was opened. */
  async failIfDue(playedSeconds: number): Promise<void> {
    if (playedSeconds < this.nextFailure) return;
    this.nextFailure = playedSeconds + SECONDS_BETWEEN_FAILURES * (0.5 + Math.random());
    const { server } = this.environment;
    const failures: Readonly<Record<string, () => unknown>> = {
      cut: () => server.controls.cutConnection(this.uid),
      'cut unseen': () => server.controls.cutConnection(this.uid, true),
      'lost answer': () => server.controls.loseNextResponse(),
      restart: () => server.restart(),
    };
    const names = Object.keys(failures);
    const name = randomElement(names) ?? '';
    this.happened.push(`${playedSeconds.toFixed(0)} ${name}`);
    await failures[name]?.();
  }

  /** Cancels the failures that have not happened yet, so that the visit can end. */
  end(): void {
    this.environment.server.faults.clear();
  }
}
