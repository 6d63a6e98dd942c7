import { openMachine } from 'virtual:machine';

/** The machine of this build. */
export const machine = openMachine(RUNTIME);
