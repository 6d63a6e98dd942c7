/*
 * Tests how `LatePicture` and `SharedAtlas` share, retry and release atlases. Loading and
 * releasing are replaced by stubs that record paths, and a test decides through `finishLoad` when
 * a download ends.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Stage } from '#hosts/headless/Stage';
import { LatePicture } from './LatePicture';
import { SharedAtlas } from './SharedAtlas';

const whole = { x: 0, y: 0, width: 9, height: 9, resolution: 1, trimX: 0, trimY: 0, fullWidth: 9, fullHeight: 9 };
const frame = (name: string) => new SpriteFrame(name, { width: 9, height: 9, image: undefined }, whole, name);

/**
 * A timeout runs after the pending promise callbacks, so their effects can be checked afterwards.
 */
const nextTask = () => new Promise((resolve) => setTimeout(resolve));

let stage: Stage;
/** Functions that finish a running download, by path. */
let finishLoad: Map<string, () => void>;
/**
 * Paths in the order of their requests. A repeated download appears twice.
 */
let loads: string[];
let released: string[];

beforeEach(async () => {
  stage = new Stage();
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  // Waits until the atlases of the previous test are released.
  await nextTask();
  finishLoad = new Map();
  loads = [];
  released = [];
  // The promise stays pending until the test calls the stored function. The atlas has a single
  // frame "1", whose name is the path plus 1, such as "second1".
  assets.loadAtlasAsync = (path) => {
    loads.push(path);
    return new Promise((resolve) => {
      finishLoad.set(path, () => resolve(new SpriteAtlas(path, new Map([['1', frame(`${path}1`)]])).addRef()));
    });
  };
  assets.releaseAsset = (path) => {
    released.push(path);
    return undefined;
  };
});

function newSprite(): Sprite {
  const node = new Node();
  engine.root.addChild(node);
  return node.addComponent(Sprite);
}
const show = (sprite: Sprite, atlas: SharedAtlas) => LatePicture.of(sprite).show(atlas, '1');

it('shows the picture that was requested last, even if an earlier one is loaded later', async () => {
  const [first, second] = [new SharedAtlas('first'), new SharedAtlas('second')];
  const sprite = newSprite();
  const shown = [show(sprite, first), show(sprite, second)];
  // The downloads end in reverse order, so the older request finishes last and must not replace
  // the picture.
  finishLoad.get('second')?.();
  finishLoad.get('first')?.();
  expect(await Promise.all(shown)).toEqual([false, true]);
  expect(sprite.spriteFrame?.name).toBe('second1');
  // The second request took the sprite away from the first atlas, which had no other holder.
  expect(released).toEqual(['first']);
});

it('loads an atlas once, and releases it with the last sprite that shows it', async () => {
  const atlas = new SharedAtlas('cards');
  const [one, other] = [newSprite(), newSprite()];
  const shown = [show(one, atlas), show(other, atlas)];
  finishLoad.get('cards')?.();
  await Promise.all(shown);
  // Both sprites still hold the atlas, so dismissing it releases nothing yet.
  atlas.dismiss();
  LatePicture.of(one).clear();
  await nextTask();
  expect([loads, released, one.spriteFrame, other.spriteFrame?.name]).toEqual([['cards'], [], undefined, 'cards1']);
  // Destroying the node clears its `LatePicture`, which was the last holder.
  other.node.destroy();
  await nextTask();
  expect(released).toEqual(['cards']);
  // The same `SharedAtlas` can be used again after its release, but has to download the file anew.
  void show(one, atlas);
  expect(loads).toEqual(['cards', 'cards']);
});

it('retries a failed atlas and then shows its picture', async () => {
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  // Only the first call fails; the next one reaches the stub from `beforeEach`.
  vi.spyOn(assets, 'loadAtlasAsync').mockRejectedValueOnce(new Error('offline'));
  const shown = show(newSprite(), new SharedAtlas('cards'));
  await nextTask();
  // The retry waits for the clock of the host, which the test moves by hand.
  stage.host.clock.forward(1000);
  await nextTask();
  // This function exists only since the retry, because the failed call never reached the stub.
  finishLoad.get('cards')?.();
  expect(await shown).toBe(true);
});

it('keeps an atlas that was loaded without a holder until it is dismissed', async () => {
  const atlas = new SharedAtlas('kept');
  // No holder is passed, so the atlas outlives the sprite that is destroyed below.
  void atlas.load();
  const sprite = newSprite();
  const shown = show(sprite, atlas);
  finishLoad.get('kept')?.();
  await shown;
  sprite.node.destroy();
  await nextTask();
  expect(released).toEqual([]);
  atlas.dismiss();
  await nextTask();
  expect(released).toEqual(['kept']);
});
