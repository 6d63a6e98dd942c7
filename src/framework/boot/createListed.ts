import { BaseController } from '../classes/BaseController';
import { BaseManager } from '../classes/BaseManager';
import { ControllerNames, ManagerNames, ViewControllerNames } from '../classes/decorators';
import { classByName, type NewClass } from '../classes/registry';
import { Entry } from '../Entry';
import { Logger } from '../host/Logger';
import { BaseViewController } from '../views/BaseViewController';
import { ViewManager } from '../views/ViewManager';
import type { IGame } from './IGame';

type Member = BaseManager | BaseController;

/** Creates the managers that the game lists or that have a decorator, unless they exist. Returns the new ones. */
export function createManagers(entry: Entry, game: IGame): readonly BaseManager[] {
  const types = findNewClasses([...game.customManagerNames(), ...ManagerNames], BaseManager, entry.managers);
  return types.map((type) => entry.addManager(type));
}

/**
 * Creates the controllers that the game lists or that have a decorator, unless they exist. Controllers of views come
 * last.
 */
export function createControllers(entry: Entry, game: IGame): readonly BaseController[] {
  const listed = [...game.controllerNames(), ...ControllerNames, ...game.viewControllerNames(), ...ViewControllerNames];
  return findNewClasses(listed, BaseController, entry.controllers).map((type) => createController(entry, type));
}

export function createController(entry: Entry, type: NewClass<BaseController>): BaseController {
  const controller = entry.addController(type);
  const views = Entry.getManager(ViewManager);
  if (controller instanceof BaseViewController && views) controller.gm_init(views);
  return controller;
}

/** Starts all managers, then all controllers. If one fails, the error is logged and the others still start. */
export function startAll(managers: readonly BaseManager[], controllers: readonly BaseController[]): void {
  for (const manager of managers) runSafely(() => manager.onGameStart());
  for (const controller of controllers) runSafely(() => controller.gameStart());
}

/** Creates and starts the managers and controllers whose code was loaded during the game. */
export function startNewlyRegistered(entry: Entry, game: IGame): void {
  startAll(createManagers(entry, game), createControllers(entry, game));
}

/** Returns the classes with these names that have no instance yet. Ignores names without a class. */
function findNewClasses<T extends Member>(
  names: readonly string[],
  base: abstract new () => T,
  made: readonly T[],
): readonly NewClass<T>[] {
  const known = new Set<unknown>(made.map((each) => each.constructor));
  return [...new Set(names)]
    .map((name) => classByName(name) as NewClass<T> | undefined)
    .filter((type) => type !== undefined)
    .filter((type) => type.prototype instanceof base && !known.has(type));
}

function runSafely(run: () => void): void {
  try {
    run();
  } catch (error) {
    Logger.error('A manager or controller failed at the start of the game.', error);
  }
}
