import { ResourceType } from '#framework/constants/ResourceDefine';
import type { BaseItem } from '../../items/BaseItem';
import { ItemType } from '../../items/ItemDefine';
import { isItemLineAllSameType } from '../../items/itemLines';
import type { PropItem } from '../../items/PropItem';
import { ResourceItem } from '../../items/ResourceItem';
import type { PropUseResult } from '../PropUseResult';

const EXCLUDED_LINES: ReadonlySet<string> = new Set(['20030', '20031']);

/** The rules of one prop type: which items it can change, and how. */
export abstract class BasePropProcessor {
  abstract canInteractWith(prop: PropItem, target: BaseItem): boolean;
  abstract use(prop: PropItem, target: BaseItem): PropUseResult;

  /** True if the type, line and level of `target` allow the use of this prop. */
  protected canReshape(prop: PropItem, target: BaseItem): boolean {
    const row = target.itemConfig;
    if (!row || (row.isCreator !== ItemType.Merge && row.isCreator !== ItemType.Resource)) return false;
    if (EXCLUDED_LINES.has(row.ownchain) || !isItemLineAllSameType(row.id)) return false;
    const isMoney = target instanceof ResourceItem && isDiamondOrEnergy(target.resType);
    return !isMoney && (prop.isTopOfTheLine || row.lv <= 2 * (prop.itemConfig?.lv ?? 0));
  }
}

const isDiamondOrEnergy = (type: ResourceType | undefined): boolean =>
  type === ResourceType.Diamond || type === ResourceType.Power;
