import { registerClass } from '#framework/registry';
import { ProduceItem } from './ProduceItem';

@registerClass('TapProduceItem')
export class TapProduceItem extends ProduceItem {}
