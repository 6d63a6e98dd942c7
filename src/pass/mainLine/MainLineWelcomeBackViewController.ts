/*
 * Registers the controller of the welcome-back window, whose inherited `HasPopUp` flag keeps
 * register.ts from opening it automatically twice.
 */
import { registerClass } from '#framework/classes/registry';
import type { MainLineWelcomeBackView } from './MainLineWelcomeBackView';
import { MorningViewController } from './MorningViewController';

@registerClass('MainLineWelcomeBackViewController')
export class MainLineWelcomeBackViewController extends MorningViewController<MainLineWelcomeBackView> {}
