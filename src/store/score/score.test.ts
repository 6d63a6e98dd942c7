/*
 * Puts three made-up goods on the profile shelves, then buys two of them through
 * `StoreBuyController`. The page is built in code, and its prefabs are registered before it is
 * loaded. The first check covers which goods are on which shelf, the second covers the balance and
 * the decorations that the player owns.
 */
import { expect, test } from 'vitest';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { ShopModel } from '#config/generated/models';
import cardGround from '#content/prefabs/remote/-views/store/parts/store_item_bg';
import button from '#content/prefabs/remote/-views/store/parts/store_item_btn';
import words from '#content/prefabs/remote/-views/store/parts/store_item_btn_label';
import longItem from '#content/prefabs/remote/-views/store/score/long_item';
import propImg from '#content/prefabs/remote/-views/store/score/prop_img';
import scoreItem from '#content/prefabs/remote/-views/store/score/score_item';
import { ShopType } from '#data/enums/ShopType';
import { PlayerManager } from '#data/PlayerManager';
import { engine } from '#engine/Engine';
import { asset, node, part } from '#engine/prefab/builder';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { AssetHolder } from '#framework/views/AssetHolder';
import { BaseView } from '#framework/views/BaseView';
import { NodeHolder } from '#framework/views/NodeHolder';
import { Stage } from '#hosts/headless/Stage';
import { EnDecorateType, EnRewardType as Kind } from '#schema/pb';
import { RewardImage } from '#shell/rewards/RewardImage';
import { readConfig } from '#tools/schema/packConfig';
import { BuyPoint, StoreBuyController } from '../goods/StoreBuyController';
import { StoreViewController } from '../goods/StoreViewController';
import { ScoreStoreView } from './ScoreStoreView';

const FOLDER = 'remote/-views/store';

/**
 * `ScoreStoreView` needs a page as its parent. This one adds nothing but the folder of the
 * prefabs.
 */
class Page extends BaseView {
  override viewPrefabDirectory(): string {
    return FOLDER;
  }
}

test('shows avatar frames and business cards on two shelves, and adds bought ones to the profile', async () => {
  const stage = new Stage();
  stage.entry.addManager(PlayerManager);
  ClientConfigManager.override(readConfig(['content/tables']));
  // The card comes first here but is expected on the second shelf, which shows that `scoreType`
  // sets the order of the shelves and not the table.
  const goods = [
    ['card', ShopType.BusinessCard, Kind.REWARD_TYPE_BUSINESS_CARD],
    ['frame1', ShopType.AvatarBox, Kind.REWARD_TYPE_AVATAR_BOX],
    ['frame2', ShopType.AvatarBox, Kind.REWARD_TYPE_AVATAR_BOX],
  ] as const;
  for (const [id, type, kind] of goods) {
    const price = { moneyType: ResourceType.Diamond, price: 5, limitNum: 1, itemsnum: '1' };
    // The reward is written as kind and id joined by a hyphen, so the id of the row is also the
    // item id that the pictures are checked for below.
    const row = Object.assign(new ShopModel(), { id, type, items: `${kind}-${id}`, ...price });
    // The shelves are filled from `modelsArray`. The map gets the same object, so that a lookup by
    // id finds the row too.
    ShopModel.modelsArray.push(row);
    ShopModel.modelsMap.set(id, row);
  }
  stage.controller(StoreViewController);
  const buys = stage.controller(StoreBuyController);
  for (const draft of [cardGround, button, words]) stage.prefab(`${FOLDER}/parts/${draft.data.name}`, draft);
  for (const draft of [longItem, propImg, scoreItem]) stage.prefab(`${FOLDER}/score/${draft.data.name}`, draft);
  // The same node object is used twice below: the holder lists it for lookup by name, and the page
  // has it as a child, which puts it into the scene.
  const bar = node('move_bar');
  const template = asset('prefab', `${FOLDER}/score/score_item`);
  stage.prefab(
    'page',
    node('page', {}, [part(NodeHolder, { nodes: [bar] }), part(AssetHolder, { prefabs: [template] })], [bar]),
  );
  const prefab = await stage.entry.getManager(AssetsManager)?.loadPrefabAsync('page');
  // `expect.fail` throws, so `place` is a node from here on.
  const place = prefab ? instantiate(prefab) : expect.fail();
  engine.root.addChild(place);
  new ScoreStoreView(new Page(), place);
  await stage.frames(2);
  const shelves = place.child('move_bar')?.children ?? [];
  // Gives one list of item ids per shelf, so the check covers both the order of the shelves and
  // the order within them.
  const shown = shelves.map((shelf) =>
    shelf.getComponentsInChildren(RewardImage).map((each) => each._showReward?.itemId),
  );
  expect(shown).toEqual([['frame1', 'frame2'], ['card']]);

  const save = PlayerManager.instance?.userResData;
  // 7 diamonds pay for one frame at 5. The 2 that remain are too few for the next, so the second
  // purchase must return false.
  save?.setResourceByType(ResourceType.Diamond, 7);
  expect([buys.buyGoodsById('frame2', BuyPoint.ShopButton), buys.buyGoodsById('frame1', BuyPoint.ShopButton)]).toEqual([
    true,
    false,
  ]);
  // If `save` were missing, this would compare undefined with the list and fail, so the optional
  // calls above can't hide a missing save.
  expect(save?.getDecorateDatas(EnDecorateType.DECORATE_TYPE_AVATAR_BOX).map(({ id }) => id)).toEqual(['frame2']);
});
