import { Entry } from '#framework/Entry';

export const inCupModule = (): boolean => Entry.getManager('TabBarManager')?.isInCupModule ?? false;

/** Returns the controller of the current room: the player's own, or that of the cup. */
export const currentRoom = () => Entry.getController(inCupModule() ? 'CupRoomViewController' : 'RoomViewController');
