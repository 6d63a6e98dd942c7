import type { BasePassCardViewController } from './BasePassCardViewController';
import { registerPass } from './registerPass';

/* Where the pass of the main board takes part in the game. */

registerPass('MainPassCard');

declare module '#framework/Controllers' {
  interface Controllers {
    MainPassCardViewController: BasePassCardViewController;
  }
}
