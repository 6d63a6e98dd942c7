import { registerClass } from '#framework/classes/registry';
import { BornResult } from '../BornResult';
import { BaseProcessor } from './BaseProcessor';

/** The rules of items that can only be merged. Also used for item types without their own rules. */
@registerClass('MergeItemProcessor')
export class MergeItemProcessor extends BaseProcessor {
  born(): BornResult {
    return BornResult.failure().setDescription('Cant born.');
  }
}
