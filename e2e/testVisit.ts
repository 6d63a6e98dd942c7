import { parseArgs } from 'node:util';
import { playPage } from './playPage';
import { Visitor } from './ReturningPlayer';

/*
 * A few minutes of somebody who has played for weeks. With `--day 6.25` he comes six hours after the noon of the
 * calendar's day 6.
 */

const { values } = parseArgs({ options: { day: { type: 'string' }, shots: { type: 'string' } } });

playPage(
  (player, reached, reload, { server: { world } }) => {
    const isPlayed = (event: number) => {
      const now = world.clock.now();
      return world.events.some(({ type, startTime, endTime }) => type === event && startTime <= now && now < endTime);
    };
    return new Visitor(player, reached, isPlayed).shortVisit(reload);
  },
  {
    ...(values.day && { day: Number(values.day) }),
    player: { level: '19', guides: 'done', cards: '40' },
  },
);
