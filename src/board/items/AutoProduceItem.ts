import { registerClass } from '#framework/registry';
import { ProduceItem } from './ProduceItem';

/** A producer that gives items automatically when something changes near it. */
@registerClass('AutoProduceItem')
export class AutoProduceItem extends ProduceItem {}
