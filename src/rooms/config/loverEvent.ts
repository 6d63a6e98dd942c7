import { Entry } from '#framework/Entry';

/** The event that opens a room of its own for a time. */
export const loverEvent = () => Entry.getController('ChapterActivityController');
