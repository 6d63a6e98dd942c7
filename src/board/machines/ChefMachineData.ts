/*
 * Applies the chef recipes to the working cycle of the base class: it picks the dish and the
 * cooking time, and tells which ingredients fit. Recipes match in either order of the ingredients,
 * but only for this machine's type. The raw material check is the exception and accepts a recipe
 * of any machine.
 */
import { MenuRuleModel } from '#config/generated/models';
import { getMenuOtherItemId, menuConfig } from '../items/recipes';
import { BaseMachineData } from './BaseMachineData';
import { CookConfig } from './CookConfig';

/** A machine of the chef event. Two ingredients that no recipe combines become a useless dish. */
export class ChefMachineData extends BaseMachineData {
  /**
   * The base constructor calls this before fields of a subclass are set, so it may use only
   * inherited ones.
   */
  updateWorkData(): void {
    const recipe = menuConfig(
      this.items.map(({ itemId = '' }) => itemId),
      this.machineType,
    );
    const trash = CookConfig.getTrashCookData(this.machineType);
    this.workData = recipe
      ? { workTime: recipe.cookTime, targetItem: recipe.menuList }
      : { workTime: trash?.cookTime ?? 3, targetItem: trash?.trashItemId ?? '1620076' };
  }

  isRawMaterial(itemId: string): boolean {
    return MenuRuleModel.modelsArray.some((recipe) => isPartOf(recipe, itemId));
  }

  canItemPutIn(itemId: string): boolean {
    return MenuRuleModel.modelsArray.some((recipe) => recipe.cookTool === this.machineType && isPartOf(recipe, itemId));
  }

  canPutSecondItemIn(itemId: string): boolean {
    const first = this.firstItem?.itemId;
    // An empty machine accepts any id here, even one without a recipe.
    return !first || menuConfig([itemId, first], this.machineType) !== undefined;
  }

  getOtherOnlyItemId(): string | undefined {
    const first = this.firstItem?.itemId;
    return first && getMenuOtherItemId(first, this.machineType);
  }
}

const isPartOf = ({ materialOne, materialTwo }: MenuRuleModel, itemId: string): boolean =>
  materialOne === itemId || materialTwo === itemId;
