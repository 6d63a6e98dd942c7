import { registerClass } from '#framework/registry';
import { ProduceItem } from './ProduceItem';

/** Gives when it is tapped. */
@registerClass('TapProduceItem')
export class TapProduceItem extends ProduceItem {}
