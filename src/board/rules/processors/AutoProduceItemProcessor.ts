import { registerClass } from '#framework/registry';
import { TapProduceItemProcessor } from './TapProduceItemProcessor';

@registerClass('AutoProduceItemProcessor')
export class AutoProduceItemProcessor extends TapProduceItemProcessor {}
