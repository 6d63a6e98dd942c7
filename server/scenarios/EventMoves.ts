import type { RunRecord } from '#activity/BaseActivityController';
import type { EventPlay } from '#activity/testing/EventPlayContext';
import type { ISerializationModel } from '#data/ISerializationModel';
import { BANGERS_PER_WHIP } from '#events/yearseve/whip';
import type { YearsEveController } from '#events/yearseve/YearsEveController';
import type { YearsEveData } from '#events/yearseve/YearsEveData';
import { jsonOf } from '#hosts/headless/contentFiles';
import { openEvents } from '#tools/openEvents';
import { foldersOf, playedEvents, playsOf } from '#tools/soak/eventPlays';
import type { GamePage } from './GamePage';

/** A basket of the main board, and what it gives. */
const BASKET = '10111';
const WHEAT = '10001';
/** From here on everybody plays events. */
const LEVEL = 20;

/** Live events go on through all troubles: their bots play them, and what the save knows of them must stay. */
export class EventMoves {
  /** The server announces them, too: the game follows its list. */
  readonly runs = openEvents(playedEvents.join()) ?? [];
  private plays: readonly EventPlay[] = [];
  private read: () => Readonly<Record<string, unknown>> = () => ({});
  private expected = '';
  private isOver = false;

  /** Each page has to load their rules again. */
  async open({ game, save, controllers }: GamePage): Promise<void> {
    const { ActivityManager } = await import('#activity/ActivityManager');
    const { ActivityCtrlManager } = await import('#activity/ActivityCtrlManager');
    const { BaseActivityController } = await import('#activity/BaseActivityController');
    const { ControllerNames } = await import('#framework/decorators');
    const { classByName } = await import('#framework/registry');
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
    // One event has a room, which its bot builds.
    const { RoomViewController } = await import('#rooms/RoomViewController');
    controllers.set('RoomViewController', new RoomViewController());
    starts?.onGameStart();
    for (const event of events) event.gameStart();
    this.plays = await Promise.all(playedEvents.flatMap(playsOf).map((load) => load()));
    this.read = () => Object.fromEntries(events.map(({ activityType, record }) => [activityType, toPlain(record)]));
    this.isOver = false;
    this.expected ||= JSON.stringify(this.read());
  }

  /** Nothing is kept of what they do from now on. */
  end(): void {
    this.note();
    this.isOver = true;
  }

  /** Something is produced on the board, and then the events are played with what that has earned. */
  async move(): Promise<void> {
    const { itemProduced: produced } = await import('#board/boardMoments');
    const { BornResult } = await import('#board/rules/BornResult');
    const { newItem } = await import('#board/items/newItem');
    const { BoardType } = await import('#framework/BoardType');
    for (let tap = 0; tap < 5; tap++) {
      const result = BornResult.success.setBornItem(newItem(WHEAT));
      result.producerId = BASKET;
      produced.emit(result, { x: 0, y: 0 }, BoardType.MAIN);
    }
    for (const play of this.plays) await play({ wait: async () => {} });
    this.note();
  }

  /** The server draws a sign of the zodiac for a whole whip of bangers. */
  async burstWhip({ controllers }: GamePage): Promise<void> {
    const prayer = controllers.get('YearsEveController') as YearsEveController | undefined;
    prayer?.giveBangers(BANGERS_PER_WHIP);
    this.note();
    await prayer?.requestExchangeZodiac();
  }

  /** Also what happens on the main board can count for them. */
  note(): void {
    if (!this.isOver) this.expected = JSON.stringify(this.read());
  }

  /** What the save says of the events, and what it should say. */
  get books(): readonly [is: unknown, should: unknown] {
    return [this.read(), JSON.parse(this.expected)];
  }
}

/** As it is stored: what is only known while a page lives, like the size of a board, comes and goes with the page. */
function toPlain(record: RunRecord | undefined): unknown {
  const stored = (record as Partial<ISerializationModel> | undefined)?.serialization?.();
  const plain = JSON.parse(JSON.stringify(stored ?? record ?? null));
  return plain && 'bangerFinishCount' in plain ? withoutWhips(plain) : plain;
}

/** Nobody knows which answers have arrived: each whip is worth its bangers, and one sign. */
function withoutWhips({ banger, finishCount, bangerFinishCount, zodiacs, ...others }: YearsEveData): unknown {
  const signs = zodiacs.reduce((sum, { count = 0 }) => sum + count, 0);
  return { ...others, bangers: banger + BANGERS_PER_WHIP * bangerFinishCount, signsLost: bangerFinishCount - signs };
}
