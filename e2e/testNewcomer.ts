import { InterruptedNewcomer } from './InterruptedNewcomer';
import { Newcomer } from './Newcomer';
import { playPage } from './playPage';

/*
 * The first evening, from the opening story to the guide's last word, with reloads on the way. With `--interrupted` it
 * is left at every step of the guide, which takes a few minutes. With `--slow` the phone shows 5 frames a second.
 */

const isInterrupted = process.argv.includes('--interrupted');
const Bot = isInterrupted ? InterruptedNewcomer : Newcomer;
playPage((player, onStage, reload) => new Bot(player, onStage).playTutorial(reload), {
  // Its scenes are watched once, by the other guest.
  story: !isInterrupted,
  isSlow: process.argv.includes('--slow'),
});
