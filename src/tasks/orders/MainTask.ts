import type { MainTaskModel } from '#config/generated/models';
import { BaseGroupTask } from './BaseGroupTask';

/** A main order of the main board. */
export class MainTask extends BaseGroupTask<MainTaskModel> {}
