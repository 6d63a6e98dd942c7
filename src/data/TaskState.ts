export enum TaskState {
  /** Not on the order bar: never offered, or back in the pool. */
  CanNotAccept = 1,
  /** On the order bar. */
  DoTasking = 2,
  CompleteTask = 3,
}
