import { InterruptedNewcomer } from './InterruptedNewcomer';
import { Newcomer } from './Newcomer';
import { playPage } from './playPage';

/*
 * `npm run test:newcomer` plays the opening story and the tutorial, and reloads the page during the tutorial.
 * `--interrupted` reloads the page in each tutorial step, which takes a few minutes. `--slow` shows 5 frames per
 * second.
 */

const isInterrupted = process.argv.includes('--interrupted');
const Bot = isInterrupted ? InterruptedNewcomer : Newcomer;
playPage((player, onStage, reload) => new Bot(player, onStage).playTutorial(reload), {
  // The run without `--interrupted` tests the opening story.
  story: !isInterrupted,
  isSlow: process.argv.includes('--slow'),
});
