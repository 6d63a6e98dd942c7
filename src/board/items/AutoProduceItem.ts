import { registerClass } from '#framework/registry';
import { ProduceItem } from './ProduceItem';

/** Gives by itself, beside merges and things put down. */
@registerClass('AutoProduceItem')
export class AutoProduceItem extends ProduceItem {}
