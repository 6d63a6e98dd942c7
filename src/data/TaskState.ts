export enum TaskState {
  /** Not on the order bar. It was not offered yet, or it may be offered again. */
  CanNotAccept = 1,
  /** On the order bar. */
  DoTasking = 2,
  CompleteTask = 3,
}
