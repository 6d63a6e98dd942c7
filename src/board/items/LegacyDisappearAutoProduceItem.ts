import { registerClass } from '#framework/registry';
import { LegacyDisappearProduceItem } from './LegacyDisappearProduceItem';

/** Gives by itself, and leaves another item behind. */
@registerClass('LegacyDisappearAutoProduceItem')
export class LegacyDisappearAutoProduceItem extends LegacyDisappearProduceItem {}
