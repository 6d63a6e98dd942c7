import { beforeEach, expect, test } from 'vitest';
import { engine } from '#engine/Engine';
import { node as draft } from '#engine/prefab/builder';
import { BaseController } from '#framework/BaseController';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { ChildView } from '#framework/views/ChildView';
import { BoardScreen } from '#hosts/headless/BoardScreen';
import { GameBoardBubble } from '../data/GameBoardBubble';
import { ItemFactory } from '../items/ItemFactory';
import { BalloonPayload, BalloonType } from './BalloonPayload';
import { clearMarks } from './clearMarks';

const BREAD = '10001';
const TEMPLATE = 'gameassets/-views/board-2/game_board/prefabs/game_board_balloon';

@registerClass('BalloonController')
class Balloons extends BaseController {
  isPlayable = false;
}

registerClass('BalloonView')(
  class extends ChildView {
    refresh = () => this.show();
    reset = () => this.hide();
  },
);

let game: BoardScreen;
let event: Balloons;

const marked = () => {
  const item = ItemFactory.createItem(BREAD);
  const balloon = new BalloonPayload();
  balloon.type = BalloonType.NORMAL;
  if (item) item.payload.balloon = balloon;
  return item;
};
const turn = async (isPlayable: boolean) => {
  event.isPlayable = isPlayable;
  Entry.getManager(EventManager)?.dispatchEvent(EventName.ACTIVITY_OPEN_STATUS_CHANGE, { type: 37 });
  await game.stage.seconds(1);
};
const shown = () => engine.root.find('activity_icon')?.children.length;

beforeEach(async () => {
  game = await BoardScreen.open([{ id: BREAD }], { board: { '0,0': BREAD }, warehouse: [BREAD] }, [
    { id: '1', beginLock: 1, unlockType: 2 },
  ]);
  game.stage.prefab(TEMPLATE, draft('game_board_balloon'));
  event = game.stage.controller(Balloons);
});

test('an event that opens while somebody plays marks the board at once', async () => {
  expect(shown()).toBe(0);
  await turn(true);
  expect(shown()).toBe(63);
  await turn(false);
  expect(shown()).toBe(0);
});

test('its marks leave everything that the player has', () => {
  const [grid] = game.board.boardGrids;
  const [slot] = game.warehouse.allWareObjects;
  const floating = marked();
  const onBoard = marked();
  const stored = marked();
  if (!grid || !slot || !stored) throw new Error('There is no place for the marked items.');
  grid.item = onBoard;
  slot.itemData = stored;
  game.save.boardData?.boardData.addBubble(new GameBoardBubble(floating));
  const marks = () => [onBoard, stored, floating].map((item) => item?.payload.hasBalloon);
  clearMarks('butterFly');
  expect(marks()).toEqual([true, true, true]);
  clearMarks('balloon');
  expect(marks()).toEqual([false, false, false]);
});
