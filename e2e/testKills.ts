import assert from 'node:assert/strict';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { fillDisk } from '#hosts/web/testing/fillDisk';
import type { RunningGame } from '#tools/dev';
import { type KillableBrowser, openKillableBrowser } from './KillableBrowser';
import { moveItems, pickKeptProgress } from './moveItems';
import { Player } from './Player';
import { playScript } from './playScript';
import { setVisible } from './setVisible';

/*
 * `npm run test:kills` kills all processes of the browser while the player merges, as phones do, and opens the game
 * again. At most the last five seconds may be lost. `--kills 4` kills the browser only four times.
 */

const PLAY_SECONDS = 10;
/** Seconds of play with a full disk. More than `PLAY_SECONDS`, because the game notices a full disk only after a while. */
const FULL_DISK_SECONDS = 20;
const MAX_LOST_SECONDS = 5;

/** A state of the game that the player has seen. */
interface Moment {
  readonly progress: string;
  /** Unix time in milliseconds. */
  readonly time: number;
}

/** A visit of the player, which ends when the browser is killed. */
class Visit {
  /** The different states of this visit, from the oldest to the newest. */
  readonly moments: Moment[] = [];

  private constructor(
    readonly browser: KillableBrowser,
    private readonly player: Player,
  ) {}

  static async begin({ data, address }: RunningGame): Promise<Visit> {
    const browser = await openKillableBrowser(join(data, 'profile'));
    const page = await browser.context.newPage();
    await page.goto(address);
    const visit = new Visit(browser, new Player(page));
    await visit.player.waitFor('main_view');
    await visit.remember();
    return visit;
  }

  playOnBoard(seconds = PLAY_SECONDS): Promise<void> {
    return moveItems(this.player, seconds, () => this.remember());
  }

  async fillDisk(): Promise<void> {
    for (const page of this.browser.context.pages()) await page.evaluate(fillDisk);
  }

  async buyDiamonds(): Promise<void> {
    const { player } = this;
    const { diamonds } = await player.state();
    await player.tap('diamond_layer/plus');
    await player.waitFor('store_item_btn');
    await player.settle();
    await player.tap('store_item_btn');
    await player.tapUntilGone('pay_view/ok_btn');
    await player.until('the diamonds are granted', async () => (await player.state()).diamonds > diamonds);
    await this.remember();
  }

  async hide(): Promise<void> {
    for (const page of this.browser.context.pages()) await setVisible(page, false);
    await this.player.pause(1);
  }

  private async remember(): Promise<void> {
    const progress = JSON.stringify(pickKeptProgress(await this.player.state()));
    if (progress !== this.moments.at(-1)?.progress) this.moments.push({ progress, time: Date.now() });
  }
}

const CASES: readonly (readonly [when: string, play: (visit: Visit) => Promise<void>, maxLostSeconds: number])[] = [
  ['one second after the player has left the game', (visit) => visit.playOnBoard().then(() => visit.hide()), 0],
  ['while the player merges', (visit) => visit.playOnBoard(), MAX_LOST_SECONDS],
  [
    'while the player merges without a connection',
    (visit) => visit.browser.context.setOffline(true).then(() => visit.playOnBoard()),
    MAX_LOST_SECONDS,
  ],
  [
    'while the player merges with a full disk',
    (visit) => visit.fillDisk().then(() => visit.playOnBoard(FULL_DISK_SECONDS)),
    MAX_LOST_SECONDS,
  ],
  ['directly after a purchase', (visit) => visit.playOnBoard().then(() => visit.buyDiamonds()), MAX_LOST_SECONDS],
];

const { values } = parseArgs({ options: { kills: { type: 'string', default: '20' } } });

playScript(
  async (_browser, game) => {
    const failures: string[] = [];
    let visit = await Visit.begin(game);
    for (let kill = 0; kill < Number(values.kills); kill++) {
      const [when, play, maxLostSeconds] = CASES[kill % CASES.length] ?? assert.fail();
      await play(visit);
      await visit.browser.kill();
      const end = Date.now();
      const { moments } = visit;
      visit = await Visit.begin(game);
      const kept = moments.findLastIndex(({ progress }) => progress === visit.moments[0]?.progress);
      const lostSeconds = (end - (moments[kept + 1]?.time ?? end)) / 1000;
      const result = `Killed ${when}: lost ${moments.length - 1 - kept} of ${moments.length - 1} moves, the last ${lostSeconds.toFixed(1)} s.`;
      console.log(result);
      if (kept < 0 || lostSeconds > maxLostSeconds) failures.push(result);
    }
    await visit.browser.context.close();
    assert.deepEqual(failures, []);
  },
  { player: { level: '8', guides: 'done' } },
);
