import assert from 'node:assert/strict';
import { InterruptedNewcomer } from './InterruptedNewcomer';
import { STORY_BUTTONS } from './Newcomer';

/** Long enough for a busy machine. */
const STORY_TIMEOUT_SECONDS = 300;

/**
 * Plays the tutorial while the connection fails. Scenes of the opening story may be missing, but every tutorial step
 * must appear.
 */
export class DisconnectedNewcomer extends InterruptedNewcomer {
  override async playTutorial(reload: () => Promise<unknown>): Promise<void> {
    await this.watchStory();
    await super.playTutorial(reload);
  }

  protected override async watchStory(): Promise<void> {
    const { player } = this;
    const watch = async () => {
      // Stops in the room, because another tap would complete the first tutorial step.
      if ((await player.findVisible('main_view')).length > 0) return true;
      const seen = (await Promise.all(STORY_BUTTONS.map((button) => player.findVisible(button)))).flat();
      if (seen[0]) await player.touch(seen[0]);
      return false;
    };
    await player.until('the opening story has ended', watch, STORY_TIMEOUT_SECONDS);
  }

  protected override async waitForTutorialStep(step: string): Promise<void> {
    const { player } = this;
    await player.until(`tutorial step ${step} is visible`, async () => {
      if ((await player.findVisible('tutorial_view')).length > 0) return true;
      assert.equal((await player.state()).guide, step, `The tutorial step ${step} has ended before it was visible.`);
      return false;
    });
    await player.settle();
  }

  protected override async interrupt(): Promise<void> {}
}
