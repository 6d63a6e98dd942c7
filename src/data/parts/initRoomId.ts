import { LockAreaModel } from '#config/generated/models';

const FIRST_ROOM = '1060001';

/** The first room of the main line: the one that follows no other. */
export const initRoomId = (): string =>
  LockAreaModel.modelsArray.find((room) => room.exunlockArea === '0')?.id ?? FIRST_ROOM;
