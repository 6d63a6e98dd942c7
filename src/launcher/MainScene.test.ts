/*
 * Runs the loading screen, the first scene and the failure notice on a headless stage, with clocks
 * that the tests move by hand. Each test starts with a new stage, a fake renderer, a fake web page
 * and a node with `MainScene`. The tests then watch three things: whether the page's screen still
 * covers the game, what happens to assets and progress when events come in an awkward order, and
 * when a failed start is tried again. Replaced ports decide whether the server seems to answer.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { SpineData } from '#engine/assets/assets';
import { CLICK } from '#engine/components/Button';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import type { Renderer } from '#engine/Host';
import { Node } from '#engine/Node';
import { AssetBundleInfoChecker } from '#framework/assets/AssetBundleInfoChecker';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { Entry } from '#framework/Entry';
import { connectPorts } from '#framework/host/ports';
import { Stage } from '#hosts/headless/Stage';
import { device } from '#platform/page';
import { HotUpdateScene, Scene } from './HotUpdateScene';
import { MainScene } from './MainScene';
import { showFailure } from './startFailure';

let stage: Stage;
let renderer: Renderer;

beforeEach(() => {
  stage = new Stage();
  renderer = { draw: () => {}, capture: () => expect.fail() };
  // Must precede the creation of `MainScene`, which uses the renderer as soon as it loads.
  Object.assign(stage.host, { renderer });
  device.page = {
    os: '',
    address: '',
    query: {},
    copy: async () => {},
    open: vi.fn(),
    reload: vi.fn(),
    showProgress: vi.fn(),
  };
  const node = new Node('start_scene');
  node.addComponent(MainScene);
  engine.root.children[0]?.addChild(node);
  // Vitest runs the returned function after each test, so the fake page does not leak into other
  // tests.
  return () => {
    device.page = undefined;
  };
});

/** Moves the clocks of the game and of the device forward. */
async function pass(seconds: number): Promise<void> {
  // Moves in steps of one second and waits after each. Promises can settle in between, and a timer
  // that is set in one step can end in a later one.
  for (let second = 0; second < seconds; second++) {
    stage.host.clock.forward(1000);
    await stage.frames(1, 1);
  }
}

// The first three rows act after 4 seconds, before the time limit of 8 seconds, so only their own
// event can uncover the game. The last row reaches 4 + 8 = 12 seconds and tests the limit itself.
it.each([
  ['a notice of the game', () => Entry.instance?.viewContainerForLayer(ViewLayer.Top).addChild(new Node('notice'))],
  ['a message before the first scene', () => engine.root.addChild(new Node('start_failure'))],
  ['the game itself', () => MainScene.destroySplash()],
  ['the dancers after a long wait', () => stage.seconds(8)],
])('the page shows the loading screen until the game shows %s', async (_what, come) => {
  await stage.seconds(4);
  expect(renderer.covered).toBe(true);
  await come();
  await stage.frames(1);
  expect(renderer.covered).toBe(false);
});

it('releases the dancers if they are loaded after the start of the game', async () => {
  const scene = MainScene.instance ?? expect.fail();
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  // Replaced by the `resolve` function of the load, so that the test decides when the dancers
  // arrive.
  let arrive = (_data: SpineData): void => {};
  assets.loadSpineAsync = () => new Promise((resolve) => (arrive = resolve));
  const giveBack = vi.spyOn(assets, 'releaseAsset').mockReturnValue(undefined);
  scene.splash = new Node('splash');
  scene.node.addChild(scene.splash);
  scene.role = scene.splash.addComponent(Skeleton);
  // Just over the limit of 8 seconds, so the game is uncovered and the load of the dancers has
  // begun but is still waiting.
  await stage.seconds(8.1);
  // Destroys the skeleton together with its parent while the load is pending. The data that
  // arrives next has no user and must be released.
  MainScene.destroySplash();
  arrive(new SpineData('dancers', new Map(), [], undefined));
  await stage.frames(1);
  expect(giveBack).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('Dance'), 'spine');
});

it('moves the progress bar to its target if the movement resumes after a stop', async () => {
  const scene = MainScene.instance ?? expect.fail();
  const bar = scene.node.addComponent(ProgressBar);
  scene.progress = bar;
  // Not awaited, because the movement is to be stopped halfway, after 3 of its 6 seconds.
  void MainScene.showLoadingAnimationTo(6, 92);
  await stage.seconds(3);
  MainScene.stopProgress();
  const stoppedAt = bar.progress;
  // Longer than the whole movement of 6 seconds, so a bar that had not really stopped would be
  // noticed.
  await stage.seconds(7);
  expect(bar.progress).toBe(stoppedAt);
  MainScene.resumeProgress();
  await stage.seconds(7);
  expect(bar.progress).toBe(0.92);
});

it('after one tap, further failures are retried automatically when the server answers', async () => {
  connectPorts({ text: () => Promise.reject(new Error('offline')) });
  let tries = 0;
  // Fails again on the first two tries and ends on the third, so `tries` stops at 3.
  const fail = () => showFailure(() => (tries++ < 2 ? fail() : undefined));
  fail();
  expect(renderer.covered).toBe(false);
  await pass(60);
  // Before the first tap, nothing is retried, however long the notice is visible.
  expect(tries).toBe(0);
  engine.root.find('start_failure')?.find('retry_btn')?.emit(CLICK);
  await pass(60);
  // The one try comes from the tap. While the server does not answer, no automatic try follows it.
  expect([renderer.covered, tries]).toEqual([false, 1]);
  connectPorts({ text: async () => '' });
  // The server answers now, so the two remaining tries must follow within 12 seconds without a
  // tap.
  await pass(12);
  // The retry has covered the game with the page's loading screen again.
  expect([renderer.covered, tries]).toEqual([true, 3]);
});

it('continues without a tap when the reason of a refusal no longer exists', async () => {
  connectPorts({ text: async () => '' });
  const retry = vi.fn();
  let solve = () => {};
  // The third argument is a promise that settles when the obstacle is gone. The answering server
  // alone must not cause a retry here.
  showFailure(retry, 'no login', new Promise((resolve) => (solve = resolve)));
  await pass(60);
  expect(retry).not.toHaveBeenCalled();
  solve();
  await pass(1);
  expect([retry.mock.calls.length, engine.root.find('start_failure')]).toEqual([1, undefined]);
});

it('retries with growing pauses if the server answers but the start still fails', async () => {
  connectPorts({ text: async () => '' });
  let tries = 0;
  // The limit of 99 is far above what 300 seconds allow, so each try in this period fails again.
  const fail = () => showFailure(() => (tries++ < 99 ? fail() : undefined));
  fail();
  engine.root.find('start_failure')?.find('retry_btn')?.emit(CLICK);
  await pass(300);
  // The two bounds show that the tries go on but do not come at a short, fixed interval.
  expect(tries).toBeGreaterThan(5);
  expect(tries).toBeLessThan(12);
  // Ends the chain: a retry that is still waiting finds 99 < 99 to be false and shows no new
  // notice.
  tries = 99;
});

it('loads a file again without a message if it fails once', async () => {
  connectPorts({ text: async () => '' });
  // Only the first call fails. The start can therefore succeed only if both steps are called a
  // second time.
  const lostOnce = () => vi.fn(async () => {}).mockRejectedValueOnce(new Error('no more data arrived'));
  vi.spyOn(AssetBundleInfoChecker, 'start').mockImplementation(lostOnce());
  vi.spyOn(HotUpdateScene, 'prepareMain').mockImplementation(lostOnce());
  const loadScene = vi.spyOn(engine, 'loadScene').mockReturnValue(new Node('main'));
  const node = new Node('first_scene');
  node.addComponent(HotUpdateScene);
  engine.root.children[0]?.addChild(node);
  await stage.frames(2);
  await vi.waitFor(() => expect(loadScene).toHaveBeenCalledWith(Scene.Main));
  expect(engine.root.find('start_failure')).toBeUndefined();
});

describe.each([
  ['the lists of bundles', () => vi.spyOn(AssetBundleInfoChecker, 'start')],
  ['the files of the main scene', () => vi.spyOn(HotUpdateScene, 'prepareMain')],
])('%s cannot be loaded', (_files, watchStep) => {
  it.each([
    ['the server has none of them any more', 'a new start', async () => ''],
    ['the line is gone', 'another try', () => Promise.reject(new Error('offline'))],
  ])('when %s, the button starts %s', async (_when, what, text) => {
    connectPorts({ text });
    // Removes a notice that may be left, so that the button found below belongs to this case.
    engine.root.find('start_failure')?.destroy();
    vi.spyOn(AssetBundleInfoChecker, 'start').mockResolvedValue();
    // In the first group, this is the same method that was just made to succeed, and the later
    // setting wins. In the second group, the lists load and only the files of the main scene fail.
    const step = watchStep().mockRejectedValue(new Error('404'));
    const node = new Node('first_scene');
    node.addComponent(HotUpdateScene);
    engine.root.children[0]?.addChild(node);
    // Draws a frame at each attempt, since the notice appears only after the repeated loads have
    // failed too.
    const button = await vi.waitFor(async () => {
      await stage.frames(1);
      return engine.root.find('start_failure')?.find('retry_btn') ?? expect.fail('no notice');
    });
    // Forgets the calls made so far, so that only those caused by the click are counted.
    step.mockClear();
    button.emit(CLICK);
    await stage.frames(1);
    // An answering server means that the files are gone, so the page is reloaded and the step is
    // not called. Without a connection, the step is called once and the page stays.
    expect(step.mock.calls.length).toBe(what === 'another try' ? 1 : 0);
    expect(device.page?.reload).toHaveBeenCalledTimes(what === 'a new start' ? 1 : 0);
  });
});
