/** Types for `Entry.getController('...')`. tools/classes.ts adds all controllers, so that others need no import. */
// biome-ignore lint/suspicious/noEmptyInterface: generated code and features add to it
export interface Controllers {}
