import { registerClass } from '#framework/registry';
import type { MainLineUnlockView } from './MainLineUnlockView';
import { MorningViewController } from './MorningViewController';

@registerClass('MainLineUnlockViewController')
export class MainLineUnlockViewController extends MorningViewController<MainLineUnlockView> {}

declare module '#framework/Controllers' {
  interface Controllers {
    MainLineUnlockViewController: MainLineUnlockViewController;
  }
}
