import { registerClass } from '#framework/classes/registry';
import { DisappearProduceItem } from './DisappearProduceItem';

/** A producer that leaves another item in its cell when it disappears. */
@registerClass('LegacyDisappearProduceItem')
export class LegacyDisappearProduceItem extends DisappearProduceItem {}
