import { randomElement } from '#framework/lists';
import { handlers } from '#server/requests/handlers';
import type { Household } from './GameEnvironment';

/** Seconds between two troubles. */
const CALM = 60;
/** Of the kinds of requests, the first answer to so many gets lost. */
const LOST = 1 / 4;
/** Of the visits, so many end in the middle of something. */
const SUDDEN = 1 / 3;

/** What the line does to somebody who plays on the way; `--cuts`. */
export class Cuts {
  readonly happened: string[] = [];
  /** The visit ends in the middle of something. */
  readonly isSudden = Math.random() < SUDDEN;
  private next = CALM * Math.random();

  constructor(
    private readonly household: Household,
    private readonly uid: string,
  ) {
    const { controls } = household.server;
    for (const mid of handlers.keys()) if (Math.random() < LOST) controls.loseNextAnswer(mid);
  }

  /** Errors that the game may log when its line is cut. */
  static explains(line: string): boolean {
    return /\[Socket|"code":2000\d|CODE_GOT_REWARD/.test(line);
  }

  /** Asked between two things that the player does, with the seconds that he has played. */
  async come(played: number): Promise<void> {
    if (played < this.next) return;
    this.next = played + CALM * (0.5 + Math.random());
    const { server } = this.household;
    const kinds: Readonly<Record<string, () => unknown>> = {
      cut: () => server.controls.cut(this.uid),
      'cut unseen': () => server.controls.cut(this.uid, true),
      'lost answer': () => server.controls.loseNextAnswer(),
      restart: () => server.restart(),
    };
    const names = Object.keys(kinds);
    const name = randomElement(names) ?? '';
    this.happened.push(`${played.toFixed(0)} ${name}`);
    await kinds[name]?.();
  }

  /** The player has reached the place where he is going. */
  end(): void {
    this.household.server.faults.clear();
  }
}
