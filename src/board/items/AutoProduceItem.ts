import { registerClass } from '#framework/registry';
import { ProduceItem } from './ProduceItem';

/** A producer that gives items automatically. */
@registerClass('AutoProduceItem')
export class AutoProduceItem extends ProduceItem {}
