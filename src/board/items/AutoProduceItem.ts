import { registerClass } from '#framework/registry';
import { ProduceItem } from './ProduceItem';

/** A producer that gives items automatically when the cells around it change. */
@registerClass('AutoProduceItem')
export class AutoProduceItem extends ProduceItem {}
