/*
 * Sets up a whole game without a screen, so that `BoardPlay` can play a board with the real
 * tables. A new stage gets the tables, a save and a fixed time, and the main board is then taken
 * from that save. The seeded random numbers make a played game repeatable.
 */
import { fileURLToPath } from 'node:url';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { PlayerManager } from '#data/PlayerManager';
import type { UserDataModel } from '#data/UserDataModel';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { TickManager } from '#framework/time/TickManager';
import { Stage } from '#hosts/headless/Stage';
import { readConfig } from '#tools/schema/packConfig';
import { BoardController } from '../registry/BoardController';
import { BoardExtraBornController } from '../rules/BoardExtraBornController';
import { ToolItemController } from '../rules/props/ToolItemController';
import '../rules/allRules';
import '../data/UserBoardDataModel';
import { BoardPlay, type PlayedBoard } from './BoardPlay';

/** Plays a board with the game's tables, by default the main board. */
export class RulesPlay extends BoardPlay {
  /** `stage` must have a save and the game's tables. By default, a new one is created. */
  constructor(
    readonly stage = startNewGame(),
    board: PlayedBoard = mainBoard(),
  ) {
    // Default arguments are evaluated from left to right, so the stage and its save exist before
    // `mainBoard()` reads them. The base constructor counts the items that are already on the
    // board.
    super(board);
    this.stage.controller(BoardExtraBornController).onGameStart();
    this.stage.controller(ToolItemController);
    BoardController.enterBoard(board.data.boardType);
  }

  get save(): UserDataModel {
    return currentSave();
  }

  get energy(): number {
    return this.save.resData.getResourceByType(ResourceType.Power);
  }

  /**
   * Energy is not an item, so `check()` doesn't notice this change.
   */
  set energy(amount: number) {
    this.save.resData.setResourceByType(ResourceType.Power, amount);
  }
}

function currentSave(): UserDataModel {
  const save = PlayerManager.instance?.userData;
  if (!save) throw new Error('There is no save.');
  return save;
}

function mainBoard(): PlayedBoard {
  const { boardData, unclaimedData } = currentSave();
  if (!boardData) throw new Error('The save has no board.');
  boardData.boardData.initBoardData();
  return { data: boardData.boardData, received: unclaimedData.unclaimedItemData };
}

function startNewGame(): Stage {
  const stage = new Stage();
  // The tables are in place before the player manager is added, so a new save can rely on them.
  ClientConfigManager.override(readConfig([fileURLToPath(new URL('../../../content/tables', import.meta.url))]));
  stage.entry.addManager(PlayerManager);
  // The time is the same for each new game, so results don't depend on when the tests run.
  TickManager.syncTimestamp(1_800_000_000);
  return stage;
}

/** Returns a replacement for `Math.random()`. The same seed gives the same numbers. */
export function seededRandom(seed: number): () => number {
  // Each generator has its own state, so two of them don't disturb each other.
  let state = seed;
  return () => {
    // `Math.imul` keeps the low 32 bits of the product, and `>>> 0` makes the sum a whole number
    // from 0 to 2 ** 32 - 1. The result is therefore at least 0 and below 1. Seed 0 gives
    // 1013904223 first, which is about 0.236.
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return state / 2 ** 32;
  };
}
