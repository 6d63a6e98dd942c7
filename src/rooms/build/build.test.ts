import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { PropsModel } from '#config/generated/models';
import item from '#content/prefabs/gameassets/-views/buildroom/build_room_item';
import sheet from '#content/prefabs/gameassets/-views/buildroom/build_room_view';
import type { ResourceChange } from '#data/ResourceChange';
import { fillTable } from '#data/testing/testTables';
import { AssetNotFoundError } from '#engine/assets/AssetNotFoundError';
import { SpriteAtlas } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import { PropType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Stage } from '#hosts/headless/Stage';
import type { RoomObjectModel } from '../config/RoomDefines';
import { ROOM_2_ID, RoomStage } from '../testing/RoomStage';
import { getProgress, hightStarIndex } from './BuildItemData';
import { BuildRoomViewController } from './BuildRoomViewController';
import './BuildRoomView';
import { RoomIcons } from './RoomIcons';

describe('progress of one piece of furniture', () => {
  const lineOf = (count: number) => Array.from({ length: count }, (_, i) => ({ id: String(i) }) as RoomObjectModel);

  it.each([
    [5, 0, { now: 0, next: 0, star: -1 }],
    [5, 1, { now: 0, next: 0.25, star: 0 }],
    [5, 3, { now: 0.5, next: 0.75, star: 2 }],
    [4, 2, { now: 0.33, next: 0.66, star: 1 }],
    [5, 5, { now: 1, next: 1, star: 4 }],
    [1, 0, { now: 0, next: 0, star: -1 }],
    [1, 1, { now: 1, next: 1, star: 0 }],
  ])('with %i stages, %i of them built', (count, built, expected) => {
    const line = lineOf(count);
    const isBuilt = (id: string) => Number(id) < built;
    const { now, next, star } = expected;
    expect([
      getProgress(false, line, isBuilt),
      getProgress(true, line, isBuilt),
      hightStarIndex(line, isBuilt),
    ]).toEqual([now, next, star]);
  });
});

it('rejects with `AssetNotFoundError` if a room has no such icon, so that it is not requested again', async () => {
  const assets = new Stage().entry.getManager(AssetsManager) ?? expect.fail();
  vi.spyOn(assets, 'loadAtlasAsync').mockResolvedValue(new SpriteAtlas('icons', new Map()));
  await expect(new RoomIcons().frame(ROOM_2_ID, 'lost')).rejects.toBeInstanceOf(AssetNotFoundError);
});

/**
 * Test double of the status bar. Depending on `flights`, the animation of a price ends, never ends, or throws an error.
 */
@registerClass('StatusBarViewController')
class Counters extends BaseController {
  flights: 'land' | 'vanish' | 'fail' = 'land';
  spent = 0;
  getTargetWorldPointByResType = () => ({ x: 0, y: 0 });
  showUseResAnimation({ upResModel, call }: { upResModel: { addValue: number }; call: () => void }): void {
    if (this.flights === 'fail') throw new Error('no picture to fly');
    this.spent += upResModel.addValue;
    if (this.flights === 'land') call();
  }
  checkUpLevel = (done: (gained: boolean) => void) => done(false);
  readonly gained: (readonly [type: ResourceType, amount: number])[] = [];
  showResAnimation({ resourceType, addValue }: ResourceChange, done?: () => void): void {
    this.gained.push([resourceType, addValue]);
    done?.();
  }
  hideStateUI(): void {}
  showStateUI(): void {}
  moveAbove(): void {}
  moveback(): void {}
  showMask(): void {}
  hideMask(): void {}
}

describe('the build window', () => {
  let stage: RoomStage;
  let dialog: BuildRoomViewController;
  let counters: Counters;

  beforeEach(async () => {
    stage = new RoomStage();
    stage.prefab('gameassets/-views/buildroom/build_room_item', item);
    stage.prefab('gameassets/-views/buildroom/build_room_view', sheet);
    counters = stage.controller(Counters);
    dialog = stage.controller(BuildRoomViewController);
    await stage.enter(20);
    dialog.showView();
    await stage.seconds(0.6);
  });

  afterEach(() => engine.reset());

  it('builds once after two quick taps, and closes', async () => {
    stage.press(dialog, 'enter_btn');
    stage.press(dialog, 'enter_btn');
    await stage.seconds(5);
    expect([stage.builtObjectIds, stage.stars, counters.spent]).toEqual([['a'], 17, 3]);
    expect([dialog.getView()?.isActive(), stage.isBlocked, dialog.isBuilding]).toEqual([false, false, false]);
  });

  it('gives a progress reward once, with the build that reaches it', async () => {
    for (let build = 0; build < 2; build++) {
      dialog.showView();
      await stage.seconds(1);
      stage.press(dialog, 'enter_btn');
      await stage.seconds(6);
      stage.host.clock.forward(6000);
    }
    expect(stage.builtObjectIds).toEqual(['a', 'b']);
    expect(stage.save.unclaimedData.unclaimedItemData.datas).toMatchObject([{ itemId: '10001', count: 1 }]);
    dialog.showView();
    await stage.seconds(1);
    // There is no second build button, because the first piece of furniture is finished.
    expect(() => stage.press(dialog, 'enter_btn', 1)).toThrow();
  });

  it('animates all rewards of a bundle to their counters', async () => {
    const row = { itemtype1: PropType.RESOURCE, item1: '2', itemnum1: 8, itemtype2: PropType.RESOURCE, item2: '1' };
    fillTable(PropsModel, [{ id: 'both', ...row, itemnum2: 60 }]);
    const flown = dialog.playGetBundleAnimation('both', { x: 0, y: 0 });
    await stage.seconds(2);
    await flown;
    expect(counters.gained).toEqual([
      [ResourceType.Diamond, 8],
      [ResourceType.Power, 60],
    ]);
  });

  it.each(['vanish', 'fail'] as const)(
    'builds the furniture although the animation of the stars does not end normally: %s',
    async (fate) => {
      counters.flights = fate;
      const row = dialog.getView() && stage.roomPage.nextCanBuildRoomObjectIds()[0];
      expect(row).toBe('a');
      try {
        stage.press(dialog, 'enter_btn');
      } catch {
        // Errors of the animation are ignored here.
      }
      await stage.seconds(14);
      expect([stage.builtObjectIds.length * 3 + stage.stars, stage.isBlocked, dialog.isBuilding]).toEqual([
        20,
        false,
        false,
      ]);
      expect(stage.builtObjectIds).toEqual(['a']);
      expect(dialog.getView()?.isActive()).toBe(false);
    },
  );

  it('shows a message if the last room is finished', async () => {
    const isSaid = () => dialog.getView()?.getNodeWithName('house_complete')?.active;
    expect(isSaid()).toBe(false);
    dialog.hideView();
    stage.save.sceneData.gotoScene(ROOM_2_ID);
    stage.save.sceneData.setStayRoomId(ROOM_2_ID);
    stage.save.sceneData.buildObject('d');
    await stage.seconds(0.6);
    dialog.showView();
    await stage.seconds(0.6);
    expect(isSaid()).toBe(true);
  });

  it('ignores taps if the player has too few stars', async () => {
    stage.save.resData.setResourceByType(ResourceType.Star, 2);
    dialog.getView()?.refreshItemView();
    stage.press(dialog, 'enter_btn');
    await stage.seconds(1);
    expect([stage.builtObjectIds, stage.stars, counters.spent]).toEqual([[], 2, 0]);
  });
});
