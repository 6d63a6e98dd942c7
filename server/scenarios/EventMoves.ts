import type { RunRecord } from '#activity/BaseActivityController';
import type { EventPlay } from '#activity/testing/EventPlayContext';
import type { ISerializationModel } from '#data/models/ISerializationModel';
import { BANGERS_PER_WHIP } from '#events/yearseve/whip';
import type { YearsEveController } from '#events/yearseve/YearsEveController';
import type { YearsEveData } from '#events/yearseve/YearsEveData';
import { jsonOf } from '#hosts/headless/contentFiles';
import { openEvents } from '#tools/openEvents';
import { foldersOf, playedEvents, playsOf } from '#tools/soak/eventPlays';
import type { GamePage } from './GamePage';

/** Id of a producer on the main board that drops `WHEAT`. */
const PRODUCER = '10111';
const WHEAT = '10001';
/** Player level that is set for the event bots. */
const LEVEL = 20;

/** Lets the bots of live events play, and remembers the progress that the save must contain. */
export class EventMoves {
  /** Event runs for the bots. The test must set them on the server, too. */
  readonly runs = openEvents(playedEvents.join()) ?? [];
  private plays: readonly EventPlay[] = [];
  private read: () => Readonly<Record<string, unknown>> = () => ({});
  private expected = '';
  private isOver = false;

  /** Loads the rules of the events. Call this for each new page, because pages do not share modules. */
  async open({ game, save, controllers }: GamePage): Promise<void> {
    const { ActivityManager } = await import('#activity/ActivityManager');
    const { ActivityCtrlManager } = await import('#activity/ActivityCtrlManager');
    const { BaseActivityController } = await import('#activity/BaseActivityController');
    const { ControllerNames } = await import('#framework/classes/decorators');
    const { classByName } = await import('#framework/classes/registry');
    const { features } = await import('#game/generated/features');
    const folders = playedEvents.flatMap(foldersOf);
    await Promise.all(features.filter(({ name }) => folders.includes(name)).map(({ load }) => load()));
    const { AssetsManager } = await import('#framework/assets/AssetsManager');
    const { JsonAsset } = await import('#engine/assets/assets');
    const assets = game.Entry.instance?.addManager(AssetsManager);
    if (assets) assets.loadJsonAsync = async (path) => new JsonAsset(path, await jsonOf(path)).addRef();
    save.userData.playerData.level = LEVEL;
    ActivityManager.data = this.runs;
    game.Entry.instance?.addManager(ActivityManager);
    const starts = game.Entry.instance?.addManager(ActivityCtrlManager);
    const events = ControllerNames.flatMap((name) => {
      const Type = classByName(name) as (new () => object) | undefined;
      const event = Type?.prototype instanceof BaseActivityController && new Type();
      if (!(event instanceof BaseActivityController)) return [];
      controllers.set(name, event);
      return event;
    });
    // Needed for the event in which the bot furnishes a room.
    const { RoomViewController } = await import('#rooms/RoomViewController');
    controllers.set('RoomViewController', new RoomViewController());
    starts?.onGameStart();
    for (const event of events) event.gameStart();
    this.plays = await Promise.all(playedEvents.flatMap(playsOf).map((load) => load()));
    this.read = () => Object.fromEntries(events.map(({ activityType, record }) => [activityType, toPlain(record)]));
    this.isOver = false;
    this.expected ||= JSON.stringify(this.read());
  }

  /** Called when the page can no longer save. Later progress is not expected in the save. */
  end(): void {
    this.updateExpected();
    this.isOver = true;
  }

  /** Reports five produced items to the events, then lets the event bots play. */
  async move(): Promise<void> {
    const { itemProduced: produced } = await import('#board/boardMoments');
    const { BornResult } = await import('#board/rules/BornResult');
    const { newItem } = await import('#board/items/newItem');
    const { BoardType } = await import('#framework/constants/BoardType');
    for (let tap = 0; tap < 5; tap++) {
      const result = BornResult.success.setBornItem(newItem(WHEAT));
      result.producerId = PRODUCER;
      produced.emit(result, { x: 0, y: 0 }, BoardType.MAIN);
    }
    for (const play of this.plays) await play({ wait: async () => {} });
    this.updateExpected();
  }

  /** Exchanges firecrackers for a sign of the zodiac on the server. */
  async exchangeFirecrackers({ controllers }: GamePage): Promise<void> {
    const prayer = controllers.get('YearsEveController') as YearsEveController | undefined;
    prayer?.giveBangers(BANGERS_PER_WHIP);
    this.updateExpected();
    await prayer?.requestExchangeZodiac();
  }

  /** Updates the expected progress. Also call it after moves on the main board, because events can count them. */
  updateExpected(): void {
    if (!this.isOver) this.expected = JSON.stringify(this.read());
  }

  /** Actual and expected progress of the events in the save. */
  get progress(): readonly [is: unknown, should: unknown] {
    return [this.read(), JSON.parse(this.expected)];
  }
}

/** Returns the data of a record in a form that must be the same before and after a reload. */
function toPlain(record: RunRecord | undefined): unknown {
  const stored = (record as Partial<ISerializationModel> | undefined)?.serialization?.();
  const plain = JSON.parse(JSON.stringify(stored ?? record ?? null));
  return plain && 'bangerFinishCount' in plain ? withoutExchanges(plain) : plain;
}

/**
 * Replaces the numbers of firecrackers and signs by a value that an exchange does not change. After a lost response, it
 * is unknown if the exchange has happened.
 */
function withoutExchanges({ banger, finishCount, bangerFinishCount, zodiacs, ...others }: YearsEveData): unknown {
  const signs = zodiacs.reduce((sum, { count = 0 }) => sum + count, 0);
  return { ...others, bangers: banger + BANGERS_PER_WHIP * signs };
}
