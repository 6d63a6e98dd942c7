import { viewController } from '#framework/decorators';
import { BasePassCardViewController } from './BasePassCardViewController';
import { CupPass } from './CupPass';
import { MainLinePass } from './MainLinePass';
import { type PassName, type PassSettings, passes } from './passes';

/* The rules of all passes, whatever events run: a track that was paid in the last minute of one may come weeks later. */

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

/** The daily tasks' pass tells its own type. */
type Plain = Exclude<PassName, 'MainLineBpPassCard' | 'SummerPasscard'>;
type Rules = { readonly [Name in Plain as `${Name}ViewController`]: BasePassCardViewController };

declare module '#framework/Controllers' {
  interface Controllers extends Rules {
    SummerPasscardViewController: CupPass;
  }
}
