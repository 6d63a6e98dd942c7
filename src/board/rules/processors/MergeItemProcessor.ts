import { registerClass } from '#framework/registry';
import { BornResult } from '../BornResult';
import { BaseProcessor } from './BaseProcessor';

/** The rules of plain items, and of all that have none of their own. */
@registerClass('MergeItemProcessor')
export class MergeItemProcessor extends BaseProcessor {
  born(): BornResult {
    return BornResult.failure().setDescription('Cant born.');
  }
}
