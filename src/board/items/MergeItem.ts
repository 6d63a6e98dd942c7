import { registerClass } from '#framework/classes/registry';
import { BaseItem } from './BaseItem';

/** An ordinary item, without a function of its own. */
@registerClass('MergeItem')
export class MergeItem extends BaseItem {}
