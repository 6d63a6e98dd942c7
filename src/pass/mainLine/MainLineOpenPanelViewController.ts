/*
 * Registers the controller for the invitation view under its name, with no behaviour beyond what
 * BaseViewController provides.
 */
import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { MainLineOpenPanelView } from './MainLineOpenPanelView';

@registerClass('MainLineOpenPanelViewController')
export class MainLineOpenPanelViewController extends BaseViewController<MainLineOpenPanelView> {}
