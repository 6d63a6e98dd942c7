/*
 * Registers the controller of the window about unlocked tasks, with `popUp` and `HasPopUp`
 * inherited from `MorningViewController`.
 */
import { registerClass } from '#framework/classes/registry';
import type { MainLineUnlockView } from './MainLineUnlockView';
import { MorningViewController } from './MorningViewController';

@registerClass('MainLineUnlockViewController')
export class MainLineUnlockViewController extends MorningViewController<MainLineUnlockView> {}
