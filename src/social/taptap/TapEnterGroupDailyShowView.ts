/*
 * Registers the window of `TapGroupView` for the daily invitation, with no changes.
 */
import { registerClass } from '#framework/classes/registry';
import { TapGroupView } from './TapGroupView';

@registerClass('TapEnterGroupDailyShowView')
export class TapEnterGroupDailyShowView extends TapGroupView {}
