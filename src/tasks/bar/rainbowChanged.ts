import { Moment } from '#framework/hooks/Moment';
import type { TaskView } from './TaskView';

/**
 * Emitted when the rainbow of the sky event has appeared or disappeared. `bar` is the order bar of the current board.
 */
export const rainbowChanged = new Moment<[bar: TaskView]>();
