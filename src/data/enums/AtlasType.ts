/** Pages of the collection book. `INIT` and `ROOM` are not shown in it. */
export enum AtlasType {
  INIT = 0,
  ITEM = 1,
  ROOM = 2,
  CUP = 3,
  CHEF = 4,
}

export enum AtlasState {
  INIT = 0,
  UNLOCK = 1,
  REWARD = 2,
}
