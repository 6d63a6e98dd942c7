/*
 * Lets many simulated players save and open rankings on one server, and measures how long the
 * answers take. Two messages from the parent process drive it: the first brings the options and
 * makes the players join one after another, the second starts the timed part. Each player then
 * runs its own loops and collects waits and lost answers in its own fields, which are merged into
 * one report at the end.
 */
import { make } from '#schema/codec';
import { EnActivityType as Event, EnRankType as List, NcGetActivityRankSchema } from '#schema/pb';
import { readPart } from '#server/save/readPart';
import { splitSave } from '#server/save/saveParts';
import { TestPlayer, uploadOf } from '#server/testing/TestPlayer';

export interface LoadTestOptions {
  readonly address: string;
  readonly players: number;
  readonly looks: boolean;
  readonly seconds: number;
}

/** Milliseconds until each answer, and the number of requests without a valid answer. */
export interface LoadTestReport {
  readonly saves: readonly number[];
  readonly looks: readonly number[];
  readonly lost: number;
}

const SAVE_INTERVAL_MS = 4000;
const LIST_INTERVAL_MS = 20_000;
const ANSWER_TIMEOUT_MS = 60_000;
const RANKINGS = [
  { type: Event.ACTIVITY_TYPE_NEW_RANK, rankType: List.RANK_TYPE_WEEK },
  { type: Event.ACTIVITY_TYPE_NEW_RANK, rankType: List.RANK_TYPE_TOTAL },
  { type: Event.ACTIVITY_TYPE_MAIN_PASS_CARD, rankType: List.RANK_TYPE_TOTAL },
] as const;

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** A player who saves regularly, and can also open rankings. */
class LoadPlayer {
  readonly saves: number[] = [];
  readonly looks: number[] = [];
  lost = 0;
  private version = 1;
  private stars = Math.floor(Math.random() * 500);
  private listIndex = 0;
  private parts = new Map<number, Uint8Array>();

  constructor(private readonly player: TestPlayer) {}

  /**
   * Must finish before `play`, because `save` counts up from the version that is read here.
   * Without stored data, `parts` stays empty. The wait for this first save is not recorded, but a
   * failure adds to `lost`.
   */
  async begin(): Promise<this> {
    const { data, version } = await this.player.save();
    if (data) this.parts = splitSave(data);
    this.version = version;
    await this.save();
    return this;
  }

  async play(until: number, looks: boolean): Promise<void> {
    await Promise.all([
      this.every(SAVE_INTERVAL_MS, until, () => this.save().then((wait) => this.saves.push(wait))),
      looks && this.every(LIST_INTERVAL_MS, until, () => this.look().then((wait) => this.looks.push(wait))),
    ]);
  }

  private async every(milliseconds: number, until: number, act: () => Promise<unknown>): Promise<void> {
    // The random first delay, up to 4 seconds for saves, keeps the players from all sending at the
    // same moment.
    await pause(Math.random() * milliseconds);
    while (Date.now() < until) {
      const next = Date.now() + milliseconds;
      await act();
      // The interval counts from the start of `act`: after an answer in 300 ms, a save loop pauses
      // for 3700 ms. If the answer took longer than the interval, the difference is negative and
      // the timer fires almost at once, so the requests of one loop never overlap.
      await pause(next - Date.now());
    }
  }

  private save(): Promise<number> {
    this.version += 1;
    this.stars += Math.floor(Math.random() * 3);
    const playerData = readPart(this.parts, 'playerData');
    Object.assign(playerData, { version: this.version, totalBornStar: this.stars, hasSetTotalStar: true });
    const resourceData = readPart(this.parts, 'resourceData');
    const activityId = this.idOf(Event.ACTIVITY_TYPE_MAIN_PASS_CARD);
    const passCardData = { passCardDatas: [{ activityId, exp: this.stars }] };
    return this.ask(uploadOf(this.version, { playerData, resourceData, passCardData }));
  }

  private look(): Promise<number> {
    // Takes the rankings in turn: 0, 1, 2, then 0 again.
    const { type, rankType } = RANKINGS[this.listIndex++ % RANKINGS.length] ?? RANKINGS[0];
    return this.ask(make(NcGetActivityRankSchema, { activityId: this.idOf(type), rankType, pageCount: 50 }));
  }

  private idOf(type: Event): string {
    return this.player.state?.activityList.find((event) => event.type === type)?.activityId ?? '';
  }

  private async ask(message: { readonly $typeName: string }): Promise<number> {
    const began = performance.now();
    const reply = await this.player.sendRequest(message, {}, ANSWER_TIMEOUT_MS);
    // A missing reply and an error code both count as lost, and the time is returned in either
    // case.
    if (!reply || reply.bodies[0]?.errCode) this.lost += 1;
    return performance.now() - began;
  }
}

const send = (told: object) => process.send?.(told);

process.once('message', async ({ address, players, looks, seconds }: LoadTestOptions) => {
  const all: LoadPlayer[] = [];
  for (let each = 0; each < players; each++) {
    all.push(await new LoadPlayer(await new TestPlayer(address).join()).begin());
  }
  // Listens before the empty message below reports readiness, so that a quick start signal is not
  // missed.
  process.once('message', async () => {
    const until = Date.now() + seconds * 1000;
    await Promise.all(all.map((player) => player.play(until, looks)));
    const report: LoadTestReport = {
      saves: all.flatMap((player) => player.saves),
      looks: all.flatMap((player) => player.looks),
      lost: all.reduce((sum, player) => sum + player.lost, 0),
    };
    send(report);
  });
  send({});
});
