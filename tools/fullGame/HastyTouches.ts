import { BoardController } from '#board/registry/BoardController';
import { engine } from '#engine/Engine';
import { inspection } from '#engine/inspection';
import type { Point } from '#engine/math';
import { BoardType } from '#framework/BoardType';
import { randomElement } from '#framework/lists';
import type { Session } from './HeadlessGame';
import { buttonOf, Reckoning } from './InventoryCheck';
import { look, openButtons } from './readScreen';

/** Seconds until hasty fingers touch again. */
const [SOONEST, LATEST] = [0.02, 0.6];
/** What has changed beneath a finger for less than this was not meant by it. */
const SEEN = 0.45;
/** Until all has come to rest that a few touches have begun. */
const SETTLED = 4;
/** Of the touches on the board, so many are followed by another too soon; of those, so many come beside a held thing. */
const HASTY = 1 / 2;
const HOLDS = 1 / 3;
/** What somebody presses there beside the things. */
const BUTTON = /\/(task_complete|operate_btn_\d|custom_box_view\/ok_btn)$/;

/** The second touch: on the same place, or it takes away what lies there, drops something on it, or goes elsewhere. */
const AGAIN = ['again', 'take away', 'drop onto', 'elsewhere'] as const;

/**
 * Fingers that do not wait for the game on the main board: they touch again before it has answered, and hold one thing
 * while another finger taps. All that the player has is counted before and after.
 */
export class Impatience {
  readonly faults: string[] = [];
  readonly done: Record<string, number> = {};
  private reckoning = new Reckoning();

  constructor(private readonly session: Session) {
    const { tap, drag } = session;
    session.tap = (place) => this.hurry(place) ?? tap.call(session, place);
    session.drag = (from, to) => this.hurry(from, to) ?? drag.call(session, from, to);
  }

  /** Looks at something, and presses what can be done with it; false when he is elsewhere. */
  async fidget(): Promise<boolean> {
    const thing = randomElement(look().items);
    if (!thing || meets(thing) === undefined) return false;
    await this.session.tap(thing);
    await this.session.wait(0.5);
    const button = randomElement(openButtons().filter(({ name }) => name.startsWith('operate_btn')));
    if (button) await this.session.tap(button);
    return true;
  }

  /** Nothing where a patient touch will do. */
  private hurry(from: Point, to = from): Promise<void> | undefined {
    const what = Math.random() < HASTY ? meets(from) : undefined;
    return what === undefined ? undefined : this.touchTwice(what, from, to);
  }

  private async touchTwice(what: string, from: Point, to: Point): Promise<void> {
    const { session } = this;
    this.reckoning = new Reckoning();
    const story = [`${session.played.toFixed(0)} s: ${what}`];
    const spot = from === to ? spotOf(from) : to;
    const drop = Math.random() < HOLDS ? await this.hold(spot, story) : undefined;
    await this.touch(from, to);
    const pause = SOONEST + Math.random() * (LATEST - SOONEST);
    await session.wait(pause);
    const how = randomElement(AGAIN) ?? 'again';
    story.push(`${how} after ${pause.toFixed(2)} s`);
    await this.touchAgain(how, to, spot, pause < SEEN);
    await drop?.();
    await session.wait(SETTLED);
    this.faults.push(...this.reckoning.faults.map((fault) => `${story.join(', ')}: ${fault}`));
    this.done[how] = (this.done[how] ?? 0) + 1;
    if (drop) this.done.held = (this.done.held ?? 0) + 1;
  }

  private async touchAgain(how: (typeof AGAIN)[number], place: Point, spot: Point, isBlind: boolean): Promise<void> {
    const other = thingBeside(spot) ?? spot;
    if (how === 'again') await this.touch(place, place, isBlind);
    if (how === 'take away') await this.touch(spot, other);
    if (how === 'drop onto') await this.touch(other, spot);
    if (how === 'elsewhere')
      await this.touch(randomElement(openButtons().filter(({ path }) => BUTTON.test(path))) ?? other);
  }

  private async touch(from: Point, to = from, isBlind = false): Promise<void> {
    const { session, reckoning } = this;
    reckoning.land(from, isBlind);
    const finger = session.press(from);
    if (from === to) await session.wait(0.05);
    else await session.pull(finger, from, to);
    if (from === to) reckoning.tap(from);
    else reckoning.drop(from, to);
    session.lift(finger, to);
  }

  /** Lifts something else; the answer drops it again. */
  private async hold(spot: Point, story: string[]): Promise<(() => Promise<void>) | undefined> {
    const { session, reckoning } = this;
    const from = thingBeside(spot);
    const to = from && thingBeside(from);
    if (!from || !to) return undefined;
    story.push(`while ${meets(from)} is held`);
    const finger = session.press(from);
    await session.pull(finger, from, spot);
    return async () => {
      await session.pull(finger, spot, to);
      reckoning.drop(from, to);
      session.lift(finger, to);
    };
  }
}

/** What a finger finds there on the main board; nothing when something else lies over it, or a guide leads. */
function meets(place: Point): string | undefined {
  const board = BoardController.getCurBoard();
  const top = engine.touches.top(place);
  if (!top || !board?.isActive() || board.boardData.boardType !== BoardType.MAIN || inspection.state().guide) {
    return undefined;
  }
  if (board.boundNode.isAncestorOf(top)) {
    return board.gameBoard.touchTest(board.convertWorldPositionToLocal(place))?.item?.itemId ?? 'a cell';
  }
  const button = buttonOf(top);
  return button && BUTTON.test(button.path) ? button.name : undefined;
}

/** Where the thing lies that a button speaks of; a cell speaks for itself. */
function spotOf(place: Point): Point {
  const board = BoardController.getCurBoard();
  const top = engine.touches.top(place);
  const selected = board?.selectBoardGrid;
  if (!board || !top || !selected || board.boundNode.isAncestorOf(top)) return place;
  return board.toWorld(selected.center);
}

function thingBeside({ x, y }: Point): Point | undefined {
  return randomElement(look().items.filter((item) => !item.sealed && Math.hypot(item.x - x, item.y - y) > 50));
}
