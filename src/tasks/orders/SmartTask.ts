import type { SmartTaskModel } from '#config/generated/models';
import { BaseSmartTask } from './BaseSmartTask';

/** The main board's order for spare items. */
export class SmartTask extends BaseSmartTask<SmartTaskModel> {}
