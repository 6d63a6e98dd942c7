/*
 * Checks that a picture that could not be loaded is requested again only while its window is
 * shown. The mocked load fails each time, and `triesAfter` counts the requests that a single
 * change causes.
 */
import { expect, it, vi } from 'vitest';
import { Node } from '#engine/Node';
import { Stage } from '#hosts/headless/Stage';
import { AssetsManager } from '../assets/AssetsManager';
import { retryNow } from '../assets/retryUntilLoaded';
import { ViewLayer } from '../constants/FrameworkDefine';
import { RemoteSprite } from './RemoteSprite';

it('retries a failed picture only while it is visible', async () => {
  const stage = new Stage();
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  const load = vi.spyOn(assets, 'loadRemoteSpriteFrameAsync').mockRejectedValue(new Error('no line'));
  const window = new Node('window');
  stage.entry.viewContainerForLayer(ViewLayer.Content).addChild(window);
  window.active = false;
  const portrait = new Node('portrait');
  window.addChild(portrait);
  const sprite = portrait.addComponent(RemoteSprite);
  const triesAfter = async (change: () => void) => {
    // Without this, the calls of earlier steps would be counted again.
    load.mockClear();
    change();
    await stage.frames();
    return load.mock.calls.length;
  };
  // The first request is made even though the window is hidden. Showing the window later makes up
  // for the retry that was skipped.
  expect(await triesAfter(() => (sprite.urlPath = 'https://faces/anna.png'))).toBe(1);
  expect(await triesAfter(retryNow)).toBe(0);
  expect(await triesAfter(() => (window.active = true))).toBe(1);
  expect(await triesAfter(retryNow)).toBe(1);
  window.active = false;
  expect(await triesAfter(retryNow)).toBe(0);
});
