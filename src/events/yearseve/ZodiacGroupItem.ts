/*
 * Builds one row in the list of groups: a title, reward cells and sign cells, with both sets of
 * cells scaled to fit. The first fill tells the sign cells whether the group is unlocked. Later,
 * the row can reveal its signs at once or by flipping them one after the other; both ways update
 * the cells created by the first fill, so that must come first.
 */
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import type { ZodiacGroupModel } from '#config/generated/models';
import { Layout } from '#engine/components/Layout';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { ChildView } from '#framework/views/ChildView';
import { PrayZodiac } from './PrayZodiac';
import { YearsEveReward } from './YearsEveReward';
import { NOW_YEAR_ID } from './zodiacGroups';

/** Pairs of a maximum number of signs and the distance between them. If the distance is negative, the signs overlap. */
const GAP_BY_COUNT = [
  [3, 0],
  [6, -30],
  [9, -50],
] as const;
const SMALLEST_GAP = -67;
const ROW_WIDTHS = { signs: 320, gifts: 250 };
const CELL_SIZES = { sign: 126, gift: 92 };

/** Row with a group of zodiac signs and its rewards. */
@registerClass('ZodiacGroupItem')
export class ZodiacGroupItem extends ChildView {
  modelId = '';
  private signs: readonly PrayZodiac[] = [];

  upData({ id, groupId, name, reward }: ZodiacGroupModel): void {
    this.modelId = id;
    this.setText('title', i18nManager.getLabel(name));
    const [rewards, layout] = [this.getNodeWithName('rewards'), this.getNodeWithName('zodiac_layout')];
    const [rewardTemplate, signTemplate] = [this.getPrefabWithName('reward'), this.getPrefabWithName('zodiac')];
    if (!rewards || !layout || !rewardTemplate || !signTemplate) return;
    for (const each of convertConfigPropsToPbDatas(reward)) {
      const cell = new YearsEveReward(this);
      cell.bindNode(instantiate(rewardTemplate));
      cell.upData(each);
      rewards.addChild(cell.boundNode);
    }
    // Shrinks the rewards below 0.8 only if they would not fit. Two cells are 184 wide and keep
    // 0.8; four are 368 wide and get 250 / 368, about 0.68.
    rewards.scale = Math.min(0.8, ROW_WIDTHS.gifts / (rewards.children.length * CELL_SIZES.gift));
    const unLock = Entry.getController('YearsEveController')?.getIsUnlockByGroupId(id) ?? false;
    // The sign of the current year comes last.
    const members = [
      ...groupId.filter((sign) => sign !== NOW_YEAR_ID),
      ...groupId.filter((sign) => sign === NOW_YEAR_ID),
    ];
    // The pairs must stay in ascending order, because the first one that is large enough wins: 5
    // signs get -30, and 10 get `SMALLEST_GAP`.
    const gap = GAP_BY_COUNT.find(([most]) => members.length <= most)?.[1] ?? SMALLEST_GAP;
    const spacing = layout.getComponent(Layout);
    if (spacing) spacing.spacingX = gap;
    this.signs = members.map((sign) => {
      const cell = new PrayZodiac(this);
      cell.bindNode(instantiate(signTemplate));
      cell.upData(sign, { unLock, upValue: false });
      layout.addChild(cell.boundNode);
      return cell;
    });
    // A row of n signs has n - 1 gaps, hence the last subtraction. Three signs are 378 wide and
    // are capped at 0.74; twelve are 12 * 59 + 67 = 775 wide and get about 0.41.
    layout.scale = Math.min(0.74, ROW_WIDTHS.signs / (members.length * (CELL_SIZES.sign + gap) - gap));
  }

  setChildrenActive(shown: boolean): void {
    this.setNodeActive('all', shown);
  }

  reveal(): void {
    for (const sign of this.signs) sign.upData(sign.modelId, { upValue: false });
  }

  /** Reveals the pictures of the signs one after the other, starting with the last. */
  async flip(): Promise<void> {
    const count = this.signs.length;
    // With three signs, the delays are 0.3, 0.2 and 0.1. The picture changes while `scaleX` is 0,
    // so the swap itself cannot be seen.
    await Promise.all(
      this.signs.map((sign, i) =>
        tween(sign.boundNode)
          .delay(0.1 * (count - i))
          .to(0.2, { scale: 1.8 })
          .delay(0.5)
          .to(0.2, { scaleX: 0 })
          .call(() => sign.upData(sign.modelId, { upValue: false }))
          .to(0.2, { scaleX: 1.8 })
          .to(0.2, { scale: 1 })
          .finished(),
      ),
    );
    await tween(this.boundNode).delay(1).finished();
  }
}
