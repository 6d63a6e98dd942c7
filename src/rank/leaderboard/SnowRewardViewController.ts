/*
 * Registers a controller under its name and inherits all its behaviour.
 */
import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';

@registerClass('SnowRewardViewController')
export class SnowRewardViewController extends BaseViewController {}
