import { registerClass } from '#framework/registry';
import { BaseItem } from './BaseItem';

/** A tap uses it up. */
@registerClass('ConsumeItem')
export class ConsumeItem extends BaseItem {}
