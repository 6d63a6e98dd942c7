/*
 * Tests the film window from the click on a button down to the mini-game runtime. View, controller
 * and `WXPlatform` are real; only the runtime object is a fake, so each test decides whether
 * videos exist and how they end. `open` changes the shared build settings, which `afterEach`
 * restores.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import window from '#content/prefabs/remote/-views/special/special_video_view';
import { PlayerManager } from '#data/PlayerManager';
import { CLICK } from '#engine/components/Button';
import { TouchEvent } from '#engine/Touches';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { TipsManager } from '#framework/views/TipsManager';
import { Stage } from '#hosts/headless/Stage';
import type { MiniGame } from '#hosts/mini/MiniGame';
import { WXPlatform } from '#hosts/mini/wechat/WXPlatform';
import { buildSettings } from '#platform/buildSettings';
import { PlatformManager } from '#platform/PlatformManager';
import './SpecialVideoView';
import type { SpecialVideoView } from './SpecialVideoView';
import { SpecialVideoViewController } from './SpecialVideoViewController';

const { videoHost } = buildSettings;
let stage: Stage;

beforeEach(() => {
  stage = new Stage();
  // Opens the films for levels 20 and 30, so the first two buttons can be clicked.
  stage.entry.addManager(PlayerManager).userData.playerData.level = 35;
  stage.prefab('remote/-views/special/special_video_view', window);
});
afterEach(() => {
  Object.assign(buildSettings, { videoHost });
  vi.restoreAllMocks();
});

/**
 * Shows the window on the given runtime and video server, and gives it one second to load.
 */
async function open(runtime: MiniGame, host: string): Promise<SpecialVideoView> {
  Object.assign(buildSettings, { videoHost: host });
  PlatformManager.instance.platform = new WXPlatform(runtime);
  const films = stage.controller(SpecialVideoViewController);
  films.showView();
  await stage.seconds(1);
  return films.getView() ?? expect.fail('No window');
}

/**
 * Lists the active nodes in a fixed order: the player and the touch layer during a film, only the
 * close button otherwise.
 */
const shown = (view: SpecialVideoView) =>
  (['vp$VideoPlayer', 'touch', 'close_btn'] as const).filter((name) => view.getNodeWithName(name)?.active);

type Film = { ended(): void; failed(): void };

// `errors` is the number of tips shown. Only a failure causes one, because a film ended by a tap
// counts as played.
test.each<[string, (film: Film, view: SpecialVideoView) => void, errors: number]>([
  ['ended', (film) => film.ended(), 0],
  ['failed', (film) => film.failed(), 1],
  ['been tapped', (_, view) => view.getNodeWithName('touch')?.emit(TouchEvent.End), 0],
])('plays a film from the video server until it has %s', async (_how, end, errors) => {
  const film: Film = { ended: () => {}, failed: () => {} };
  const [destroy, showTip] = [vi.fn(), vi.spyOn(TipsManager.prototype, 'show')];
  // Keeps the callbacks that the platform registers, so that the test can end the video or let it
  // fail.
  const createVideo = vi.fn<NonNullable<MiniGame['createVideo']>>(() => ({
    onEnded: (hear) => Object.assign(film, { ended: hear }),
    onError: (hear) => Object.assign(film, { failed: () => hear({}) }),
    destroy,
  }));
  const view = await open({ createVideo }, 'https://videos.studio.cn');
  view.getNodeWithName('level2$Button|Sprite')?.emit(CLICK);
  await stage.frames();
  // The second button has index 1, which stands for the film named 2.
  expect(createVideo.mock.calls[0]?.[0].src).toBe('https://videos.studio.cn/ormelMerge/videos/2.mp4');
  expect(shown(view)).toEqual(['vp$VideoPlayer', 'touch']);
  end(film, view);
  await stage.frames();
  // However the film ends, the window is usable again and the video is destroyed exactly once.
  expect([shown(view), destroy.mock.calls.length, showTip.mock.calls.length]).toEqual([['close_btn'], 1, errors]);
});

// Two ways to the same fallback: without a server there is no address and no video may be created;
// without `createVideo` the platform cannot play the address.
test.each([
  ['there is no video server', '', () => expect.fail('a video was created')],
  ['the device cannot play videos', 'https://videos.studio.cn', undefined],
])('plays the film of the game if %s', async (_why, host, createVideo) => {
  // Loading may fail here, because only the requested path matters.
  const load = vi.fn().mockRejectedValue(new Error('offline'));
  Object.assign(stage.entry.getManager(AssetsManager) ?? expect.fail(), { loadSpineAsync: load });
  const view = await open(createVideo ? { createVideo } : {}, host);
  view.getNodeWithName('level1$Button|Sprite')?.emit(CLICK);
  await stage.frames();
  expect(load).toHaveBeenCalledWith('remote/-views/special/spine/film1');
});
