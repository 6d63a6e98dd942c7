import assert from 'node:assert/strict';
import { Interrupted } from './InterruptedNewcomer';
import { STORY } from './Newcomer';

/** Seconds at most, on a busy machine. */
const STORY_LENGTH = 300;

/** Has his first evening on the way. A scene of the story may be missing then, but no word of the guide. */
export class Traveller extends Interrupted {
  override async firstEvening(reload: () => Promise<unknown>): Promise<void> {
    await this.watchStory();
    await super.firstEvening(reload);
  }

  protected override async watchStory(): Promise<void> {
    const { player } = this;
    const watch = async () => {
      // A touch too many would answer the first word of the guide.
      if ((await player.see('main_view')).length > 0) return true;
      const seen = (await Promise.all(STORY.map((thing) => player.see(thing)))).flat();
      if (seen[0]) await player.touch(seen[0]);
      return false;
    };
    await player.until('the story is over', watch, STORY_LENGTH);
  }

  protected override async guide(step: string): Promise<void> {
    const { player } = this;
    await player.until(`${step} is seen`, async () => {
      if ((await player.see('tutorial_view')).length > 0) return true;
      assert.equal((await player.state()).guide, step, `Nobody has seen ${step}.`);
      return false;
    });
    await player.rest();
  }

  protected override async interrupt(): Promise<void> {}
}
