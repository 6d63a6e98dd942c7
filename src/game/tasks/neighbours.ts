import { Entry } from '#framework/Entry';

export const inCupModule = (): boolean => Entry.getManager('TabBarManager')?.isInCupModule ?? false;

/** The room of the module in use. */
export const shownRoom = () => Entry.getController(inCupModule() ? 'CupRoomViewController' : 'RoomViewController');
