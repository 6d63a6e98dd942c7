/** What the tasks of the main pass count; sent with "main_bp_finish_task". */
export enum TaskDetailType {
  POWER = 1,
  STAR = 2,
  OREDER = 3,
  DIAMOND = 4,
  MERGEOBJ = 5,
  MERGECOUNT = 6,
}
