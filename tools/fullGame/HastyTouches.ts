import { BoardController } from '#board/registry/BoardController';
import { engine } from '#engine/Engine';
import { inspection } from '#engine/inspection';
import type { Point } from '#engine/math';
import { BoardType } from '#framework/constants/BoardType';
import { randomElement } from '#framework/utils/lists';
import type { HeadlessGame } from './HeadlessGame';
import { buttonOf, InventoryCheck } from './InventoryCheck';
import { openButtons, readScreen } from './readScreen';

/** Seconds between the first and the second touch. */
const [MIN_PAUSE, MAX_PAUSE] = [0.02, 0.6];
/**
 * Seconds until a player notices that the button under the finger has changed. Earlier touches are not meant for the
 * new button.
 */
const REACTION_SECONDS = 0.45;
/** Seconds until all animations of the touches have ended. */
const SETTLE_SECONDS = 4;
/**
 * Share of the touches on the board that are followed by a second touch. In `HOLD_SHARE` of these cases, another item
 * is held at the same time.
 */
const SECOND_TOUCH_SHARE = 1 / 2;
const HOLD_SHARE = 1 / 3;
/** Buttons outside of the board. They are touched hastily, too. */
const BOARD_BUTTON = /\/(task_complete|operate_btn_\d|custom_box_view\/ok_btn)$/;

/**
 * Possible second touches: a tap on the same point, dragging the item away, dragging another item onto it, or a tap on
 * something else.
 */
const SECOND_TOUCHES = ['again', 'take away', 'drop onto', 'elsewhere'] as const;

/**
 * Replaces some touches on the main board by two hasty ones, sometimes while another finger holds an item. Afterwards
 * it checks the player's items and currencies.
 */
export class HastyTouches {
  readonly faults: string[] = [];
  readonly done: Record<string, number> = {};
  private inventory = new InventoryCheck();

  constructor(private readonly game: HeadlessGame) {
    const { tap, drag } = game;
    game.tap = (place) => this.touchTwiceSometimes(place) ?? tap.call(game, place);
    game.drag = (from, to) => this.touchTwiceSometimes(from, to) ?? drag.call(game, from, to);
  }

  /** Selects a random item and taps one of its buttons. Returns false if this is not possible now. */
  async tapRandomItem(): Promise<boolean> {
    const item = randomElement(readScreen().items);
    if (!item || describeTarget(item) === undefined) return false;
    await this.game.tap(item);
    await this.game.wait(0.5);
    const button = randomElement(openButtons().filter(({ name }) => name.startsWith('operate_btn')));
    if (button) await this.game.tap(button);
    return true;
  }

  /** Starts two hasty touches, or returns undefined if the usual touch should be used. */
  private touchTwiceSometimes(from: Point, to = from): Promise<void> | undefined {
    const what = Math.random() < SECOND_TOUCH_SHARE ? describeTarget(from) : undefined;
    return what === undefined ? undefined : this.touchTwice(what, from, to);
  }

  private async touchTwice(what: string, from: Point, to: Point): Promise<void> {
    const { game } = this;
    this.inventory = new InventoryCheck();
    const steps = [`${game.playedSeconds.toFixed(0)} s: ${what}`];
    const spot = from === to ? findItemPoint(from) : to;
    // The order bar can scroll while the other item is dragged. A tap at the button's old position still hands in the
    // order.
    if (what === 'task_complete') this.inventory.noteOrder();
    const drop = Math.random() < HOLD_SHARE ? await this.holdOtherItem(spot, steps) : undefined;
    await this.touch(from, to);
    const pause = MIN_PAUSE + Math.random() * (MAX_PAUSE - MIN_PAUSE);
    await game.wait(pause);
    const how = randomElement(SECOND_TOUCHES) ?? 'again';
    steps.push(`${how} after ${pause.toFixed(2)} s`);
    await this.touchAgain(how, to, spot, pause < REACTION_SECONDS);
    await drop?.();
    await game.wait(SETTLE_SECONDS);
    this.faults.push(...this.inventory.faults.map((fault) => `${steps.join(', ')}: ${fault}`));
    this.done[how] = (this.done[how] ?? 0) + 1;
    if (drop) this.done.held = (this.done.held ?? 0) + 1;
  }

  private async touchAgain(
    how: (typeof SECOND_TOUCHES)[number],
    place: Point,
    spot: Point,
    isBlind: boolean,
  ): Promise<void> {
    const other = findOtherItem(spot) ?? spot;
    if (how === 'again') await this.touch(place, place, isBlind);
    if (how === 'take away') await this.touch(spot, other);
    if (how === 'drop onto') await this.touch(other, spot);
    if (how === 'elsewhere')
      await this.touch(randomElement(openButtons().filter(({ path }) => BOARD_BUTTON.test(path))) ?? other);
  }

  private async touch(from: Point, to = from, isBlind = false): Promise<void> {
    const { game, inventory } = this;
    inventory.noteTouchStart(from, isBlind);
    const finger = game.press(from);
    if (from === to) await game.wait(0.05);
    else await game.dragFinger(finger, from, to);
    if (from === to) inventory.noteTap(from);
    else inventory.noteDrop(from, to);
    game.lift(finger, to);
  }

  /** Drags another item to `spot` and holds it there. Returns a function that drops it on a random item. */
  private async holdOtherItem(spot: Point, steps: string[]): Promise<(() => Promise<void>) | undefined> {
    const { game, inventory } = this;
    const from = findOtherItem(spot);
    const to = from && findOtherItem(from);
    if (!from || !to) return undefined;
    steps.push(`while ${describeTarget(from)} is held`);
    const finger = game.press(from);
    await game.dragFinger(finger, from, spot);
    return async () => {
      await game.dragFinger(finger, spot, to);
      inventory.noteDrop(from, to);
      game.lift(finger, to);
    };
  }
}

/**
 * Returns what is touched on the main board: an item, a cell or a `BOARD_BUTTON`. undefined otherwise, and during a
 * tutorial.
 */
function describeTarget(place: Point): string | undefined {
  const board = BoardController.getCurBoard();
  const top = engine.touches.topNodeAt(place);
  if (!top || !board?.isActive() || board.boardData.boardType !== BoardType.MAIN || inspection.state().guide) {
    return undefined;
  }
  if (board.boundNode.isAncestorOf(top)) {
    return board.gameBoard.touchTest(board.convertWorldPositionToLocal(place))?.item?.itemId ?? 'a cell';
  }
  const button = buttonOf(top);
  return button && BOARD_BUTTON.test(button.path) ? button.name : undefined;
}

/**
 * Returns the position of the selected item if the touched point is on a button. Otherwise returns the touched point.
 */
function findItemPoint(place: Point): Point {
  const board = BoardController.getCurBoard();
  const top = engine.touches.topNodeAt(place);
  const selected = board?.selectBoardGrid;
  if (!board || !top || !selected || board.boundNode.isAncestorOf(top)) return place;
  return board.toWorld(selected.center);
}

function findOtherItem({ x, y }: Point): Point | undefined {
  return randomElement(readScreen().items.filter((item) => !item.sealed && Math.hypot(item.x - x, item.y - y) > 50));
}
