import { registerClass } from '#framework/classes/registry';
import { BaseItem } from './BaseItem';

/** An item that is used up by a tap, such as a sand clock. */
@registerClass('ConsumeItem')
export class ConsumeItem extends BaseItem {}
