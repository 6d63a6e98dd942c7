import assert from 'node:assert/strict';
import type { Player, State } from './Player';

type Cell = readonly [x: number, y: number];

export const WHEAT = '10001';
const COOKIE = '10002';
export const CROISSANT = '10004';
export const BREAD = '10005';
export const BASKET = '10111';

/** Buttons of the opening story, in the order in which the player taps them. */
export const STORY_BUTTONS = [
  'break_into_btn',
  'next_btn',
  'quilt_btn',
  'sofa_btn',
  'next_btn',
  'next_btn',
  'start_new_life_btn',
];

export const cellsWith = ({ board }: State, item: string): Cell[] =>
  Object.entries(board).flatMap(([cell, found]) => {
    const [x = 0, y = 0] = cell.split(',').map(Number);
    return found === item ? [[x, y] as const] : [];
  });

export const pickProgress = ({ board, room, stars, level }: State) => ({ board, room, stars, level });

/** Plays the opening story and the tutorial as a new player, and reloads the page during the tutorial. */
export class Newcomer {
  constructor(
    protected readonly player: Player,
    protected readonly onStage: (stage: string) => Promise<void>,
  ) {}

  async playTutorial(reload: () => Promise<unknown>): Promise<void> {
    const { player } = this;
    await this.watchStory();
    await this.waitForTutorialStep('210001');
    await this.onStage('first tutorial step');
    await player.tap('tutorial_view');
    await this.waitForTutorialStep('210002');
    await player.tap('item_board');

    await this.waitForTutorialStep('210003');
    await this.onStage('board open');
    await this.merge(WHEAT);
    for (const step of ['210004', '210005']) {
      await this.waitForTutorialStep(step);
      await this.tapBasket();
    }
    await this.waitForTutorialStep('210006');
    await player.tap('tutorial_view');
    await player.until('the first tutorial has ended', async () => !(await player.state()).guide);
    await this.onStage('first tutorial completed');

    await this.makeCookies(2);
    await this.waitForTutorialStep('210009');
    await this.onStage('first order ready');
    await reload();
    await this.returnToBoard();
    await this.waitForTutorialStep('210009');
    await player.tap('task_complete');
    await player.until('the stars are granted', async () => (await player.state()).stars >= 3);

    await this.waitForTutorialStep('210010');
    await player.tap('magic_view');
    await this.waitForTutorialStep('210012');
    await this.onStage('before the first furniture');
    await player.tapUntilGone('enter_btn');
    await player.waitFor('get_btn');
    await player.idle();
    await player.tap('get_btn');
    await player.until(
      'the window of the level-up has closed',
      async () => (await player.findVisible('up_level_view')).length === 0,
    );
    await player.idle();
    await this.onStage('first furniture built');
    const before = await player.state();
    assert.equal(before.room.built.length, 1);
    assert.equal(before.level, 2);

    await reload();
    await player.waitFor('main_view');
    await player.idle();
    await this.onStage('reloaded');
    assert.deepEqual(pickProgress(await player.state()), pickProgress(before));

    await this.returnToBoard();
    await this.waitForTutorialStep('210011');
    await player.tap('tutorial_view');
    await this.waitForTutorialStep('210013');
    await player.tap('unclaimed_item_btn');
    await this.waitForTutorialStep('210014');
    await this.merge(CROISSANT);
    await player.until('the last tutorial has ended', async () => cellsWith(await player.state(), BREAD).length === 1);
    await this.onStage('tutorial completed');
  }

  protected async watchStory(): Promise<void> {
    for (const button of STORY_BUTTONS) await this.player.tapUntilGone(button);
    await this.onStage('opening story completed');
  }

  private async returnToBoard(): Promise<void> {
    await this.player.waitFor('main_view');
    await this.player.idle();
    await this.player.tap('item_board');
  }

  protected async waitForTutorialStep(id: string): Promise<void> {
    await this.player.until(`tutorial step ${id} starts`, async () => (await this.player.state()).guide === id);
    await this.player.waitFor('tutorial_view');
    await this.player.settle();
    // The font files that are loaded first must contain all letters of the tutorial. If a letter is missing, add its
    // text to FIRST_TEXTS in tools/content/webFonts.ts.
    assert.deepEqual(
      await this.player.loadedExtraFonts(),
      [],
      'The tutorial needs letters that the first font files lack.',
    );
  }

  protected async merge(item: string): Promise<void> {
    const [first, second] = cellsWith(await this.player.state(), item);
    assert(first && second, `The board needs two items ${item} to merge.`);
    await this.player.dragCell(first, second);
  }

  protected async tapBasket(): Promise<void> {
    const [basket] = cellsWith(await this.player.state(), BASKET);
    assert(basket);
    await this.player.tapCell(basket);
  }

  /** Taps the basket and merges wheat until `count` cookies are on the board. */
  protected async makeCookies(count: number): Promise<void> {
    await this.player.until(`${count} cookies are on the board`, async () => {
      const state = await this.player.state();
      if (cellsWith(state, COOKIE).length >= count) return true;
      if (cellsWith(state, WHEAT).length >= 2) await this.merge(WHEAT);
      else await this.tapBasket();
      await this.player.idle();
      return false;
    });
  }
}
