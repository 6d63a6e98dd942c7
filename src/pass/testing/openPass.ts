import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { classByName, type NewClass } from '#framework/classes/registry';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import { PassCardController } from '../PassCardController';
import '../register';

export interface OpenPass extends OpenEvent<BasePassCardViewController> {
  readonly registry: PassCardController;
  /** Earns exactly the points that a level needs. */
  reach(level: number): void;
}

/** Opens a game with the pass of the main board and the real tables. See `openEvent` for the times of the event run. */
export function openPass(level = 20): OpenPass {
  const event = openEvent(classByName('MainPassCardViewController') as NewClass<BasePassCardViewController>, { level });
  const { stage, rules } = event;
  const registry = stage.controller(PassCardController);
  const begin = (run: number): void => {
    event.begin(run);
    rules.gameStart();
  };
  const reach = (level: number): void => {
    while (rules.reachedLevels < level) {
      rules.passCardData.exp = rules.getNextTargetByLevel(rules.reachedLevels);
      rules.passCardUpLevel();
    }
  };
  begin(1);
  registry.gameStart();
  return { ...event, registry, begin, reach };
}
