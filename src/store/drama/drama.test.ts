/*
 * Tests the short drama window on a headless stage with a faked mini game runtime: which buttons
 * it shows while an episode plays and afterwards, and when spent energy makes it pop up. A new
 * stage, table rows and prefabs are set up before each test. The tests then call `open`, which
 * sets `drama` and returns the loaded view, so `drama` must not be used earlier.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { GiftModel, PackModel, PropsModel } from '#config/generated/models';
import text from '#content/prefabs/remote/shortvideo/prefab/floating_text';
import item from '#content/prefabs/remote/shortvideo/prefab/short_video_item';
import screen from '#content/prefabs/remote/shortvideo/prefab/short_video_view';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { CLICK } from '#engine/components/Button';
import { GamePreferenceKey } from '#framework/constants/GameConst';
import { PrefUtils } from '#framework/host/PrefUtils';
import { Stage } from '#hosts/headless/Stage';
import type { MiniGame } from '#hosts/mini/MiniGame';
import { WXPlatform } from '#hosts/mini/wechat/WXPlatform';
import { PlatformManager } from '#platform/PlatformManager';
import './ShortVideoView';
import type { ShortVideoView } from './ShortVideoView';
import { ShortVideoViewController } from './ShortVideoViewController';

let stage: Stage;
let drama: ShortVideoViewController;
const FOLDER = 'remote/shortvideo/prefab';

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  // The gift below refers to this row with `props: '9'`, so both ids must stay equal.
  fillTable(PropsModel, [{ id: '9', itemtype1: 1, item1: '30', itemnum1: 1, itemtype2: 1, item2: '2', itemnum2: 60 }]);
  fillTable(GiftModel, [{ id: '180080', props: '9', price: 12, Oriprice: 17 }]);
  fillTable(PackModel, [{ id: '30310', unlockprice: 300 }]);
  stage.entry.addManager(PlayerManager);
  for (const [name, draft] of Object.entries({
    short_video_item: item,
    floating_text: text,
    short_video_view: screen,
  })) {
    stage.prefab(`${FOLDER}/${name}`, draft);
  }
});

async function open(runtime: MiniGame): Promise<ShortVideoView> {
  PlatformManager.instance.platform = new WXPlatform(runtime);
  drama = stage.controller(ShortVideoViewController);
  drama.showView();
  await stage.seconds(1);
  return drama.getView() ?? expect.fail('No window');
}

/**
 * Returns names in the order of this list, not in the order of the window, so the expected arrays
 * must follow it.
 */
const shown = (view: ShortVideoView) =>
  (['play_btn', 'lock', 'player', 'buy_btn', 'go_btn'] as const).filter((name) => view.getNodeWithName(name)?.active);

type Film = { ended(): void; failed(): void };

test.each<[string, (film: Film, view: ShortVideoView) => void, string[]]>([
  ['watched until the end', (film) => film.ended(), ['lock', 'buy_btn']],
  ['interrupted by an error', (film) => film.failed(), ['play_btn', 'buy_btn']],
  ['stopped', (_, view) => view.getNodeWithName('touch_layer')?.emit(CLICK), ['play_btn', 'buy_btn']],
])('updates the buttons after the first episode was %s', async (_how, end, left) => {
  // The window replaces these empty functions when it registers its handlers. `Object.assign`
  // changes this same object, so the test cases always call the current handlers.
  const film: Film = { ended: () => {}, failed: () => {} };
  const destroy = vi.fn();
  const view = await open({
    createVideo: () => ({
      onEnded: (hear) => Object.assign(film, { ended: hear }),
      onError: (hear) => Object.assign(film, { failed: () => hear({}) }),
      destroy,
    }),
  });
  view.getNodeWithName('play_btn')?.emit(CLICK);
  expect(shown(view)).toEqual(['play_btn', 'player', 'buy_btn']);
  end(film, view);
  // A late end event must change nothing: after an error or a stop, no `lock` may appear, and the
  // video must not be destroyed twice.
  film.ended();
  expect([shown(view), destroy.mock.calls.length]).toEqual([left, 1]);
  if (drama.shortVideoGift) drama.shortVideoGift.isPaied = true;
  drama.showView();
  await stage.frames();
  expect(shown(view)).toEqual(['play_btn', 'go_btn']);
});

test('keeps showing the cover if the device cannot play the episode', async () => {
  // This runtime has no `createVideo`, so `player` must stay hidden after the tap.
  const view = await open({});
  view.getNodeWithName('play_btn')?.emit(CLICK);
  expect(shown(view)).toEqual(['play_btn', 'buy_btn']);
});

// Each row has the energy spent before, the energy spent now and the expected number of pop-ups.
// 299 + 1 = 300 reaches the step, and 400 + 5 still opens the window, but a single jump from 0 to
// 600 does not.
test.each([
  ['less than one step', 0, 299, 0],
  ['exactly one step', 299, 1, 1],
  ['later, if it could not open at the first step', 400, 5, 1],
  ['two steps at the same time', 0, 600, 0],
])('opens the window by spent energy: %s', async (_what, before, spent, windows) => {
  await open({});
  PrefUtils.setInt(GamePreferenceKey.DailyConsumePower, before);
  // Replaces the pop-up, so that the test only counts the calls.
  const popUp = vi.spyOn(drama, 'autoPopViewByPower').mockReturnValue();
  drama.countEnergy(spent);
  expect(popUp).toHaveBeenCalledTimes(windows);
});
