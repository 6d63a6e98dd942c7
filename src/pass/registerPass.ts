import { RedDotManager } from '#common/redDots/RedDotManager';
import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { BasePassCardViewController } from './BasePassCardViewController';
import { type PassSettings, passes } from './passes';

type Rules = abstract new () => BasePassCardViewController;

/** Brings the pass of a row of passes.ts into the game; `Own` holds rules that only this one has. */
export function registerPass(name: keyof typeof passes, Own: Rules = BasePassCardViewController): void {
  const pass: PassSettings = passes[name];
  const controller = `${name}ViewController`;
  registerClass(controller)(
    class extends Own {
      readonly pass = pass;
    },
  );
  if (pass.redDot === undefined) return;
  RedDotManager.when(pass.redDot, () => {
    const rules = Entry.getControllerByName(controller, BasePassCardViewController);
    return rules?.isOnline === true && rules.isHasUnGeted();
  });
}
