/*
 * Loads the tool rules into a map of maps, first by tool type and then by the item worked on, so
 * both lookups avoid a search through the table. They find nothing until `onInit` has run.
 */
import { ToolItemRuleModel } from '#config/generated/models';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import type { ToolItemType } from '../../items/ItemDefine';

/** Finds the items that a tool makes from another item. */
@registerClass('ToolItemController')
export class ToolItemController extends BaseController {
  private readonly _toolRuleMap = new Map<ToolItemType, Map<string, readonly string[]>>();

  override onInit(): void {
    for (const { toolType, dealItem, targetItems } of ToolItemRuleModel.modelsArray) {
      const rules = this._toolRuleMap.get(toolType) ?? new Map<string, readonly string[]>();
      // If two rows share a tool and an item, the later row replaces the earlier one.
      this._toolRuleMap.set(toolType, rules.set(dealItem, targetItems));
    }
  }

  accordToolRule(itemId: string, toolType: ToolItemType): boolean {
    return this._toolRuleMap.get(toolType)?.has(itemId) ?? false;
  }

  toolDealItemResult(itemId: string, toolType: ToolItemType): readonly string[] {
    return this._toolRuleMap.get(toolType)?.get(itemId) ?? [];
  }
}
