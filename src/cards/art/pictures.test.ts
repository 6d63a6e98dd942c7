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

const settled = () => new Promise((resolve) => setTimeout(resolve));

let stage: Stage;
/** Functions that finish a running download, by path. */
let answers: Map<string, () => void>;
let loads: string[];
let released: string[];

beforeEach(async () => {
  stage = new Stage();
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  // Waits until the atlases of the previous test are released.
  await settled();
  answers = new Map();
  loads = [];
  released = [];
  assets.loadAtlasAsync = (path) => {
    loads.push(path);
    return new Promise((resolve) => {
      answers.set(path, () => resolve(new SpriteAtlas(path, new Map([['1', frame(`${path}1`)]])).addRef()));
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

it('a sprite shows the newest picture that it was asked for, however late the others come', async () => {
  const [first, second] = [new SharedAtlas('first'), new SharedAtlas('second')];
  const sprite = newSprite();
  const shown = [show(sprite, first), show(sprite, second)];
  answers.get('second')?.();
  answers.get('first')?.();
  expect(await Promise.all(shown)).toEqual([false, true]);
  expect(sprite.spriteFrame?.name).toBe('second1');
  expect(released).toEqual(['first']);
});

it('an atlas is loaded once, and goes with the last sprite that shows it', async () => {
  const atlas = new SharedAtlas('cards');
  const [one, other] = [newSprite(), newSprite()];
  const shown = [show(one, atlas), show(other, atlas)];
  answers.get('cards')?.();
  await Promise.all(shown);
  atlas.dismiss();
  LatePicture.of(one).clear();
  await settled();
  expect([loads, released, one.spriteFrame, other.spriteFrame?.name]).toEqual([['cards'], [], undefined, 'cards1']);
  other.node.destroy();
  await settled();
  expect(released).toEqual(['cards']);
  void show(one, atlas);
  expect(loads).toEqual(['cards', 'cards']);
});

it('an atlas that fails at first still comes to the sprites that want it', async () => {
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  vi.spyOn(assets, 'loadAtlasAsync').mockRejectedValueOnce(new Error('offline'));
  const shown = show(newSprite(), new SharedAtlas('cards'));
  await settled();
  stage.host.clock.forward(1000);
  await settled();
  answers.get('cards')?.();
  expect(await shown).toBe(true);
});

it('an atlas that somebody keeps outlives its sprites', async () => {
  const atlas = new SharedAtlas('kept');
  void atlas.load();
  const sprite = newSprite();
  const shown = show(sprite, atlas);
  answers.get('kept')?.();
  await shown;
  sprite.node.destroy();
  await settled();
  expect(released).toEqual([]);
  atlas.dismiss();
  await settled();
  expect(released).toEqual(['kept']);
});
