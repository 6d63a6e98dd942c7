import { registerClass } from '#framework/classes/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { MergeRecordView } from './MergeRecordView';

/** Opens the list of past wishes. */
@registerClass('MergeRecordViewController')
export class MergeRecordViewController extends BaseViewController<MergeRecordView> {}
