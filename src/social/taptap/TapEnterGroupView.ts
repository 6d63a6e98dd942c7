/*
 * Registers the window of `TapGroupView` for the entrance, with no changes.
 */
import { registerClass } from '#framework/classes/registry';
import { TapGroupView } from './TapGroupView';

@registerClass('TapEnterGroupView')
export class TapEnterGroupView extends TapGroupView {}
