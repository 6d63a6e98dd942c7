/*
 * Plays through the collection book on a headless stage: fills the tables and the save, opens the
 * book, clicks the cells and reloads the statistics. It checks that a reward is paid once per
 * discovered item and that the claims are kept in the save.
 */
import { afterEach, expect, it } from 'vitest';
import { MergeItemModel, MergelineModel } from '#config/generated/models';
import cell from '#content/prefabs/remote/-views/atlas/atlas_item';
import screen from '#content/prefabs/remote/-views/atlas/atlas_view';
import page from '#content/prefabs/remote/-views/atlas/item_area';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Stage } from '#hosts/headless/Stage';
import { AtlasType } from './AtlasDefine';
import { AtlasViewController } from './AtlasViewController';
import '#framework/views/ViewAnimators';
import './AtlasView';

afterEach(() => engine.reset());

it('gives the reward for each discovered item once, even after a restart', async () => {
  const stage = new Stage();
  fillSaveTables();
  // Only "bread" is expected in the book. The row "secret" has no `collectionShow`, and no item
  // below belongs to "20038".
  fillTable(MergelineModel, [
    { id: 'bread', Maxlv: 3, title: 'bread', collectionShow: 1 },
    { id: '20038', Maxlv: 3, title: 'roses', collectionShow: 1 },
    { id: 'secret', Maxlv: 3, title: 'secret' },
  ]);
  fillTable(
    MergeItemModel,
    ['1', '2', '3'].map((id) => ({ id, ownchain: 'bread' })),
  );
  const save = stage.entry.addManager(PlayerManager).userData;
  const folder = 'remote/-views/atlas/';
  for (const [name, draft] of Object.entries({ atlas_item: cell, item_area: page, atlas_view: screen })) {
    stage.prefab(folder + name, draft);
  }
  const book = stage.controller(AtlasViewController);
  save.statisticData.deserialization(undefined);
  // Two of the three items are discovered, so one cell stays a parcel and must pay nothing.
  for (const id of ['1', '2']) save.statisticData.addNewMergeItemId(id);
  book.onGameStart();
  expect(book.itemAtlasAreaDatas.map(({ id }) => id)).toEqual(['bread']);

  book.showView();
  await stage.seconds(0.5);
  const found: Node[] = [];
  // Collects the cells in the whole tree of the view. It does not look inside a cell.
  const visit = (node: Node) => (node.name === 'atlas_item' ? found.push(node) : node.children.forEach(visit));
  book.getView()?.node?.children.forEach(visit);
  const diamonds = () => save.resData.getResourceByType(ResourceType.Diamond);
  const before = diamonds();
  // Each cell is clicked twice. Of these six clicks only two may pay: the first on item 1 and the
  // first on item 2.
  for (const thing of [...found, ...found]) thing.emit('click');
  expect([found.length, diamonds() - before]).toEqual([3, 2]);

  const kept = save.statisticData.serialization();
  // Reading the serialized statistics back stands for the restart. The claims must still be there,
  // and no red dot may be left for claimed rewards.
  save.statisticData.deserialization(kept);
  expect([book.getReddotVisible(AtlasType.ITEM), book.itemAtlasAreaDatas[0]?.rewardedIds]).toEqual([false, ['1', '2']]);
});
