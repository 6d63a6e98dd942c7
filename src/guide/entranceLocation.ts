import { TaskView } from '#tasks/bar/TaskView';
import { registerLocation } from './registerLocation';

/** Registers an event's cell in the order bar as a target for tutorials. The bar scrolls to the cell if necessary. */
export const registerEntranceLocation = (stem: string, cell: string): void =>
  registerLocation(stem, () => TaskView.instantiate?.entranceRect(cell), {
    scrollToTarget: () => TaskView.instantiate?.showCell(TaskView.instantiate.entranceMap.get(cell)),
  });
