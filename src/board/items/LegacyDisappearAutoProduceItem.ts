import { registerClass } from '#framework/classes/registry';
import { LegacyDisappearProduceItem } from './LegacyDisappearProduceItem';

/** A producer that gives items automatically, and leaves another item in its cell when it disappears. */
@registerClass('LegacyDisappearAutoProduceItem')
export class LegacyDisappearAutoProduceItem extends LegacyDisappearProduceItem {}
