/*
 * Starts the game twice with a cup selected in the save, once with the cup's pages available and
 * once without one of them. The controllers of the pages must exist first, because startModule
 * looks them up by name to load them.
 */
import { expect, test } from 'vitest';
import { openEvent } from '#activity/testing/openEvent';
import { BaseController } from '#framework/classes/BaseController';
import { classByName, type NewClass, registerClass } from '#framework/classes/registry';
import { GameModule } from '#framework/constants/GameEnum';
import { TabBarManager } from '#shell/tabs/TabBarManager';
import '#shell/tabs/TabViewController';
import { CupController } from '#events/cups/CupController';
import '#events/cups/CupTabViewController';
import '#events/cups/CupTabView';
import '#events/cups/CupBoardViewController';
import '#events/cups/CupBoardView';
import '#events/cups/CupRoomViewController';
import '#events/cups/CupRoomView';
import { Game } from './Game';
import { startModule } from './startModule';

const SUMMER = '1450001';

/** The player's own room, with an unfinished puzzle. */
@registerClass('RoomViewController')
class Room extends BaseController {
  /**
   * Stays true in both starts, so the last value in the results depends only on the selected
   * module.
   */
  readonly hasUnfinishedPuzzle = true;
}

test("starts in the cup that the player has left, or in the player's own room if the cup cannot be opened", async () => {
  const { stage, save } = openEvent(CupController);
  const modules = stage.entry.addManager(TabBarManager);
  for (const name of ['TabView', 'CupTabView', 'CupBoardView', 'CupRoomView']) {
    stage.controller(classByName(`${name}Controller`) as NewClass<BaseController>);
  }
  stage.controller(Room);
  const cups = save.cupData ?? expect.fail();
  // Selects the cup again each time, because a failed start clears the id in the save.
  const start = async () => {
    cups.curCupId = SUMMER;
    await startModule();
    return [modules.currentGameModule, cups.curCupId, new Game().hasUnfinishedRoomPuzzle];
  };
  expect(await start()).toEqual([GameModule.Cup, SUMMER, false]);
  // One missing page is enough: the joint loading fails, the cup's id is emptied and the second
  // choice falls on the main game.
  stage.makeUnavailable('remote/-cup/room/cup_room_view');
  expect(await start()).toEqual([GameModule.Main, '', true]);
});
