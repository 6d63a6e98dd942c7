import { registerClass } from '#framework/registry';
import { ProduceItem } from './ProduceItem';

/** A producer that gives an item with each tap. */
@registerClass('TapProduceItem')
export class TapProduceItem extends ProduceItem {}
