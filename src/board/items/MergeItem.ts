import { registerClass } from '#framework/registry';
import { BaseItem } from './BaseItem';

/** An item that can only be merged. */
@registerClass('MergeItem')
export class MergeItem extends BaseItem {}
