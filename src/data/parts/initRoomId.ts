import { LockAreaModel } from '#config/generated/models';

const FIRST_ROOM = '1060001';

/** Returns the id of the first room of the story. */
export const initRoomId = (): string =>
  LockAreaModel.modelsArray.find((room) => room.exunlockArea === '0')?.id ?? FIRST_ROOM;
