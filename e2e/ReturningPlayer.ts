import assert from 'node:assert/strict';
import { dayNumber } from '#framework/time/GameDate';
import type { FoundNode } from '#hosts/web/gameHandle';
import { EnActivityType } from '#schema/pb';
import type { Player, State } from './Player';

/** Buttons that close windows. The bot taps the first one that is visible. */
const CLOSE_BUTTONS = [
  'reward_view/click_btn',
  'close_btn',
  'btn_close$Button',
  'think$Button',
  'cancel_btn',
  'no_btn',
  'all_mask',
  'go_btn',
  'close_btn2',
  'goto_btn',
];
/** The bot taps these nodes at the left edge of the screen, not in their center. */
const CLOSED_BY_MARGIN = ['all_mask', 'goto_btn'];
const LEFT_MARGIN = { x: 0, width: 8 };
/** `closeAll` ends when it has found no open window this many times in a row. */
const LOOKS_WITHOUT_WINDOW = 4;
const ENTRANCE_LIST = 'right_btn_list/scroll/content';
/** Number of drags after which `findOnOrderBar` scrolls in the other direction. */
const MAX_SCROLLS = 6;
/** Time in which a window opens after a tap, also on a busy machine. */
const OPEN_TIMEOUT_SECONDS = 15;

/** Plays a short visit of a player with some progress: signs in, buys cards, claims rewards and reads mail. */
export class ReturningPlayer {
  constructor(
    private readonly player: Player,
    private readonly onStage: (stage: string) => Promise<void>,
    private readonly isEventRunning: (event: EnActivityType) => boolean,
  ) {}

  async shortVisit(reload: () => Promise<unknown>): Promise<void> {
    const { player } = this;
    await player.waitFor('main_view');
    await player.settle();
    await this.onStage('room open');
    const day = await this.signIn();
    await this.onStage('signed in');
    await this.closeAll();

    await this.buyCards();
    await this.onStage('cards bought');
    await this.openBox();
    await this.onStage('box opened');
    if (this.isEventRunning(EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD)) {
      await this.claimPassReward();
      await this.onStage('pass rewards claimed');
    }
    await this.readMail();
    await this.onStage('mail read');

    const before = await this.progress();
    await reload();
    await player.waitFor('main_view');
    await player.settle();
    assert.deepEqual(await this.progress(), before);
    if ((await this.today()) === day)
      assert.equal(
        (await player.findVisible('signin/signin_btn')).length,
        0,
        'The sign-in window opens again after the reload.',
      );
    await this.onStage('progress kept after a reload');
  }

  /**
   * Claims the sign-in reward, and returns the number of the day. If the sign-in window does not open automatically,
   * the player finds it behind one of the entrances.
   */
  private async signIn(): Promise<number> {
    const { player } = this;
    const button = 'signin/signin_btn';
    await this.closeAll(button);
    let tried = 0;
    await this.open(button, async () => {
      await this.goHome();
      const entrances = await player.findVisible(`${ENTRANCE_LIST}/btn_content/activity_btn`);
      return entrances[tried++ % entrances.length] ?? assert.fail('There is no entrance beside the room.');
    });
    const day = await this.today();
    await player.tapUntilGone(button);
    // The window may close at midnight, so the bot also continues if a new day has started.
    const isSigned = async () =>
      (await player.findVisible('sign_in_view/signined_btn')).length || (await this.today()) !== day;
    await player.until('the sign-in reward is claimed', isSigned);
    return day;
  }

  private async today(): Promise<number> {
    return dayNumber(await this.player.time());
  }

  /** Buys a pack of diamonds and card boxes with play money. */
  private async buyCards(): Promise<void> {
    const { player } = this;
    const { diamonds } = await player.state();
    await this.openTab('item_card', 'card_view');
    await this.closeAll();
    await this.open('pay_view/ok_btn', async () => {
      await this.open('card_gift_view', () => this.findBoxOffer());
      await player.settle();
      return player.waitFor('card_gift_view/container/buy_btn$Button');
    });
    await player.tapUntilGone('pay_view/ok_btn');
    await player.until('the diamonds are granted', async () => (await player.state()).diamonds > diamonds);
    await this.closeAll();
  }

  /** Returns the entrance to the offer of card boxes. It is the last entrance without a countdown. */
  private async findBoxOffer(): Promise<FoundNode> {
    const entrances = await this.player.findVisible(`${ENTRANCE_LIST}/btn_content/activity_btn`);
    const times = await this.player.findVisible(`${ENTRANCE_LIST}/btn_text/activity_text`);
    const offer = entrances[times.findLastIndex(({ text }) => !text.trim())];
    assert(offer, 'The album has no entrance to the card box.');
    return offer;
  }

  private async openBox(): Promise<void> {
    const { player } = this;
    await this.openTab('item_board', 'game_board');
    await this.closeAll();
    const { board } = await player.state();
    // The received items are at the start of the order bar, but the bar can scroll away from them to an order that is
    // ready. So the bot scrolls back until their list is open.
    await player.until('the list of received items is open', async () => {
      if ((await player.findVisible('unclaimed_item')).length) return true;
      await this.closeAll();
      await this.scrollOrderBar(1);
      // The button may be hidden again if the order bar has scrolled back to an order.
      const [waiting] = await player.findVisible('unclaimed_item_btn');
      if (waiting) await player.touch(waiting);
      await player.pause(2);
      return false;
    });
    await player.tap('unclaimed_item');
    const cell = await player.until('the card box is on the board', async () => {
      const now = (await player.state()).board;
      return Object.keys(now).find((place) => now[place] !== board[place]);
    });
    const [column = 0, row = 0] = cell.split(',').map(Number);
    // The open list of received items may cover the card box.
    await player.tapUntilGone('unclaimed_item_list_view/bg_top');
    await player.until('the card box has given its cards', async () => {
      if ((await player.findVisible('reward_view')).length) return true;
      // The drag on the order bar may have opened the help window of the pass.
      const [rules] = await player.findVisible('main_rule_view');
      if (rules) await player.touch(rules);
      await player.tapCell([column, row]);
      await player.pause(1);
      return false;
    });
    await this.closeAll();
  }

  private async claimPassReward(): Promise<void> {
    const { player } = this;
    const { energy } = await player.state();
    await this.open('main_pass_card_view', () => this.findOnOrderBar('main_entrance'));
    await player.until('the energy is granted', async () => {
      if ((await player.state()).energy > energy) return true;
      const [gift] = await player.findVisible('limit_gift_view/close_btn');
      const [claim] = await player.findVisible('getAllBtn');
      const next = gift ?? claim;
      if (next) await player.touch(next);
      await player.pause(1);
      return false;
    });
    await this.closeAll();
  }

  private async readMail(): Promise<void> {
    const { player } = this;
    await this.openTab('item_room', 'main_view');
    await this.closeAll();
    const mail = 'drawer/btn_ScrollView/view/content/mail';
    await this.open('reward_view', async () => {
      await this.open('mail_cell', async () => {
        await this.open(mail, () => player.waitFor('drawer_btn'));
        await player.settle();
        return player.waitFor(mail);
      });
      await player.settle();
      return player.waitFor('mail_view/reward_btn');
    });
    await this.closeAll();
  }

  /** Scrolls the order bar back and forth until the node is visible, and returns the node. */
  private findOnOrderBar(name: string): Promise<FoundNode> {
    const { player } = this;
    let scrolls = 0;
    return player.until(`"${name}" is visible`, async () => {
      const [seen] = await player.findVisible(name);
      if (seen) return seen;
      await this.scrollOrderBar(Math.floor(scrolls++ / MAX_SCROLLS) % 2 ? -1 : 1);
      return undefined;
    });
  }

  /** Scrolls the order bar towards its start (1) or its end (-1). */
  private async scrollOrderBar(way: 1 | -1): Promise<void> {
    const { player } = this;
    const { x, y, width, height } = await player.waitFor('task_view');
    const before = { x: x + width / 4, y: y + height / 2 };
    const right = { ...before, x: x + width * 0.9 };
    await (way > 0 ? player.drag(before, right) : player.drag(right, before));
    await player.pause(1);
  }

  /** Opens a tab. If the current page has a back button, the bot returns to the room first. */
  private async openTab(name: string, page: string): Promise<void> {
    const { player } = this;
    await this.goHome();
    await this.open(page, () => player.waitFor(name));
  }

  private async goHome(): Promise<void> {
    const { player } = this;
    if (!(await player.findVisible('back_btn')).length) return;
    await this.open('main_view', () => player.waitFor('back_btn'));
    await player.settle();
  }

  /**
   * Taps the button returned by `way` until the node `wanted` is visible. Closes all windows before each new attempt,
   * because a window may have received the tap.
   */
  private async open(wanted: string, way: () => Promise<FoundNode>): Promise<void> {
    const { player } = this;
    await player.until(`"${wanted}" is open`, async () => {
      if ((await player.findVisible(wanted)).length) return true;
      await player.touch(await way());
      if (await player.within(OPEN_TIMEOUT_SECONDS, async () => (await player.findVisible(wanted)).length)) return true;
      await this.closeAll();
      return false;
    });
  }

  private async progress(): Promise<Pick<State, 'board' | 'energy' | 'diamonds' | 'stars' | 'level'>> {
    const { board, energy, diamonds, stars, level } = await this.player.state();
    return { board, energy, diamonds, stars, level };
  }

  /** Closes all windows. Stops as soon as the node `wanted` is visible. */
  async closeAll(wanted?: string): Promise<void> {
    const { player } = this;
    let looksWithoutWindow = 0;
    await player.until('no window is open', async () => {
      await player.pause(0.5);
      // A window may still be opening.
      await player.settle();
      if (wanted && (await player.findVisible(wanted)).length) return true;
      const way = await this.findCloseButton();
      looksWithoutWindow = way ? 0 : looksWithoutWindow + 1;
      if (way) await player.touch(way);
      return looksWithoutWindow >= LOOKS_WITHOUT_WINDOW;
    });
  }

  private async findCloseButton(): Promise<FoundNode | undefined> {
    const { player } = this;
    const look = async (name: string) => {
      const [seen] = await player.findVisible(name);
      return seen && CLOSED_BY_MARGIN.includes(name) ? { ...seen, ...LEFT_MARGIN } : seen;
    };
    return (await Promise.all(CLOSE_BUTTONS.map(look))).find((way) => way);
  }
}
