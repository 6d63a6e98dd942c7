import { registerClass } from '#framework/registry';
import { TapGroupView } from './TapGroupView';

@registerClass('TapEnterGroupDailyShowView')
export class TapEnterGroupDailyShowView extends TapGroupView {}
