import { BaseController } from '../BaseController';
import { BaseManager } from '../BaseManager';
import { ControllerNames, ManagerNames, ViewControllerNames } from '../decorators';
import { Entry } from '../Entry';
import type { IGame } from '../IGame';
import { Logger } from '../Logger';
import { classByName, type NewClass } from '../registry';
import { BaseViewController } from '../views/BaseViewController';
import { ViewManager } from '../views/ViewManager';

type Member = BaseManager | BaseController;

/** Makes the managers that the game lists or that have registered themselves, each once; gives the new ones. */
export function createManagers(entry: Entry, game: IGame): readonly BaseManager[] {
  const types = missing([...game.customManagerNames(), ...ManagerNames], BaseManager, entry.managers);
  return types.map((type) => entry.addManager(type));
}

/** The same for controllers; those of views come last. */
export function createControllers(entry: Entry, game: IGame): readonly BaseController[] {
  const listed = [...game.controllerNames(), ...ControllerNames, ...game.viewControllerNames(), ...ViewControllerNames];
  return missing(listed, BaseController, entry.controllers).map((type) => createController(entry, type));
}

export function createController(entry: Entry, type: NewClass<BaseController>): BaseController {
  const controller = entry.addController(type);
  const views = Entry.getManager(ViewManager);
  if (controller instanceof BaseViewController && views) controller.gm_init(views);
  return controller;
}

/** All managers start before any controller; one that fails keeps no other from it. */
export function startAll(managers: readonly BaseManager[], controllers: readonly BaseController[]): void {
  for (const manager of managers) guard(() => manager.onGameStart());
  for (const controller of controllers) guard(() => controller.gameStart());
}

/** What has registered itself while the game runs takes part from now on. */
export function startNewlyRegistered(entry: Entry, game: IGame): void {
  startAll(createManagers(entry, game), createControllers(entry, game));
}

/** The classes of these names that are in the game and have not been made yet. */
function missing<T extends Member>(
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

function guard(run: () => void): void {
  try {
    run();
  } catch (error) {
    Logger.error('Something failed at the start of the game.', error);
  }
}
