import type { EventPlay, EventPlayContext } from '#activity/testing/EventPlayContext';
import { RichmanmapsModel, XmasStageModel } from '#config/generated/models';
import { Entry } from '#framework/Entry';
import type { ChristmasController } from './ChristmasController';
import { ChristmasData } from './ChristmasData';
import type { Trip } from './Trip';
import { type Throw, TripBoard, type TripMatch } from './TripBoard';
import { TripMap } from './TripMap';
import { MonopolyEventType } from './things';

/** Types of objects that `OfflineTrip` tries to reach with a chosen number, the best type first. */
const CHOSEN_THROW_TARGETS: readonly number[] = [
  MonopolyEventType.LIMITED_TIME_SCORE,
  MonopolyEventType.LIMITED_TIME_REWARD,
  MonopolyEventType.REWARD,
  MonopolyEventType.DOUBLE_DICE,
];

/** The bot waits at most this many times for other players, and each time for this many seconds. */
const SEARCH_CHECKS = 5;
/** In a match on the server, the bot chooses this number for a throw that it has won. */
const LUCKY_FACE = 6;

/**
 * Matches without a server and without other players. The player gets the rewards on the board, but none for a place.
 */
export class OfflineTrip implements TripMatch {
  readonly record = new ChristmasData();
  readonly dice: number[] = [0];
  private board: TripBoard;

  private constructor(
    private readonly maps: ReadonlyMap<string, TripMap>,
    readonly level: number,
  ) {
    this.board = this.begin();
  }

  static async start(level: number): Promise<OfflineTrip> {
    const names = [...new Set(RichmanmapsModel.modelsArray.map(({ mapsType }) => mapsType))];
    const maps = await Promise.all(names.map(async (name) => [name, await TripMap.load(name)] as const));
    return new OfflineTrip(new Map(maps), level);
  }

  /** Number of finished matches. */
  get matches(): number {
    return this.dice.length - 1;
  }

  get target(): number {
    const rows = XmasStageModel.modelsArray;
    return rows[Math.min(this.matches, rows.length - 1)]?.target ?? 0;
  }

  isTaken(): boolean {
    return false;
  }

  throwDice(): void {
    this.dice[this.matches] = (this.dice[this.matches] ?? 0) + 1;
    this.finishThrow(this.board.throwDice());
  }

  private finishThrow(_thrown: Throw): void {
    this.board.moveObjects();
    if (this.record.matchScore >= this.target) {
      this.dice.push(0);
      this.board = this.begin();
    } else if (this.record.luckyDice) {
      this.record.luckyDice = false;
      this.finishThrow(this.board.throwFace(this.bestFace()));
    }
  }

  private bestFace(): number {
    const faces = [1, 2, 3, 4, 5, 6].map((face) => {
      const kind =
        this.board.thingAt(this.board.map.nextFields(this.record.selfGridId, face).at(-1) ?? '')?.eventType ?? 0;
      const index = CHOSEN_THROW_TARGETS.indexOf(kind);
      return { face, wish: index < 0 ? CHOSEN_THROW_TARGETS.length : index };
    });
    return faces.sort((a, b) => a.wish - b.wish || b.face - a.face)[0]?.face ?? 6;
  }

  private begin(): TripBoard {
    this.record.onMatchStart();
    const rows = RichmanmapsModel.modelsArray;
    const row = rows[this.matches % rows.length];
    const map = this.maps.get(row?.mapsType ?? '');
    if (!row || !map) throw new Error('The tables have no map for this match of the dice trip.');
    return new TripBoard(map, row.groundThing, this);
  }
}

const trips = new WeakMap<ChristmasController, OfflineTrip>();

/** Throws the player's dice. If the player can't join a match on the server, plays an `OfflineTrip` instead. */
export const play: EventPlay = async (run) => {
  const rules = Entry.getController('ChristmasController');
  if (!rules) throw new Error('The code of the dice trip is not loaded.');
  if (rules.trip.state !== 'away' || (await rules.trip.match.join())) return playWithServer(rules.trip, run);
  const trip = trips.get(rules) ?? (await OfflineTrip.start(rules.trip.level));
  trips.set(rules, trip);
  while (rules.consumeNormalDice()) trip.throwDice();
  return {
    dice: trip.dice.reduce((sum, count) => sum + count, 0),
    trips: trip.matches,
    points: trip.record.matchScore,
  };
};

/** Plays one match after another with the players that the server has found. */
async function playWithServer(trip: Trip, run: EventPlayContext) {
  let dice = 0;
  for (let looks = 0; looks < SEARCH_CHECKS; ) {
    if (trip.state === 'searching') {
      looks++;
      await run.wait(SEARCH_CHECKS);
    } else if (trip.state === 'over') {
      if ((await trip.claim()).outcome !== 'granted') break;
    } else if (trip.state === 'away') {
      if (!(await trip.match.join())) break;
    } else if (!trip.board) {
      if (!(await trip.loadMatch())) break;
      await trip.open();
    } else if (trip.record.luckyDice) trip.throwFace(LUCKY_FACE);
    else if (trip.throwDice()) dice++;
    else break;
  }
  return { dice, match: trip.record.rewardCnt, points: trip.record.matchScore };
}
