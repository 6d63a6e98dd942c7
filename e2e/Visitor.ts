import assert from 'node:assert/strict';
import { dayNumber } from '#framework/GameDate';
import type { FoundNode } from '#hosts/web/gameHandle';
import type { Player, State } from './Player';

/** Whatever opens by itself is closed by one of these, the topmost first. */
const WAYS_OUT = ['reward_view/click_btn', 'close_btn', 'btn_close$Button', 'go_btn'];
/** An invitation may have no cross: a touch beside it closes it. */
const INVITES = 'goto_btn';
const BESIDE = { x: 0, width: 8 };
/** Looks without a window, one after another, until nothing more seems to come. */
const CALM = 4;
/** Seconds in which a window answers a touch, also on a busy machine. */
const ANSWERS = 15;

/** Somebody of level 19 who looks in for a few minutes: takes what the day has for him, and buys a little. */
export class Visitor {
  constructor(
    private readonly player: Player,
    private readonly reached: (stage: string) => Promise<void>,
  ) {}

  async shortVisit(reload: () => Promise<unknown>): Promise<void> {
    const { player } = this;
    await player.find('main_view');
    await player.find('sign_in_view');
    await player.idle();
    await player.tapAway('signin/signin_btn');
    await player.find('sign_in_view/signined_btn');
    const day = dayNumber(await player.time());
    await this.reached('signed in');
    await this.closeAll();

    await this.buyCards();
    await this.reached('cards bought');
    await this.openBox();
    await this.reached('box opened');
    await this.takePassReward();
    await this.reached('pass reward taken');
    await this.readMail();
    await this.reached('mail read');

    const left = await this.belongings();
    await reload();
    await player.find('main_view');
    await player.idle();
    assert.deepEqual(await this.belongings(), left);
    if (dayNumber(await player.time()) === day)
      assert.equal((await player.see('signin/signin_btn')).length, 0, 'The sign-in is offered twice.');
    await this.reached('all kept');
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
    const column = 'right_btn_list/scroll/content';
    const entrances = await this.player.see(`${column}/btn_content/activity_btn`);
    const times = await this.player.see(`${column}/btn_text/activity_text`);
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
      const bar = await player.find('task_view');
      const y = bar.y + bar.height / 2;
      await player.drag({ x: bar.x + bar.width / 4, y }, { x: bar.x + bar.width * 0.9, y });
      await player.pause(1);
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
    await this.open('main_pass_card_view', () => player.find('main_entrance'));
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

  /** From the board, the way to all tabs leads through the room. */
  private async openTab(name: string, page: string): Promise<void> {
    const { player } = this;
    if ((await player.see('back_btn')).length) {
      await this.open('main_view', () => player.find('back_btn'));
      await player.rest();
    }
    await this.open(page, () => player.find(name));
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

  private async closeAll(): Promise<void> {
    const { player } = this;
    let calm = 0;
    await player.until('no window is open', async () => {
      await player.pause(0.5);
      // What is still on its way may be a window, or lie unseen where the next touch goes.
      await player.rest();
      const seen = await Promise.all(WAYS_OUT.map((name) => player.see(name)));
      const [invitation] = await player.see(INVITES);
      const way = seen.flat().at(0) ?? (invitation && { ...invitation, ...BESIDE });
      calm = way ? 0 : calm + 1;
      if (way) await player.touch(way);
      return calm >= CALM;
    });
  }
}
