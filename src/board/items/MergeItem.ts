import { registerClass } from '#framework/registry';
import { BaseItem } from './BaseItem';

/** An item without a function of its own. It can be merged. */
@registerClass('MergeItem')
export class MergeItem extends BaseItem {}
