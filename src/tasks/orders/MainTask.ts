import type { MainTaskModel } from '#config/generated/models';
import { BaseGroupTask } from './BaseGroupTask';

/** A main order of the main board: a row of the table "mainTasks" with the `taskType` 1. */
export class MainTask extends BaseGroupTask<MainTaskModel> {}
