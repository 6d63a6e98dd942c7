import { join } from 'node:path';
import { Interrupted } from './Interrupted';
import { Newcomer } from './Newcomer';
import { Player } from './Player';
import { playScript } from './playScript';

/*
 * One real play, in a phone's browser and with touches only: from the opening story to the guide's last word, with
 * reloads on the way. With `--shots FOLDER` it takes a picture at every stage; with `--interrupted` it is left at every
 * step of the guide, which takes a few minutes.
 */

const at = process.argv.indexOf('--shots');
const shots = at < 0 ? undefined : process.argv[at + 1];
const isInterrupted = process.argv.includes('--interrupted');

playScript(
  isInterrupted ? 15 : 5,
  async (browser, game) => {
    const page = await browser.newPage({ viewport: { width: 375, height: 667 }, hasTouch: true, isMobile: true });
    const errors: string[] = [];
    page.on('pageerror', (error) => errors.push(error.message));
    page.on('console', (message) => {
      if (message.type() === 'error') errors.push(message.text());
    });
    await page.goto(game.address);
    const picture = (name: string) =>
      shots && page.screenshot({ path: join(shots, `${name.replaceAll(' ', '-')}.png`) });
    const Guest = isInterrupted ? Interrupted : Newcomer;
    const newcomer = new Guest(new Player(page), async (stage) => {
      console.log(`Played: ${stage}`);
      await picture(stage);
    });
    try {
      await newcomer.firstEvening(() => page.reload());
    } catch (error) {
      await picture('stuck');
      throw error;
    }
    if (errors.length) throw new Error(`The page complained:\n${errors.join('\n')}`);
  },
  { story: true },
);
