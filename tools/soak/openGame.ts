import '#game/generated/prefabFolders';
import { fileURLToPath } from 'node:url';
import { CustomBoxViewController } from '#board/chest/CustomBoxViewController';
import { BoardExtraBornController } from '#board/rules/BoardExtraBornController';
import { ToolItemController } from '#board/rules/props/ToolItemController';
import '#board/chest/CustomBoxView';
import '#board/rules/allRules';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { PlayerManager } from '#data/PlayerManager';
import { PowerController } from '#data/PowerController';
import { TickManager } from '#framework/time/TickManager';
import { BoardScreen } from '#hosts/headless/BoardScreen';
import { Stage } from '#hosts/headless/Stage';
import { SDKManager } from '#platform/SDKManager';
import { BuildRoomViewController } from '#rooms/build/BuildRoomViewController';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { RoomViewController } from '#rooms/RoomViewController';
import { make } from '#schema/codec';
import { NsUserDataSchema, type UserData } from '#schema/pb';
import { PlusPowerViewController } from '#store/energy/PlusPowerViewController';
import '#tasks/BoardOrderView';
import { BoardOrderViewController } from '#tasks/BoardOrderViewController';
import '#tasks/handlers/MainTaskHandler';
import '#tasks/handlers/RandomLowlyTaskHandler';
import '#tasks/handlers/SmartTaskHandler';
import '#tasks/handlers/SublineTaskHandler';
import { TaskManager } from '#tasks/TaskManager';
import { readConfig } from '#tools/schema/packConfig';
import { MainBoardTabs } from './MainBoardTabs';

/** Higher than the version of any save. */
const SAVE_VERSION = 1_000_000;

export interface SoakGame {
  readonly stage: Stage;
  readonly screen: BoardScreen;
  readonly orders: TaskManager;
  readonly rooms: RoomViewController;
}

/**
 * Starts a game without a server: the board, and everything that it needs. `start` is the game time in milliseconds.
 * Without the save `played`, a new player starts.
 */
export async function openGame(start?: number, played?: UserData): Promise<SoakGame> {
  const stage = new Stage();
  // The clock must be set before any timer exists. Otherwise each timer would run for all the years in between.
  if (start !== undefined) stage.host.clock.forward(start - stage.host.clock.now());
  ClientConfigManager.override(readConfig([fileURLToPath(new URL('../../content/tables', import.meta.url))]));
  TickManager.syncTimestamp(stage.host.clock.now() / 1000);
  SDKManager.Pay.hasFirstFree = true;
  // Usually the login provides the save.
  PlayerManager.latestUserData = played && make(NsUserDataSchema, { data: played, version: SAVE_VERSION });
  let orders: TaskManager | undefined;
  stage.entry.addManager(MainBoardTabs);
  const screen = await BoardScreen.show(stage, () => {
    orders = stage.entry.addManager(TaskManager);
    orders.initTasks();
    stage.controller(BoardExtraBornController).onGameStart();
    stage.controller(ToolItemController);
  });
  if (!orders) throw new Error('The order manager was not created.');
  // Stops the automatic writes of the local save, because they would slow down the test.
  PlayerManager.instance?.onDestroy();
  for (const type of [BoardOrderViewController, CustomBoxViewController, PlusPowerViewController]) {
    stage.controller<BoardOrderViewController | CustomBoxViewController | PlusPowerViewController>(type);
  }
  stage.controller(PowerController).onGameStart();
  RoomConfigController.warmUp();
  const rooms = stage.controller(RoomViewController);
  stage.controller(BuildRoomViewController);
  return { stage, screen, orders, rooms };
}
