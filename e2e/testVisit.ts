import { parseArgs } from 'node:util';
import { playPage } from './playPage';
import { ReturningPlayer } from './ReturningPlayer';

/*
 * Plays a few minutes as a player of level 19. `--day 6.25` starts on day 6 of the event calendar, six hours after
 * noon.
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
