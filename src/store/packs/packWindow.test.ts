/*
 * Opens the pack window for each common pack in the config table and compares the amounts in its
 * visible reward cells with the rewards in the pack's row. A pack with more rewards than cells
 * would fail here.
 */
import { expect, test } from 'vitest';
import { ActivityType } from '#activity/ActivityType';
import { convertConfigPropsToPbDatas } from '#common/rewards/rewardLists';
import { GiftModel } from '#config/generated/models';
import giftPack from '#content/prefabs/remote/-views/giftpack/gift_pack_view';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import '#framework/views/ViewAnimators';
import { OfferStage } from '../testing/OfferStage';
import './GiftPackView';
import { GiftPackViewController } from './GiftPackViewController';

test('shows all rewards of each pack', async () => {
  const { stage } = new OfferStage(1);
  stage.prefab('remote/-views/giftpack/gift_pack_view', giftPack);
  const pack = stage.controller(GiftPackViewController);
  const packs = GiftModel.modelsArray.filter(({ actType }) => actType === ActivityType.Common);
  // Without this check, an empty selection would pass, because the loop would compare nothing.
  expect(packs.length).toBeGreaterThan(0);
  for (const { id, props } of packs) {
    pack.showView({ id });
    await stage.seconds(1);
    const cells = engine.root.find('rewardNode')?.children.filter(({ active }) => active) ?? [];
    const shown = cells.map((cell) => cell.getComponentInChildren(Label)?.text);
    const held = convertConfigPropsToPbDatas(props).map(({ amount }) => `×${amount}`);
    // Cells are assigned by kind of reward, not in table order, so both lists are sorted. The id
    // only tells which pack failed.
    expect([id, shown.sort()]).toEqual([id, held.sort()]);
  }
});
