import { BoardController } from '#board/registry/BoardController';
import { engine } from '#engine/Engine';
import { inspection } from '#engine/inspection';
import type { Point } from '#engine/math';
import { BoardType } from '#framework/BoardType';
import { randomElement } from '#framework/lists';
import type { HeadlessGame } from './HeadlessGame';
import { buttonOf, InventoryCheck } from './InventoryCheck';
import { openButtons, readScreen } from './readScreen';

/** Seconds until hasty fingers touch again. */
const [MIN_PAUSE, MAX_PAUSE] = [0.02, 0.6];
/** What has changed beneath a finger for less than this was not meant by it. */
const REACTION_SECONDS = 0.45;
/** Until all has come to rest that a few touches have begun. */
const SETTLE_SECONDS = 4;
/** Of the touches on the board, so many are followed by another too soon; of those, so many come beside a held thing. */
const SECOND_TOUCH_SHARE = 1 / 2;
const HOLD_SHARE = 1 / 3;
/** What somebody presses there beside the things. */
const BOARD_BUTTON = /\/(task_complete|operate_btn_\d|custom_box_view\/ok_btn)$/;

/** The second touch: on the same place, or it takes away what lies there, drops something on it, or goes elsewhere. */
const SECOND_TOUCHES = ['again', 'take away', 'drop onto', 'elsewhere'] as const;

/**
 * Fingers that do not wait for the game on the main board: they touch again before it has answered, and hold one thing
 * while another finger taps. All that the player has is counted before and after.
 */
export class HastyTouches {
  readonly faults: string[] = [];
  readonly done: Record<string, number> = {};
  private inventory = new InventoryCheck();

  constructor(private readonly session: HeadlessGame) {
    const { tap, drag } = session;
    session.tap = (place) => this.touchTwiceSometimes(place) ?? tap.call(session, place);
    session.drag = (from, to) => this.touchTwiceSometimes(from, to) ?? drag.call(session, from, to);
  }

  /** Looks at something, and presses what can be done with it; false when he is elsewhere. */
  async tapRandomItem(): Promise<boolean> {
    const thing = randomElement(readScreen().items);
    if (!thing || describeTarget(thing) === undefined) return false;
    await this.session.tap(thing);
    await this.session.wait(0.5);
    const button = randomElement(openButtons().filter(({ name }) => name.startsWith('operate_btn')));
    if (button) await this.session.tap(button);
    return true;
  }

  /** Nothing where a patient touch will do. */
  private touchTwiceSometimes(from: Point, to = from): Promise<void> | undefined {
    const what = Math.random() < SECOND_TOUCH_SHARE ? describeTarget(from) : undefined;
    return what === undefined ? undefined : this.touchTwice(what, from, to);
  }

  private async touchTwice(what: string, from: Point, to: Point): Promise<void> {
    const { session } = this;
    this.inventory = new InventoryCheck();
    const steps = [`${session.playedSeconds.toFixed(0)} s: ${what}`];
    const spot = from === to ? findItemPoint(from) : to;
    const drop = Math.random() < HOLD_SHARE ? await this.holdOtherItem(spot, steps) : undefined;
    await this.touch(from, to);
    const pause = MIN_PAUSE + Math.random() * (MAX_PAUSE - MIN_PAUSE);
    await session.wait(pause);
    const how = randomElement(SECOND_TOUCHES) ?? 'again';
    steps.push(`${how} after ${pause.toFixed(2)} s`);
    await this.touchAgain(how, to, spot, pause < REACTION_SECONDS);
    await drop?.();
    await session.wait(SETTLE_SECONDS);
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
    const { session, inventory } = this;
    inventory.noteTouchStart(from, isBlind);
    const finger = session.press(from);
    if (from === to) await session.wait(0.05);
    else await session.dragFinger(finger, from, to);
    if (from === to) inventory.noteTap(from);
    else inventory.noteDrop(from, to);
    session.lift(finger, to);
  }

  /** Lifts something else; the answer drops it again. */
  private async holdOtherItem(spot: Point, steps: string[]): Promise<(() => Promise<void>) | undefined> {
    const { session, inventory } = this;
    const from = findOtherItem(spot);
    const to = from && findOtherItem(from);
    if (!from || !to) return undefined;
    steps.push(`while ${describeTarget(from)} is held`);
    const finger = session.press(from);
    await session.dragFinger(finger, from, spot);
    return async () => {
      await session.dragFinger(finger, spot, to);
      inventory.noteDrop(from, to);
      session.lift(finger, to);
    };
  }
}

/** What a finger finds there on the main board; nothing when something else lies over it, or a guide leads. */
function describeTarget(place: Point): string | undefined {
  const board = BoardController.getCurBoard();
  const top = engine.touches.top(place);
  if (!top || !board?.isActive() || board.boardData.boardType !== BoardType.MAIN || inspection.state().guide) {
    return undefined;
  }
  if (board.boundNode.isAncestorOf(top)) {
    return board.gameBoard.touchTest(board.convertWorldPositionToLocal(place))?.item?.itemId ?? 'a cell';
  }
  const button = buttonOf(top);
  return button && BOARD_BUTTON.test(button.path) ? button.name : undefined;
}

/** Where the thing lies that a button speaks of; a cell speaks for itself. */
function findItemPoint(place: Point): Point {
  const board = BoardController.getCurBoard();
  const top = engine.touches.top(place);
  const selected = board?.selectBoardGrid;
  if (!board || !top || !selected || board.boundNode.isAncestorOf(top)) return place;
  return board.toWorld(selected.center);
}

function findOtherItem({ x, y }: Point): Point | undefined {
  return randomElement(readScreen().items.filter((item) => !item.sealed && Math.hypot(item.x - x, item.y - y) > 50));
}
