import { viewController } from '#framework/classes/decorators';
import { BasePassCardViewController } from './BasePassCardViewController';
import { CupPass } from './CupPass';
import { MainLinePass } from './MainLinePass';
import { type PassName, type PassSettings, passes } from './passes';

/*
 * Registers the controllers of all passes, even if their events are not running, because a bought track may be
 * delivered after the end of its event.
 */

registerPassRules();

function registerPassRules(): void {
  for (const [name, pass] of Object.entries(passes)) registerRules(name, pass);
}

function registerRules(name: string, pass: PassSettings): void {
  const Rules = pass.run ? MainLinePass : pass.cups ? CupPass : BasePassCardViewController;
  viewController(`${name}ViewController`)(
    class extends Rules {
      readonly pass = pass;
    },
  );
}

/** Passes whose controller is a plain `BasePassCardViewController`. */
type Plain = Exclude<PassName, 'MainLineBpPassCard' | 'SummerPasscard'>;
type Rules = { readonly [Name in Plain as `${Name}ViewController`]: BasePassCardViewController };

declare module '#framework/classes/Controllers' {
  interface Controllers extends Rules {
    SummerPasscardViewController: CupPass;
  }
}
