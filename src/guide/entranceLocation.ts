import { TaskView } from '#tasks/bar/TaskView';
import { registerLocation } from './registerLocation';

/** Lets rows of guides point at an event's entrance among the orders, which may lie beyond the edge of the bar. */
export const registerEntranceLocation = (stem: string, cell: string): void =>
  registerLocation(stem, () => TaskView.instantiate?.entranceRect(cell), {
    reveal: () => TaskView.instantiate?.showCell(TaskView.instantiate.entranceMap.get(cell)),
  });
