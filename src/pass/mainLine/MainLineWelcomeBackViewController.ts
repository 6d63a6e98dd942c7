import { registerClass } from '#framework/registry';
import type { MainLineWelcomeBackView } from './MainLineWelcomeBackView';
import { MorningViewController } from './MorningViewController';

@registerClass('MainLineWelcomeBackViewController')
export class MainLineWelcomeBackViewController extends MorningViewController<MainLineWelcomeBackView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    MainLineWelcomeBackViewController: MainLineWelcomeBackViewController;
  }
}
