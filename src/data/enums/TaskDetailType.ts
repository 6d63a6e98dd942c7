/** Kinds of progress that the daily tasks of the main pass count. Sent with the event "main_bp_finish_task". */
export enum TaskDetailType {
  POWER = 1,
  STAR = 2,
  OREDER = 3,
  DIAMOND = 4,
  MERGEOBJ = 5,
  MERGECOUNT = 6,
}
