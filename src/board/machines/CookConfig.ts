/*
 * Gives the dish and cooking time for a failed combination by machine type, and recognises such
 * dishes by id.
 */
import { MachineType } from '../items/ItemDefine';

export interface TrashCookData {
  readonly machineType: MachineType;
  readonly cookTime: number;
  readonly trashItemId: string;
}

/** The dishes that the machines make from two ingredients without a recipe. */
const TRASH: readonly TrashCookData[] = [
  { machineType: MachineType.OVEN, cookTime: 3, trashItemId: '1620076' },
  { machineType: MachineType.JUICER, cookTime: 3, trashItemId: '1620076' },
];

export const CookConfig = {
  // Undefined for a type without an entry; ChefMachineData then uses its own fallback values.
  getTrashCookData: (type: MachineType): TrashCookData | undefined =>
    TRASH.find(({ machineType }) => machineType === type),
  isTrashItem: (itemId: string | undefined): boolean => TRASH.some(({ trashItemId }) => trashItemId === itemId),
};
