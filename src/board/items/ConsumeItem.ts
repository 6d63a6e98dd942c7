import { registerClass } from '#framework/registry';
import { BaseItem } from './BaseItem';

/** An item that is used up by a tap, such as a sand clock. */
@registerClass('ConsumeItem')
export class ConsumeItem extends BaseItem {}
