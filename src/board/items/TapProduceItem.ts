import { registerClass } from '#framework/registry';
import { ProduceItem } from './ProduceItem';

/** A producer that gives items when it is tapped. */
@registerClass('TapProduceItem')
export class TapProduceItem extends ProduceItem {}
