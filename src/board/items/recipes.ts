import { MenuRuleModel } from '#config/generated/models';
import type { MachineType } from './ItemDefine';

/** The recipes of the chef event. Each makes a dish from two ingredients in one machine. */
const rows = (): readonly MenuRuleModel[] => MenuRuleModel.modelsArray;

export const isItemOnMenu = (id: string): boolean => rows().some((row) => row.menuList === id);

export function getModelOnMenuById(dishId: string): MenuRuleModel[] | undefined {
  const found = rows().filter((row) => row.menuList === dishId);
  return found.length > 0 ? found : undefined;
}

export function menuConfig(materials: readonly string[], cookTool: MachineType): MenuRuleModel | undefined {
  const [first, second] = materials;
  return rows().find(
    ({ cookTool: tool, materialOne, materialTwo }) =>
      tool === cookTool &&
      ((materialOne === first && materialTwo === second) || (materialOne === second && materialTwo === first)),
  );
}

/**
 * Returns the ingredient that goes with `materialId` in this machine; undefined if no recipe or several recipes use
 * `materialId`.
 */
export function getMenuOtherItemId(materialId: string, cookTool: MachineType): string | undefined {
  const partners = rows()
    .filter((row) => row.cookTool === cookTool)
    .flatMap(({ materialOne, materialTwo }) => {
      if (materialOne === materialId) return [materialTwo];
      return materialTwo === materialId ? [materialOne] : [];
    });
  return partners.length === 1 ? partners[0] : undefined;
}

export function getMaterialItemIds(dishId: string): string[] {
  const recipe = getModelOnMenuById(dishId)?.[0];
  return recipe ? [recipe.materialOne, recipe.materialTwo] : [];
}
