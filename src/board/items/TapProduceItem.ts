/*
 * Registers a producer class that takes its behaviour unchanged from ProduceItem.
 */
import { registerClass } from '#framework/classes/registry';
import { ProduceItem } from './ProduceItem';

@registerClass('TapProduceItem')
export class TapProduceItem extends ProduceItem {}
