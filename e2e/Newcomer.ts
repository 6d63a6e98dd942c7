import assert from 'node:assert/strict';
import type { Player, State } from './Player';

type Cell = readonly [x: number, y: number];

export const WHEAT = '10001';
const COOKIE = '10002';
export const CROISSANT = '10004';
export const BREAD = '10005';
export const BASKET = '10111';

/** What the opening story wants to be tapped, one after another. */
export const STORY = [
  'break_into_btn',
  'next_btn',
  'quilt_btn',
  'sofa_btn',
  'next_btn',
  'next_btn',
  'start_new_life_btn',
];

export const cellsWith = ({ board }: State, item: string): Cell[] =>
  Object.entries(board).flatMap(([place, what]) => {
    const [x = 0, y = 0] = place.split(',').map(Number);
    return what === item ? [[x, y] as const] : [];
  });

export const pickKept = ({ board, room, stars, level }: State) => ({ board, room, stars, level });

/** Does what the guide says, and plays on by himself where it is silent. */
export class Newcomer {
  constructor(
    protected readonly player: Player,
    protected readonly reached: (stage: string) => Promise<void>,
  ) {}

  async firstEvening(reload: () => Promise<unknown>): Promise<void> {
    const { player } = this;
    await this.watchStory();
    await this.guide('210001');
    await this.reached('greeted');
    await player.tap('tutorial_view');
    await this.guide('210002');
    await player.tap('item_board');

    await this.guide('210003');
    await this.reached('at the board');
    await this.merge(WHEAT);
    for (const step of ['210004', '210005']) {
      await this.guide(step);
      await this.tapBasket();
    }
    await this.guide('210006');
    await player.tap('tutorial_view');
    await player.until('the guide leaves him alone', async () => !(await player.state()).guide);
    await this.reached('guided');

    await this.bake(2);
    await this.guide('210009');
    await this.reached('first order ready');
    await reload();
    await this.toTheBoard();
    await this.guide('210009');
    await player.tap('task_complete');
    await player.until('the stars are paid', async () => (await player.state()).stars >= 3);

    await this.guide('210010');
    await player.tap('magic_view');
    await this.guide('210012');
    await this.reached('about to build');
    await player.tapAway('enter_btn');
    await player.find('get_btn');
    await player.idle();
    await player.tap('get_btn');
    await player.until('the screen is free again', async () => (await player.see('up_level_view')).length === 0);
    await player.idle();
    await this.reached('first furniture');
    const left = await player.state();
    assert.equal(left.room.built.length, 1);
    assert.equal(left.level, 2);

    await reload();
    await player.find('main_view');
    await player.idle();
    await this.reached('back again');
    assert.deepEqual(pickKept(await player.state()), pickKept(left));

    await this.toTheBoard();
    await this.guide('210011');
    await player.tap('tutorial_view');
    await this.guide('210013');
    await player.tap('unclaimed_item_btn');
    await this.guide('210014');
    await this.merge(CROISSANT);
    await player.until('he is on his own', async () => cellsWith(await player.state(), BREAD).length === 1);
    await this.reached('on his own');
  }

  protected async watchStory(): Promise<void> {
    for (const thing of STORY) await this.player.tapAway(thing);
    await this.reached('story seen');
  }

  private async toTheBoard(): Promise<void> {
    await this.player.find('main_view');
    await this.player.idle();
    await this.player.tap('item_board');
  }

  protected async guide(id: string): Promise<void> {
    await this.player.until(`guide ${id} speaks`, async () => (await this.player.state()).guide === id);
    await this.player.find('tutorial_view');
    await this.player.rest();
    // Half of what fonts weigh would come in the middle of the start: see FIRST in tools/content/webFonts.ts.
    assert.deepEqual(await this.player.furtherFonts(), [], 'A newcomer reads letters that the first fonts lack.');
  }

  protected async merge(item: string): Promise<void> {
    const [first, second] = cellsWith(await this.player.state(), item);
    assert(first && second, `There are no two of ${item} to merge.`);
    await this.player.dragCell(first, second);
  }

  protected async tapBasket(): Promise<void> {
    const [basket] = cellsWith(await this.player.state(), BASKET);
    assert(basket);
    await this.player.tapCell(basket);
  }

  /** Makes cookies until there are so many. */
  protected async bake(count: number): Promise<void> {
    await this.player.until(`${count} cookies are baked`, async () => {
      const state = await this.player.state();
      if (cellsWith(state, COOKIE).length >= count) return true;
      if (cellsWith(state, WHEAT).length >= 2) await this.merge(WHEAT);
      else await this.tapBasket();
      await this.player.idle();
      return false;
    });
  }
}
