/*
 * Opens and closes a sample window in several orders and counts the references to its picture. The
 * picture must be held exactly while the window is open, and no reference may remain after the
 * final close.
 */
import { expect, test, vi } from 'vitest';
import { node, part } from '#engine/prefab/builder';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { ViewOptions } from '#framework/views/ViewOptions';
import { blankFrame, Stage } from '#hosts/headless/Stage';
import { ArtWindowController } from './ArtWindowController';
import '#framework/views/ViewAnimators';

@registerClass('ArtSampleView')
class ArtSampleView extends BaseView {
  override viewPrefabDirectory = () => 'remote/sample';
}

@registerClass('ArtSampleViewController')
class ArtSampleViewController extends ArtWindowController<ArtSampleView> {
  protected async loadArt(): Promise<void> {
    await this.load('remote/sample/picture', 'spriteFrame');
  }
}

test.each([
  { steps: ['show', 'hide'], isOpen: false },
  { steps: ['show', 'destroy'], isOpen: false },
  { steps: ['show', 'hide', 'show'], isOpen: true },
  { steps: ['show', 'show'], isOpen: true },
] as const)('keeps the art of a window only while the window is wanted: $steps', async ({ steps, isOpen }) => {
  const stage = new Stage();
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  const picture = blankFrame('remote/sample/picture');
  // Each load adds a reference and each release drops one, so a load without its release leaves
  // the count above 0.
  vi.spyOn(assets, 'loadAssetAsync').mockImplementation(async () => picture.addRef() as never);
  vi.spyOn(assets, 'releaseAsset').mockImplementation((path) => {
    if (path === picture.path) picture.decRef();
    return undefined;
  });
  // With `destroyWhenClose`, hiding an open window also destroys it, which is when its art is
  // released.
  stage.prefab('remote/sample/art_sample_view', node('window', {}, [part(ViewOptions, { destroyWhenClose: true })]));
  const controller = stage.controller(ArtSampleViewController);
  // The steps run without waiting, so "hide" or "destroy" arrives while the art is still loading.
  for (const step of steps) controller[`${step}View`]();
  await stage.frames(5);
  expect([controller.getView()?.isActive() ?? false, picture.refCount > 0]).toEqual([isOpen, isOpen]);
  controller.hideView();
  await stage.seconds(1);
  expect(picture.refCount).toBe(0);
});
