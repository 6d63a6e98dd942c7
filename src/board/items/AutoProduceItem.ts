import { registerClass } from '#framework/classes/registry';
import { ProduceItem } from './ProduceItem';

/** A producer that automatically gives items while cells around it are empty. */
@registerClass('AutoProduceItem')
export class AutoProduceItem extends ProduceItem {}
