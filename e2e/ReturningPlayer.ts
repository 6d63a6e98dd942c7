import assert from 'node:assert/strict';
import { dayNumber } from '#framework/GameDate';
import type { FoundNode } from '#hosts/web/gameHandle';
import { EnActivityType } from '#schema/pb';
import type { Player, State } from './Player';

/** Whatever opens by itself is closed by one of these, the first of them that he sees: the cross, a no, the way on, the way back. */
const WAYS_OUT = [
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
const CLOSED_BESIDE = ['all_mask', 'goto_btn'];
const BESIDE = { x: 0, width: 8 };
/** Looks without a window, one after another, until nothing more seems to come. */
const CALM = 4;
/** The column at the right of a page. */
const ENTRANCES = 'right_btn_list/scroll/content';
/** From one end of the bar of orders to the other. */
const ROLLS = 6;
/** Seconds in which a window answers a touch, also on a busy machine. */
const ANSWERS = 15;

/** Somebody of level 19 who looks in for a few minutes: takes what the day has for him, and buys a little. */
export class Visitor {
  constructor(
    private readonly player: Player,
    private readonly reached: (stage: string) => Promise<void>,
    private readonly isPlayed: (event: EnActivityType) => boolean,
  ) {}

  async shortVisit(reload: () => Promise<unknown>): Promise<void> {
    const { player } = this;
    await player.find('main_view');
    await player.rest();
    await this.reached('come in');
    const day = await this.signIn();
    await this.reached('signed in');
    await this.closeAll();

    await this.buyCards();
    await this.reached('cards bought');
    await this.openBox();
    await this.reached('box opened');
    if (this.isPlayed(EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD)) {
      await this.takePassReward();
      await this.reached('pass reward taken');
    }
    await this.readMail();
    await this.reached('mail read');

    const left = await this.belongings();
    await reload();
    await player.find('main_view');
    await player.rest();
    assert.deepEqual(await this.belongings(), left);
    if ((await this.today()) === day)
      assert.equal((await player.see('signin/signin_btn')).length, 0, 'The sign-in is offered twice.');
    await this.reached('all kept');
  }

  /** Each day has windows of its own before it. It stays away while an event is new: then he looks behind the entrances. Gives the day. */
  private async signIn(): Promise<number> {
    const { player } = this;
    const button = 'signin/signin_btn';
    await this.closeAll(button);
    let tried = 0;
    await this.open(button, async () => {
      await this.goHome();
      const entrances = await player.see(`${ENTRANCES}/btn_content/activity_btn`);
      return entrances[tried++ % entrances.length] ?? assert.fail('There is no entrance beside the room.');
    });
    const day = await this.today();
    await player.tapAway(button);
    // With its last midnight the week's page goes.
    const isSigned = async () => (await player.see('sign_in_view/signined_btn')).length || (await this.today()) !== day;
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
      await this.open('card_gift_view', () => this.boxOffer());
      await player.rest();
      return player.find('card_gift_view/container/buy_btn$Button');
    });
    await player.tapAway('pay_view/ok_btn');
    await player.until('the diamonds are there', async () => (await player.state()).diamonds > diamonds);
    await this.closeAll();
  }

  /** The last entrance of the album that counts no time down: below it stands the market, in the last days of a season. */
  private async boxOffer(): Promise<FoundNode> {
    const entrances = await this.player.see(`${ENTRANCES}/btn_content/activity_btn`);
    const times = await this.player.see(`${ENTRANCES}/btn_text/activity_text`);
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
      if ((await player.see('unclaimed_item')).length) return true;
      await this.closeAll();
      await this.rollBar(1);
      // On its way to a guest the bar may have carried it off again.
      const [waiting] = await player.see('unclaimed_item_btn');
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
    await player.tapAway('unclaimed_item_list_view/bg_top');
    await player.until('a card comes out', async () => {
      if ((await player.see('reward_view')).length) return true;
      // A finger on the rolling bar may have opened the rules of the pass.
      const [rules] = await player.see('main_rule_view');
      if (rules) await player.touch(rules);
      await player.tapCell([column, row]);
      await player.pause(1);
      return false;
    });
    await this.closeAll();
  }

  private async takePassReward(): Promise<void> {
    const { player } = this;
    const { energy } = await player.state();
    await this.open('main_pass_card_view', () => this.onBar('main_entrance'));
    await player.until('the energy is there', async () => {
      if ((await player.state()).energy > energy) return true;
      const [gift] = await player.see('limit_gift_view/close_btn');
      const [claim] = await player.see('getAllBtn');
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
        await this.open(mail, () => player.find('drawer_btn'));
        await player.rest();
        return player.find(mail);
      });
      await player.rest();
      return player.find('mail_view/reward_btn');
    });
    await this.closeAll();
  }

  /** With each order that gets ready, things move on there: he looks along the whole bar. */
  private onBar(name: string): Promise<FoundNode> {
    const { player } = this;
    let rolls = 0;
    return player.until(`"${name}" shows`, async () => {
      const [seen] = await player.see(name);
      if (seen) return seen;
      await this.rollBar(Math.floor(rolls++ / ROLLS) % 2 ? -1 : 1);
      return undefined;
    });
  }

  /** Towards its beginning, or its end. */
  private async rollBar(way: 1 | -1): Promise<void> {
    const { player } = this;
    const { x, y, width, height } = await player.find('task_view');
    const left = { x: x + width / 4, y: y + height / 2 };
    const right = { ...left, x: x + width * 0.9 };
    await (way > 0 ? player.drag(left, right) : player.drag(right, left));
    await player.pause(1);
  }

  /** From the board, the way to all tabs leads through the room. */
  private async openTab(name: string, page: string): Promise<void> {
    const { player } = this;
    await this.goHome();
    await this.open(page, () => player.find(name));
  }

  private async goHome(): Promise<void> {
    const { player } = this;
    if (!(await player.see('back_btn')).length) return;
    await this.open('main_view', () => player.find('back_btn'));
    await player.rest();
  }

  /** Touches what leads there until it shows: a window that came by itself may have taken the touch, and is closed. */
  private async open(wanted: string, way: () => Promise<FoundNode>): Promise<void> {
    const { player } = this;
    await player.until(`"${wanted}" opens`, async () => {
      if ((await player.see(wanted)).length) return true;
      await player.touch(await way());
      if (await player.within(ANSWERS, async () => (await player.see(wanted)).length)) return true;
      await this.closeAll();
      return false;
    });
  }

  private async belongings(): Promise<Pick<State, 'board' | 'energy' | 'diamonds' | 'stars' | 'level'>> {
    const { board, energy, diamonds, stars, level } = await this.player.state();
    return { board, energy, diamonds, stars, level };
  }

  /** Until that shows, if there is something that he waits for. */
  async closeAll(wanted?: string): Promise<void> {
    const { player } = this;
    let calm = 0;
    await player.until('no window is open', async () => {
      await player.pause(0.5);
      // What is still on its way may be a window, or lie unseen where the next touch goes.
      await player.rest();
      if (wanted && (await player.see(wanted)).length) return true;
      const way = await this.wayOut();
      calm = way ? 0 : calm + 1;
      if (way) await player.touch(way);
      return calm >= CALM;
    });
  }

  private async wayOut(): Promise<FoundNode | undefined> {
    const { player } = this;
    const look = async (name: string) => {
      const [seen] = await player.see(name);
      return seen && CLOSED_BESIDE.includes(name) ? { ...seen, ...BESIDE } : seen;
    };
    return (await Promise.all(WAYS_OUT.map(look))).find((way) => way);
  }
}
