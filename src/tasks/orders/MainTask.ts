import type { MainTaskModel } from '#config/generated/models';
import { BaseGroupTask } from './BaseGroupTask';

/** An order of the main board's story line. */
export class MainTask extends BaseGroupTask<MainTaskModel> {}
