import { atlasFrame } from '#engine/assets/formats';
import { Sprite } from '#engine/components/Sprite';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';

const MAIN = 'gameassets/-views/main/textures/main';
export type MainPicture = AtlasFrames[typeof MAIN];

export const mainFrame = (name: MainPicture) => asset('spriteFrame', atlasFrame(MAIN, name));

/** A picture from the atlas of the main pages, `side` wide and high. */
export const mainIcon = (name: string, side: number, shown: MainPicture, place: NodeProps = {}): NodeDraft =>
  node(name, { ...place, size: [side, side] }, [part(Sprite, { spriteFrame: mainFrame(shown) })]);
