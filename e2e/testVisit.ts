import { parseArgs } from 'node:util';
import { playPage } from './playPage';
import { ReturningPlayer } from './ReturningPlayer';

/*
 * A few minutes of somebody who has played for weeks. With `--day 6.25` he comes six hours after the noon of the
 * calendar's day 6.
 */

const { values } = parseArgs({ options: { day: { type: 'string' }, shots: { type: 'string' } } });

playPage(
  (player, onStage, reload, { server: { world } }) => {
    const isEventRunning = (event: number) => {
      const now = world.clock.now();
      return world.events.some(({ type, startTime, endTime }) => type === event && startTime <= now && now < endTime);
    };
    return new ReturningPlayer(player, onStage, isEventRunning).shortVisit(reload);
  },
  {
    ...(values.day && { day: Number(values.day) }),
    player: { level: '19', guides: 'done', cards: '40' },
  },
);
