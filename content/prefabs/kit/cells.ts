import { atlasFrame } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type ComponentDraft, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';
import { NodeHolder } from '#framework/views/NodeHolder';
import { named } from './view';

const BOARD = 'gameassets/-views/board-2/textures/board_textures';
export type BoardFrame = AtlasFrames[typeof BOARD];

/** Size of a cell in the prefabs of the board. */
export const CELL_SIZE = [96, 96] as const;
/** Position of an item picture, from the middle of its board cell. */
export const ITEM_POSITION = [0, 2] as const;

export const boardFrame = (name: BoardFrame) => asset('spriteFrame', atlasFrame(BOARD, name));

/** A picture from the atlas of the board. Code can replace it by others of this atlas. */
export const boardSprite = (name: BoardFrame, place: NodeProps = {}, fields: { color?: number } = {}): ComponentDraft =>
  part(Sprite, {
    sizeMode: place.size ? SpriteSize.Custom : SpriteSize.Raw,
    spriteFrame: boardFrame(name),
    atlas: asset('spriteAtlas', BOARD),
    ...fields,
  });

export const boardPicture = (
  name: string,
  shown: BoardFrame,
  place: NodeProps = {},
  children: readonly NodeDraft[] = [],
) => node(name, place, [boardSprite(shown, place)], children);

/** A component that lets code find `children` and the nodes below them by name. */
export const lookUp = (children: readonly NodeDraft[]): ComponentDraft => part(NodeHolder, { nodes: named(children) });
