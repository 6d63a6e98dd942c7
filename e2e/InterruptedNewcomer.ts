import assert from 'node:assert/strict';
import { setTimeout as pause } from 'node:timers/promises';
import { BREAD, CROISSANT, cellsWith, Newcomer, pickProgress, WHEAT } from './Newcomer';

/** A reload during one of these steps starts the tutorial again from its first step. */
const RESTARTING_STEPS = ['210001', '210002', '210003', '210004', '210005', '210006'];
/** In this step, an animated hint may keep the game from becoming idle. */
const HINT_STEP = '210014';
/** A tap anywhere on the screen completes these steps. */
const DIALOG_STEPS = ['210001', '210006', '210011'];

/**
 * Plays the tutorial, and reloads the page once in each step. After the reload the progress must be the same, or the
 * tutorial must start again.
 */
export class InterruptedNewcomer extends Newcomer {
  private readonly actions: Readonly<Record<string, () => Promise<void>>> = {
    '210001': () => this.player.tap('tutorial_view'),
    '210002': () => this.player.tap('item_board'),
    '210003': () => this.merge(WHEAT),
    '210004': () => this.tapBasket(),
    '210005': () => this.tapBasket(),
    '210006': () => this.player.tap('tutorial_view'),
    '210009': () => this.player.tap('task_complete'),
    '210010': () => this.player.tap('magic_view'),
    '210011': () => this.player.tap('tutorial_view'),
    '210012': () => this.player.tapUntilGone('enter_btn'),
    '210013': () => this.player.tap('unclaimed_item_btn'),
    '210014': () => this.merge(CROISSANT),
  };

  private readonly seenSteps = new Set<string>();

  override async playTutorial(reload: () => Promise<unknown>): Promise<void> {
    const { player } = this;
    const { seenSteps } = this;
    for (;;) {
      const state = await player.state();
      if (cellsWith(state, BREAD).length > 0) break;
      const action = this.actions[state.guide ?? ''];
      if (!state.guide || !action) {
        await this.playWithoutTutorial();
        continue;
      }
      await this.waitForTutorialStep(state.guide);
      if (seenSteps.has(state.guide)) await this.action(state.guide, action);
      else {
        seenSteps.add(state.guide);
        await this.interrupt(state.guide, reload);
        await this.onStage(`interrupted at ${state.guide}`);
      }
    }
    assert.deepEqual([...seenSteps].sort(), Object.keys(this.actions).sort());
  }

  protected override async waitForTutorialStep(step: string): Promise<void> {
    if (step === HINT_STEP) await pause(1500);
    else await super.waitForTutorialStep(step);
  }

  private async action(step: string, action: () => Promise<void>): Promise<void> {
    await action();
    await this.player.until(`tutorial step ${step} has ended`, async () => (await this.player.state()).guide !== step);
  }

  protected async interrupt(step: string, reload: () => Promise<unknown>): Promise<void> {
    const { player } = this;
    if (!DIALOG_STEPS.includes(step) && step !== HINT_STEP) {
      for (const wrong of ['dialog', 'dialog', 'role', 'level_layer']) {
        if ((await player.findVisible(wrong)).length > 0) await player.tap(wrong);
      }
      await player.idle();
      assert.equal((await player.state()).guide, step);
    }
    const before = await player.state();
    await reload();
    await player.waitFor('main_view');
    const after = await player.state();
    if (RESTARTING_STEPS.includes(step)) await this.waitForTutorialStep('210001');
    else assert.deepEqual(pickProgress(after), pickProgress(before));
  }

  /**
   * Makes one move between two tutorial steps, for example a merge. Does nothing if the next step has already started.
   */
  private async playWithoutTutorial(): Promise<void> {
    const { player } = this;
    await player.settle();
    const { guide, stars, board, room } = await player.state();
    if (guide && this.actions[guide]) return;
    const isVisible = async (name: string) => (await player.findVisible(name)).length > 0;
    if (await isVisible('up_level_view')) await player.tap('get_btn');
    else if (await isVisible('enter_btn')) await player.tap('enter_btn');
    else if (await isVisible('item_board')) {
      const mayBuild = this.seenSteps.has('210012') && stars >= 3 && room.built.length === 0;
      await player.tap(mayBuild ? 'build_btn' : 'item_board');
    } else if (await isVisible('game_board')) {
      const pair = [CROISSANT, WHEAT].find((item) => Object.values(board).filter((each) => each === item).length > 1);
      if (pair) await this.merge(pair);
      else await this.tapBasket();
    }
    await pause(800);
  }
}
