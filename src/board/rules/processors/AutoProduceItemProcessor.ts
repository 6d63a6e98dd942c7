/*
 * Registers the inherited tap rules unchanged under a name of their own.
 */
import { registerClass } from '#framework/classes/registry';
import { TapProduceItemProcessor } from './TapProduceItemProcessor';

@registerClass('AutoProduceItemProcessor')
export class AutoProduceItemProcessor extends TapProduceItemProcessor {}
