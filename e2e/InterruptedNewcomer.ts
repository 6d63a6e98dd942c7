import assert from 'node:assert/strict';
import { setTimeout as pause } from 'node:timers/promises';
import {
  BREAD,
  CROISSANT,
  cellsWith,
  FIRST_STEP,
  isDialog,
  LEVEL_STEP,
  Newcomer,
  ORDER_STEP,
  pickProgress,
  stepsFrom,
  type TutorialStep,
  WHEAT,
} from './Newcomer';

/** A reload during one of these steps starts the tutorial again from its first step. */
const RESTARTING_STEPS = stepsFrom(FIRST_STEP);
const STEPS = new Map(
  [...RESTARTING_STEPS, ...stepsFrom(ORDER_STEP), ...stepsFrom(LEVEL_STEP)].map((step) => [step.id, step]),
);

/** True if the step is only a hint. An animated hint may keep the game from becoming idle. */
const isHint = ({ force }: TutorialStep): boolean => force === 'false';

/**
 * Plays the tutorial, and reloads the page once in each step. After the reload the progress must be the same, or the
 * tutorial must start again.
 */
export class InterruptedNewcomer extends Newcomer {
  private readonly seenSteps = new Set<string>();

  override async playTutorial(reload: () => Promise<unknown>): Promise<void> {
    const { player } = this;
    const { seenSteps } = this;
    for (;;) {
      const state = await player.state();
      if (cellsWith(state, BREAD).length > 0) break;
      const step = STEPS.get(state.guide ?? '');
      if (!step) {
        await this.playWithoutTutorial();
        continue;
      }
      await this.waitForTutorialStep(step.id);
      if (seenSteps.has(step.id)) await this.endStep(step);
      else {
        seenSteps.add(step.id);
        await this.interrupt(step, reload);
        await this.onStage(`interrupted at ${step.id}`);
      }
    }
    assert.deepEqual([...seenSteps].sort(), [...STEPS.keys()].sort());
  }

  protected override async waitForTutorialStep(id: string): Promise<void> {
    const step = STEPS.get(id);
    if (step && isHint(step)) await pause(1500);
    else await super.waitForTutorialStep(id);
  }

  private async endStep(step: TutorialStep): Promise<void> {
    await this.completeStep(step);
    await this.player.until(`tutorial step ${step.id} has ended`, async () => {
      return (await this.player.state()).guide !== step.id;
    });
  }

  protected async interrupt(step: TutorialStep, reload: () => Promise<unknown>): Promise<void> {
    const { player } = this;
    if (!isDialog(step) && !isHint(step)) {
      for (const wrong of ['dialog', 'dialog', 'role', 'level_layer']) {
        if ((await player.findVisible(wrong)).length > 0) await player.tap(wrong);
      }
      await player.idle();
      assert.equal((await player.state()).guide, step.id);
    }
    const before = await player.state();
    await reload();
    await player.waitFor('main_view');
    const after = await player.state();
    if (RESTARTING_STEPS.includes(step)) await this.waitForTutorialStep(FIRST_STEP);
    else assert.deepEqual(pickProgress(after), pickProgress(before));
  }

  /**
   * Makes one move between two tutorial steps, for example a merge. Does nothing if the next step has already started.
   */
  private async playWithoutTutorial(): Promise<void> {
    const { player } = this;
    await player.settle();
    const { guide, stars, board, room } = await player.state();
    if (STEPS.has(guide ?? '')) return;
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
