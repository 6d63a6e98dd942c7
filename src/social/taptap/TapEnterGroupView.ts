import { registerClass } from '#framework/registry';
import { TapGroupView } from './TapGroupView';

@registerClass('TapEnterGroupView')
export class TapEnterGroupView extends TapGroupView {}
