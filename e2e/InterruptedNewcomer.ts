import assert from 'node:assert/strict';
import { setTimeout as pause } from 'node:timers/promises';
import { BREAD, CROISSANT, cellsWith, Newcomer, pickKept, WHEAT } from './Newcomer';

/** Until here a newcomer who leaves begins anew. */
const FIRST_WORDS = ['210001', '210002', '210003', '210004', '210005', '210006'];
/** Only a hint: the items themselves lean towards each other, and never rest. */
const HINT = '210014';
/** A tap anywhere answers these. */
const ONLY_WORDS = ['210001', '210006', '210011'];

/**
 * Is torn out of the game at every step of the guide, after touching all that he should not. He is led on each time, and
 * keeps what he had.
 */
export class Interrupted extends Newcomer {
  private readonly answers: Readonly<Record<string, () => Promise<void>>> = {
    '210001': () => this.player.tap('tutorial_view'),
    '210002': () => this.player.tap('item_board'),
    '210003': () => this.merge(WHEAT),
    '210004': () => this.tapBasket(),
    '210005': () => this.tapBasket(),
    '210006': () => this.player.tap('tutorial_view'),
    '210009': () => this.player.tap('task_complete'),
    '210010': () => this.player.tap('magic_view'),
    '210011': () => this.player.tap('tutorial_view'),
    '210012': () => this.player.tapAway('enter_btn'),
    '210013': () => this.player.tap('unclaimed_item_btn'),
    '210014': () => this.merge(CROISSANT),
  };

  private readonly met = new Set<string>();

  override async firstEvening(reload: () => Promise<unknown>): Promise<void> {
    const { player } = this;
    const { met } = this;
    for (;;) {
      const state = await player.state();
      if (cellsWith(state, BREAD).length > 0) break;
      const answer = this.answers[state.guide ?? ''];
      if (!state.guide || !answer) {
        await this.goOnAlone();
        continue;
      }
      await this.guide(state.guide);
      if (met.has(state.guide)) await this.answer(state.guide, answer);
      else {
        met.add(state.guide);
        await this.interrupt(state.guide, reload);
        await this.reached(`interrupted at ${state.guide}`);
      }
    }
    assert.deepEqual([...met].sort(), Object.keys(this.answers).sort());
  }

  protected override async guide(step: string): Promise<void> {
    if (step === HINT) await pause(1500);
    else await super.guide(step);
  }

  private async answer(step: string, answer: () => Promise<void>): Promise<void> {
    await answer();
    await this.player.until(`${step} is over`, async () => (await this.player.state()).guide !== step);
  }

  protected async interrupt(step: string, reload: () => Promise<unknown>): Promise<void> {
    const { player } = this;
    if (!ONLY_WORDS.includes(step) && step !== HINT) {
      for (const wrong of ['dialog', 'dialog', 'role', 'level_layer']) {
        if ((await player.see(wrong)).length > 0) await player.tap(wrong);
      }
      await player.idle();
      assert.equal((await player.state()).guide, step);
    }
    const left = await player.state();
    await reload();
    await player.find('main_view');
    const back = await player.state();
    if (FIRST_WORDS.includes(step)) await this.guide('210001');
    else assert.deepEqual(pickKept(back), pickKept(left));
  }

  /** What lies nearest, where no guide speaks. On a busy machine its word may only be on its way. */
  private async goOnAlone(): Promise<void> {
    const { player } = this;
    await player.rest();
    const { guide, stars, board, room } = await player.state();
    if (guide && this.answers[guide]) return;
    const sees = async (name: string) => (await player.see(name)).length > 0;
    if (await sees('up_level_view')) await player.tap('get_btn');
    else if (await sees('enter_btn')) await player.tap('enter_btn');
    else if (await sees('item_board')) {
      const mayBuild = this.met.has('210012') && stars >= 3 && room.built.length === 0;
      await player.tap(mayBuild ? 'build_btn' : 'item_board');
    } else if (await sees('game_board')) {
      const pair = [CROISSANT, WHEAT].find((item) => Object.values(board).filter((each) => each === item).length > 1);
      if (pair) await this.merge(pair);
      else await this.tapBasket();
    }
    await pause(800);
  }
}
