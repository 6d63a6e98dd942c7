import type { TaskDetailType } from '#data/enums/TaskDetailType';
import { classByName, type NewClass } from '#framework/classes/registry';
import { TickManager } from '#framework/time/TickManager';
import type { MainLinePass } from '../../MainLinePass';
import { type OpenPass, openPass } from '../../testing/openPass';
import { MainBPController } from '../MainBPController';
import '../register';

export interface OpenTasks extends Pick<OpenPass, 'stage' | 'save' | 'registry'> {
  readonly run: MainBPController;
  readonly pass: MainLinePass;
  /** Moves the clock by this many seconds, then runs the game for 1.5 seconds. */
  wait(seconds: number): Promise<void>;
  /** Calls `gameStart` of the daily tasks and their pass again. */
  restart(): void;
  count(type: TaskDetailType, count?: number, objID?: string): void;
}

/** Opens a game in which the player has just started the daily tasks. Uses the real tables. */
export function openTasks(): OpenTasks {
  const { stage, save, registry } = openPass();
  const run = stage.controller(MainBPController);
  const pass = stage.controller(classByName('MainLineBpPassCardViewController') as NewClass<MainLinePass>);
  const restart = () => {
    for (const each of [run, pass]) each.gameStart();
  };
  run.init();
  restart();
  run.drawGroup();
  run.firstOpenBp('1890001');
  const wait = async (seconds: number): Promise<void> => {
    TickManager.syncTimestamp(TickManager.timestamp + seconds);
    await stage.seconds(1.5);
  };
  const count = (type: TaskDetailType, amount = 1, objID?: string) =>
    run.handleTaskEvent({ count: amount, type, ...(objID && { objID }) });
  return { stage, save, registry, run, pass, wait, restart, count };
}
