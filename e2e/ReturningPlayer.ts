import assert from 'node:assert/strict';
import { dayNumber } from '#framework/GameDate';
import type { FoundNode } from '#hosts/web/gameHandle';
import { EnActivityType } from '#schema/pb';
import type { Player, State } from './Player';

/** Whatever opens by itself is closed by one of these, the first of them that he sees: the cross, a no, the way on, the way back. */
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
/** Rules and invitations may have no cross, and their button leads away: a touch beside them closes them. */
const CLOSED_BY_MARGIN = ['all_mask', 'goto_btn'];
const LEFT_MARGIN = { x: 0, width: 8 };
/** Looks without a window, one after another, until nothing more seems to come. */
const LOOKS_WITHOUT_WINDOW = 4;
/** The column at the right of a page. */
const ENTRANCE_LIST = 'right_btn_list/scroll/content';
/** From one end of the bar of orders to the other. */
const MAX_SCROLLS = 6;
/** Seconds in which a window answers a touch, also on a busy machine. */
const OPEN_TIMEOUT_SECONDS = 15;

/** Somebody of level 19 who looks in for a few minutes: takes what the day has for him, and buys a little. */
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
    await this.onStage('come in');
    const day = await this.signIn();
    await this.onStage('signed in');
    await this.closeAll();

    await this.buyCards();
    await this.onStage('cards bought');
    await this.openBox();
    await this.onStage('box opened');
    if (this.isEventRunning(EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD)) {
      await this.claimPassReward();
      await this.onStage('pass reward taken');
    }
    await this.readMail();
    await this.onStage('mail read');

    const before = await this.progress();
    await reload();
    await player.waitFor('main_view');
    await player.settle();
    assert.deepEqual(await this.progress(), before);
    if ((await this.today()) === day)
      assert.equal((await player.findVisible('signin/signin_btn')).length, 0, 'The sign-in is offered twice.');
    await this.onStage('all kept');
  }

  /** Each day has windows of its own before it. It stays away while an event is new: then he looks behind the entrances. Gives the day. */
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
    // With its last midnight the week's page goes.
    const isSigned = async () =>
      (await player.findVisible('sign_in_view/signined_btn')).length || (await this.today()) !== day;
    await player.until('he has signed in', isSigned);
    return day;
  }

  private async today(): Promise<number> {
    return dayNumber(await this.player.time());
  }

  /** With play money; its diamonds come at once, its boxes lie beside the board. */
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
    await player.until('the diamonds are there', async () => (await player.state()).diamonds > diamonds);
    await this.closeAll();
  }

  /** The last entrance of the album that counts no time down: below it stands the market, in the last days of a season. */
  private async findBoxOffer(): Promise<FoundNode> {
    const entrances = await this.player.findVisible(`${ENTRANCE_LIST}/btn_content/activity_btn`);
    const times = await this.player.findVisible(`${ENTRANCE_LIST}/btn_text/activity_text`);
    const offer = entrances[times.findLastIndex(({ text }) => !text.trim())];
    assert(offer, 'The album offers no box.');
    return offer;
  }

  private async openBox(): Promise<void> {
    const { player } = this;
    await this.openTab('item_board', 'game_board');
    await this.closeAll();
    const { board } = await player.state();
    // The bar shows the first order that is ready; what was won lies before it. It may still grow, or a window come.
    await player.until('the list of what waits is open', async () => {
      if ((await player.findVisible('unclaimed_item')).length) return true;
      await this.closeAll();
      await this.scrollOrderBar(1);
      // On its way to a guest the bar may have carried it off again.
      const [waiting] = await player.findVisible('unclaimed_item_btn');
      if (waiting) await player.touch(waiting);
      await player.pause(2);
      return false;
    });
    await player.tap('unclaimed_item');
    const cell = await player.until('the box lies on the board', async () => {
      const now = (await player.state()).board;
      return Object.keys(now).find((place) => now[place] !== board[place]);
    });
    const [column = 0, row = 0] = cell.split(',').map(Number);
    // The open list may lie over the box.
    await player.tapUntilGone('unclaimed_item_list_view/bg_top');
    await player.until('a card comes out', async () => {
      if ((await player.findVisible('reward_view')).length) return true;
      // A finger on the rolling bar may have opened the rules of the pass.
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
    await player.until('the energy is there', async () => {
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

  /** With each order that gets ready, things move on there: he looks along the whole bar. */
  private findOnOrderBar(name: string): Promise<FoundNode> {
    const { player } = this;
    let scrolls = 0;
    return player.until(`"${name}" shows`, async () => {
      const [seen] = await player.findVisible(name);
      if (seen) return seen;
      await this.scrollOrderBar(Math.floor(scrolls++ / MAX_SCROLLS) % 2 ? -1 : 1);
      return undefined;
    });
  }

  /** Towards its beginning, or its end. */
  private async scrollOrderBar(way: 1 | -1): Promise<void> {
    const { player } = this;
    const { x, y, width, height } = await player.waitFor('task_view');
    const before = { x: x + width / 4, y: y + height / 2 };
    const right = { ...before, x: x + width * 0.9 };
    await (way > 0 ? player.drag(before, right) : player.drag(right, before));
    await player.pause(1);
  }

  /** From the board, the way to all tabs leads through the room. */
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

  /** Touches what leads there until it shows: a window that came by itself may have taken the touch, and is closed. */
  private async open(wanted: string, way: () => Promise<FoundNode>): Promise<void> {
    const { player } = this;
    await player.until(`"${wanted}" opens`, async () => {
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

  /** Until that shows, if there is something that he waits for. */
  async closeAll(wanted?: string): Promise<void> {
    const { player } = this;
    let looksWithoutWindow = 0;
    await player.until('no window is open', async () => {
      await player.pause(0.5);
      // What is still on its way may be a window, or lie unseen where the next touch goes.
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
