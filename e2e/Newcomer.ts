import assert from 'node:assert/strict';
import { type Row, readTables } from '#content/loadTables';
import type { Player, State } from './Player';

type Cell = readonly [x: number, y: number];
export type TutorialStep = Row<'guides'>;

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

/** First steps of the tutorials that each new player sees. The second one starts when an order is ready. */
export const [FIRST_STEP, ORDER_STEP, LEVEL_STEP] = ['210001', '210009', '210011'] as const;
/** Buttons that a tutorial step can point at, by the name of the target in the column `locations`. */
const BUTTONS: Readonly<Record<string, string>> = {
  TabBar: 'item_board',
  TaskComplete: 'task_complete',
  TaskMagic: 'magic_view',
  BoardReceive: 'unclaimed_item_btn',
};

const steps = new Map(readTables().guides.map((step) => [step.id, step]));

/** Returns a step of the table `guides`, and all steps that follow it. */
export function stepsFrom(first: string): readonly TutorialStep[] {
  const step = steps.get(first);
  return step ? [step, ...stepsFrom(step.next)] : [];
}

/** True if a tap anywhere on the screen completes the step. */
export const isDialog = ({ action, force }: TutorialStep): boolean => action === 'GoNext' && force === 'true';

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
    await this.playFirstTutorial();

    await this.makeCookies(2);
    await this.waitForTutorialStep(ORDER_STEP);
    await this.onStage('first order ready');
    await reload();
    await this.returnToBoard();
    await this.playSteps(ORDER_STEP);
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
    await this.playSteps(LEVEL_STEP);
    await player.until('the last tutorial has ended', async () => cellsWith(await player.state(), BREAD).length === 1);
    await this.onStage('tutorial completed');
  }

  protected async playFirstTutorial(): Promise<void> {
    const { player } = this;
    await this.playSteps(FIRST_STEP);
    await player.until('the first tutorial has ended', async () => !(await player.state()).guide);
    await this.onStage('first tutorial completed');
  }

  /** Completes a tutorial from this step on. */
  private async playSteps(first: string): Promise<void> {
    for (const step of stepsFrom(first)) {
      await this.waitForTutorialStep(step.id);
      await this.onStage(`tutorial step ${step.id}`);
      await this.completeStep(step);
    }
  }

  /** Does what a tutorial step asks for. */
  protected async completeStep(step: TutorialStep): Promise<void> {
    const [target = '', item = ''] = step.locations.split('_');
    if (isDialog(step)) await this.player.tap('tutorial_view');
    else if (target === 'BoardGridAllItems') await this.merge(item);
    else if (target === 'BoardGridItem') await this.tapItem(item);
    else if (target === 'BuildRoomObject') await this.player.tapUntilGone('enter_btn');
    else {
      const button = BUTTONS[target];
      assert(button, `Tutorial step ${step.id} points at "${target}". Add its button to BUTTONS in e2e/Newcomer.ts.`);
      await this.player.tap(button);
    }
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
    await this.tapItem(BASKET);
  }

  private async tapItem(item: string): Promise<void> {
    const [cell] = cellsWith(await this.player.state(), item);
    assert(cell, `The board has no item ${item}.`);
    await this.player.tapCell(cell);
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
