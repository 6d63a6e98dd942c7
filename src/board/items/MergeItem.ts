import { registerClass } from '#framework/registry';
import { BaseItem } from './BaseItem';

/** Merges, and nothing else. */
@registerClass('MergeItem')
export class MergeItem extends BaseItem {}
