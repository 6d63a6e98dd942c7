/*
 * Turns one settings object into the classes of an event's pack window. Each class is an anonymous
 * subclass that takes `name` or `packs` from the enclosing call, so events differ in their
 * settings and not in code.
 */
import { controller, viewController } from '#framework/classes/decorators';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { EventPackController } from './EventPackController';
import type { EventPacks } from './EventPacks';
import { EventPackView } from './EventPackView';
import { EventPackViewController } from './EventPackViewController';

/**
 * Registers three classes that sell packs of a live event: `${name}Controller` with the rules, `${name}View` and
 * `${name}ViewController` for the window.
 */
export function registerEventPacks(name: string, packs: EventPacks): void {
  controller(`${name}Controller`)(
    class extends EventPackController {
      readonly packs = packs;
    },
  );
  viewController(`${name}ViewController`)(
    class extends EventPackViewController {
      /**
       * Looks the controller up by name at each access, so it must match the name registered
       * above.
       */
      get rules(): EventPackController | undefined {
        return Entry.getControllerByName(`${name}Controller`, EventPackController);
      }
    },
  );
  registerClass(`${name}View`)(
    class extends EventPackView {
      override viewPrefabDirectory(): string {
        return packs.folder;
      }
    },
  );
}
