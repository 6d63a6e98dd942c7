import { registerClass } from '#framework/registry';
import { BaseItem } from './BaseItem';

/** An ordinary item, without a function of its own. */
@registerClass('MergeItem')
export class MergeItem extends BaseItem {}
