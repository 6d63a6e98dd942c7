export enum TaskState {
  /** The order is not on the order bar. It was not offered yet, or it can be offered again. */
  CanNotAccept = 1,
  /** The order is on the order bar. */
  DoTasking = 2,
  CompleteTask = 3,
}
