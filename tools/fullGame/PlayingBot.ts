import { ItemType } from '#board/items/ItemDefine';
import type { Point } from '#engine/math';
import { BoardType } from '#framework/constants/BoardType';
import type { ScreenState, SeenButton, SeenItem } from './readScreen';

/** Lets a bot see and touch the game, in a browser or without one. */
export interface BotControls {
  readScreen(): Promise<ScreenState>;
  /** Point to tap if its position does not matter, as in dialogs. */
  readonly emptyPoint: Point;
  tap(place: Point): Promise<void>;
  drag(from: Point, to: Point): Promise<void>;
  /** Waits for some seconds of game time. */
  wait(seconds: number): Promise<void>;
  waitForEnergy(): Promise<void>;
}

/** Windows, by a part of their path, and the buttons that the bot taps in them. */
const WINDOW_BUTTONS: readonly (readonly [window: string, button: string])[] = [
  ['up_level_view', 'get_btn'],
  ['reward_view', 'click_btn'],
  ['common_reward_view', 'get_btn'],
  ['npc_dialog_view', 'next_btn'],
  ['npc_dialog_view', 'big_next_btn'],
  ['pass_room_view', 'pass_btn'],
  ['pass_room_view', 'go_btn'],
  ['complete_room_view', 'close_btn'],
  ['room_puzzle_view', 'choice_item_1'],
  ['room_puzzle_view', 'choice_item_2'],
  ['board_order_view', 'go_btn'],
  ['custom_box_view', 'ok_btn'],
  ['custom_box_view', 'choice_0'],
];

/** The prompt before an item is sold. The bot taps its buttons in turn. */
const SALE_PROMPT = { window: '/sale_prompt_view/', answers: ['sale_btn', 'discard_btn', 'cancel_btn'] } as const;

/** True for nodes in the sale prompt or in `WINDOW_BUTTONS` windows. */
export const isKnownWindow = (path: string): boolean =>
  path.includes(SALE_PROMPT.window) || WINDOW_BUTTONS.some(([window]) => path.includes(`/${window}/`));

/** Buttons that lead to other pages, by the end of their path. */
const PAGE_BUTTONS: Readonly<Record<'room' | 'board', readonly string[]>> = {
  room: [
    '/tab_view/safe_area/tab_bar/item_board',
    '/tab_view/safe_area/tab_bar/item_cup',
    '/cup_tab_view/safe_area/tab_bar/item_board',
    '/cup_tab_view/safe_area/tab_bar/back',
    '/center_button',
  ],
  board: [
    '/mid_atum_entrance/click_btn',
    '/yuanxiao_entrance/click_btn',
    '/board_bottom_view/back_btn',
    '/change_board_view/click_btn',
  ],
};
/** Maximum number of drags along the order bar to make a button visible. */
const MAX_DRAGS = 5;
/** Buttons that lead from the window of an event to its page. */
const ENTER_BUTTONS = ['go_btn', 'begin_btn', 'initiate_btn'];
/** Close buttons of windows, and of the store. A tutorial opens the store. */
const CLOSE_BUTTONS = ['close_btn', 'close'];
/** Buttons that add items to a mini board. */
const ADD_BUTTONS = ['add', 'make_btn'];
const MINI_BOARDS: readonly (BoardType | undefined)[] = [BoardType.AUTUMN, BoardType.YUANXIAO];

/** Windows that the bot opens from time to time. Each row lists the buttons to tap, in their order. */
const WINDOW_VISITS: Readonly<Record<'room' | 'board', readonly (readonly string[])[]>> = {
  room: [
    ['drawer_btn', 'setting', 'close_btn'],
    ['level_layer', 'close_btn'],
    ['power_layer', 'close_btn'],
    ['build_btn', 'close_btn'],
  ],
  board: [
    ['ware_house_entry', 'close_btn'],
    ['power_layer', 'close_btn'],
    ['level_layer', 'close_btn'],
    ['item_btn', 'close_btn'],
    ['unclaimed_item_btn', 'bg_top'],
  ],
};
/** Number of steps in a row that change nothing, after which the bot tries something else. */
const MAX_FRUITLESS_STEPS = 12;
/** Number of steps between planned changes of the page. */
const STEPS_PER_PAGE = 40;
/** Number of moves after which the bot chooses another producer. */
const TAPS_PER_PRODUCER = 6;
const OPENABLE_TYPES: readonly ItemType[] = [
  ItemType.Resource,
  ItemType.ActivityResource,
  ItemType.CustomBox,
  ItemType.BoxProduce,
];
/** With fewer free cells than this, the bot opens items, and puts no more received items on the board. */
const MIN_FREE_CELLS = 8;
/** In every eighth step, the bot may use or open an item even with enough free cells. */
const OPEN_INTERVAL = 8;
/** Number of times that the bot looks for a button in a window before it gives up. */
const MAX_LOOKS = 10;

/**
 * Plays the game by touches: orders, merges, furniture and tutorials. From time to time it opens other windows and
 * pages.
 */
export class PlayingBot {
  readonly done = { orders: 0, merges: 0, taps: 0, received: 0, sold: 0, visits: 0, built: 0, rests: 0, guides: 0 };
  private before = '';
  private fruitless = 0;
  private moves = 0;
  private questions = 0;
  /** How often the bot has used each page button. */
  private readonly buttonUses = new Map<string, number>();

  constructor(private readonly controls: BotControls) {}

  /** Does one action, such as a merge, depending on what is visible. */
  async act(): Promise<void> {
    const screen = await this.controls.readScreen();
    this.moves++;
    this.countFruitlessStep(screen);
    if (await this.closeKnownWindow(screen)) return;
    if (screen.guide && this.fruitless <= MAX_FRUITLESS_STEPS) return this.follow(screen);
    if (MINI_BOARDS.includes(screen.board)) return this.playMiniBoard(screen);
    const close = screen.buttons.findLast(({ name }) => CLOSE_BUTTONS.includes(name));
    if (close) return this.tap(close, 0.9);
    if (this.fruitless > MAX_FRUITLESS_STEPS) return this.recover(screen);
    if (this.moves % STEPS_PER_PAGE === 0 || screen.items.length === 0) return this.changePage(screen);
    if (this.moves % 15 === 0) return this.visit(screen);
    if (await this.handIn(screen)) return;
    if (await this.build(screen)) return;
    if (await this.merge(screen)) return;
    if ((screen.freeCells < MIN_FREE_CELLS || this.moves % OPEN_INTERVAL === 0) && (await this.open(screen))) return;
    if (screen.freeCells < 1 && (await this.sell(screen))) return;
    if (await this.receive(screen)) return;
    await this.produce(screen);
  }

  private countFruitlessStep({ items, stars, energy, guide }: ScreenState): void {
    const now = JSON.stringify([items.map(({ id }) => id), stars, energy, guide]);
    this.fruitless = now === this.before ? this.fruitless + 1 : 0;
    this.before = now;
  }

  private async closeKnownWindow({ buttons }: ScreenState): Promise<boolean> {
    const answers = buttons.filter(
      ({ path, name }) => path.includes(SALE_PROMPT.window) && SALE_PROMPT.answers.some((answer) => answer === name),
    );
    const choice = answers[this.questions % Math.max(1, answers.length)];
    if (choice) {
      this.questions++;
      await this.tap(choice, 1.2);
      return true;
    }
    for (const [window, name] of WINDOW_BUTTONS) {
      const button = buttons.findLast((each) => each.name === name && each.path.includes(window));
      if (!button) continue;
      await this.tap(button, 1.2);
      return true;
    }
    return false;
  }

  /** Does what the tutorial's hand shows. Without a hand, taps an empty point to continue the dialog. */
  private async follow({ hand }: ScreenState): Promise<void> {
    if (!hand) return this.tap(this.controls.emptyPoint, 0.8);
    this.done.guides++;
    const [from, to] = await this.watchHand(hand);
    if (from === to) await this.tap(from, 1.2);
    else await this.drag(from, to);
  }

  /**
   * Returns the start and the end of the drag that the hand shows. The hand jumps back to the start after each drag.
   * For a tap, both points are equal.
   */
  private async watchHand(first: Point): Promise<readonly [Point, Point]> {
    let last = first;
    let jump = 20;
    let ends: readonly [Point, Point] = [first, first];
    for (let glance = 0; glance < 20; glance++) {
      await this.controls.wait(0.05);
      const { hand = last } = await this.controls.readScreen();
      const length = Math.hypot(hand.x - last.x, hand.y - last.y);
      if (length > jump) {
        jump = length;
        ends = [hand, last];
      }
      last = hand;
    }
    return ends;
  }

  private async handIn({ orders, buttons }: ScreenState): Promise<boolean> {
    const button = orders.some(({ ready }) => ready) && buttons.find(({ name }) => name === 'task_complete');
    if (!button) return false;
    await this.tap(button, 1.8);
    this.done.orders++;
    return true;
  }

  /** Buys a piece of furniture if the order bar has a cell for it. */
  private async build({ buttons }: ScreenState): Promise<boolean> {
    const way = buttons.find(({ name }) => name === 'magic_view');
    if (!way) return false;
    await this.tap(way, 2.5);
    const button = (await this.controls.readScreen()).buttons.find(({ name }) => name === 'enter_btn');
    if (!button) return true;
    await this.tap(button, 5);
    this.done.built++;
    return true;
  }

  private async merge({ items, orders }: ScreenState): Promise<boolean> {
    const wanted = orders.flatMap(({ wants }) => wants);
    for (const item of items) {
      if (item.sealed || !item.merges) continue;
      const equal = items.filter(({ id }) => id === item.id);
      const free = equal.filter(({ sealed }) => !sealed);
      const sealed = equal.find((each) => each.sealed);
      const spare = free.length - wanted.filter((id) => id === item.id).length;
      const other = spare >= 1 && sealed ? sealed : spare >= 2 ? free.find((each) => each !== item) : undefined;
      if (!other) continue;
      await this.drag(item, other);
      this.done.merges++;
      return true;
    }
    return false;
  }

  /** Uses an item with a resource, or opens a chest or box. */
  private async open({ items }: ScreenState): Promise<boolean> {
    const gifts = items.filter(({ kind, sealed }) => OPENABLE_TYPES.includes(kind) && !sealed);
    const gift = gifts[this.moves % Math.max(1, gifts.length)];
    if (!gift) return false;
    await this.tap(gift, 0.4);
    const button = (await this.controls.readScreen()).buttons.find(({ name }) => name.startsWith('operate_btn'));
    await this.tap(gift.kind === ItemType.BoxProduce && button ? button : gift, 1);
    return true;
  }

  /**
   * Puts a received item on the board, or opens the list of these items. If too few cells are free, closes the list.
   */
  private async receive({ buttons, freeCells: room }: ScreenState): Promise<boolean> {
    const find = (wanted: string) => buttons.find(({ name }) => name === wanted);
    const row = find('unclaimed_item');
    const button = room < MIN_FREE_CELLS ? row && find('bg_top') : (row ?? find('unclaimed_item_btn'));
    if (!button) return false;
    await this.tap(button, 1);
    if (button === row) this.done.received++;
    return true;
  }

  /** Taps a producer if there is energy, preferably a useful one. */
  private async produce(screen: ScreenState): Promise<void> {
    const { items, energy, orders, board } = screen;
    if (energy < 1) return board === BoardType.MAIN ? this.rest() : this.changePage(screen);
    const producers = items.filter(({ gives, sealed }) => gives.length && !sealed);
    const lines = orders.filter(({ ready }) => !ready).flatMap((order) => order.lines);
    const useful = producers.filter(({ gives }) => gives.some((line) => lines.includes(line)));
    const pool = useful.length && this.fruitless < MAX_FRUITLESS_STEPS / 2 ? useful : producers;
    // Taps the same producer several times before it chooses another one, because the first tap only selects it.
    const producer = pool[Math.floor(this.moves / TAPS_PER_PRODUCER) % Math.max(1, pool.length)];
    if (!producer) return this.controls.wait(0.5);
    await this.tap(producer, 0.25);
    this.done.taps++;
  }

  private async rest(): Promise<void> {
    await this.controls.waitForEnergy();
    this.done.rests++;
  }

  private async visit({ items }: ScreenState): Promise<void> {
    const visits = WINDOW_VISITS[items.length ? 'board' : 'room'];
    const [door = '', ...way] = visits[this.done.visits % visits.length] ?? [];
    this.done.visits++;
    const { buttons } = await this.controls.readScreen();
    const first = buttons.findLast(({ name }) => name === door);
    if (!first) return;
    await this.tap(first, 0.9);
    for (const name of way) {
      const next = await this.waitFor(name);
      if (!next) return;
      await this.tap(next, 0.9);
    }
  }

  private async waitFor(wanted: string): Promise<Point | undefined> {
    for (let glance = 0; glance < MAX_LOOKS; glance++) {
      const button = (await this.controls.readScreen()).buttons.findLast(({ name }) => name === wanted);
      if (button) return button;
      await this.controls.wait(0.3);
    }
    return undefined;
  }

  /** Goes to another page, with the button that was used least often. */
  private async changePage({ buttons, items }: ScreenState): Promise<void> {
    const times = (door: string) => this.buttonUses.get(door) ?? 0;
    const [way] = PAGE_BUTTONS[items.length ? 'board' : 'room']
      .flatMap((door) => {
        const button = buttons.findLast(({ path }) => path.endsWith(door));
        return button ? [{ door, button }] : [];
      })
      .sort((a, b) => times(a.door) - times(b.door));
    if (!way) return this.controls.wait(0.5);
    this.buttonUses.set(way.door, times(way.door) + 1);
    await this.tap(await this.scrollIntoView(way.button), 2.2);
    const next = (await this.controls.readScreen()).buttons.findLast(({ name }) => ENTER_BUTTONS.includes(name));
    if (next) await this.tap(next, 2.2);
  }

  /** Drags the order bar until the button is visible, and returns its new position. */
  private async scrollIntoView({ path, ...place }: SeenButton): Promise<Point> {
    const { x: middle } = this.controls.emptyPoint;
    let at: Point = place;
    for (let drags = 0; drags < MAX_DRAGS && Math.abs(at.x - middle) > middle; drags++) {
      const way = Math.max(-middle, Math.min(middle, middle - at.x)) * 0.9;
      await this.drag({ x: middle - way / 2, y: at.y }, { x: middle + way / 2, y: at.y });
      at = (await this.controls.readScreen()).buttons.findLast((button) => button.path === path) ?? at;
    }
    return at;
  }

  private async playMiniBoard(screen: ScreenState): Promise<void> {
    if (await this.merge(screen)) return;
    const more = screen.buttons.find(({ name }) => ADD_BUTTONS.includes(name));
    if (more) await this.tap(more, 1);
    else await this.controls.wait(0.5);
  }

  private async recover(screen: ScreenState): Promise<void> {
    this.fruitless = 0;
    if (screen.energy < 1 || !(await this.sell(screen))) await this.rest();
  }

  /** Sells a low-level item, if possible one that no order can use. */
  private async sell({ items, orders }: ScreenState): Promise<boolean> {
    const lines = orders.flatMap((order) => order.lines);
    const value = ({ level, line }: SeenItem) => level + (lines.includes(line) ? 100 : 0);
    const [item] = items
      .filter(({ sealed, kind }) => !sealed && kind === ItemType.Merge)
      .sort((a, b) => value(a) - value(b));
    if (!item) return false;
    await this.tap(item, 0.4);
    const button = (await this.controls.readScreen()).buttons.find(({ name }) => name.startsWith('operate_btn'));
    if (!button) return false;
    await this.tap(button, 0.8);
    this.done.sold++;
    return true;
  }

  private async tap(place: Point, pause: number): Promise<void> {
    await this.controls.tap(place);
    await this.controls.wait(pause);
  }

  private async drag(from: Point, to: Point): Promise<void> {
    await this.controls.drag(from, to);
    await this.controls.wait(0.7);
  }
}
