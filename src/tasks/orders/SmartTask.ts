import type { SmartTaskModel } from '#config/generated/models';
import { BaseSmartTask } from './BaseSmartTask';

/** An order for spare items on the main board. */
export class SmartTask extends BaseSmartTask<SmartTaskModel> {}
