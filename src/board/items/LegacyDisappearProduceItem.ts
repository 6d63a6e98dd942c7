import { registerClass } from '#framework/registry';
import { DisappearProduceItem } from './DisappearProduceItem';

/** Leaves another item behind when it is gone. */
@registerClass('LegacyDisappearProduceItem')
export class LegacyDisappearProduceItem extends DisappearProduceItem {}
