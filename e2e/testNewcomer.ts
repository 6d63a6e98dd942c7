import { parseArgs } from 'node:util';
import { checkServer } from '../tools/checkServer.mjs';
import { InterruptedNewcomer } from './InterruptedNewcomer';
import { Newcomer } from './Newcomer';
import { playPage, playPageOn } from './playPage';

/*
 * `npm run test:newcomer` plays the opening story and the tutorial, and reloads the page during the tutorial.
 * `--interrupted` reloads the page in each tutorial step, which takes a few minutes. `--slow` shows 5 frames per
 * second.
 *
 * `--server http://localhost:3000` plays on your own game server, and also loses the connection once. `npm start --
 * --help` says more about this option.
 */

const { values } = parseArgs({
  options: {
    interrupted: { type: 'boolean', default: false },
    slow: { type: 'boolean', default: false },
    server: { type: 'string' },
    shots: { type: 'string' },
    webgl1: { type: 'boolean' },
  },
});
await checkServer(values);

if (values.server) {
  playPageOn(
    values.server,
    (player, onStage, reload) =>
      new Newcomer(player, async (stage) => {
        await onStage(stage);
        if (stage !== 'first furniture built') return;
        await player.loseConnection();
        await onStage('connection restored');
      }).playTutorial(reload),
    values.slow,
  );
} else {
  const Bot = values.interrupted ? InterruptedNewcomer : Newcomer;
  playPage((player, onStage, reload) => new Bot(player, onStage).playTutorial(reload), {
    // The run without `--interrupted` tests the opening story.
    story: !values.interrupted,
    isSlow: values.slow,
  });
}
