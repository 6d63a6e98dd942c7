// What the cells of a merge board are made of: small templates, of which a board makes many.
import { atlasFrame } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type ComponentDraft, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import type { AtlasFrames } from '#framework/generated/AtlasFrames';
import { NodeHolder } from '#framework/views/NodeHolder';
import { named } from './view';

const BOARD = 'gameassets/-views/board-2/textures/board_textures';
export type BoardFrame = AtlasFrames[typeof BOARD];

/** A cell and its tile; the board sets the exact side. */
export const CELL = [96, 96] as const;
/** Where an item lies on its cell. */
export const ON_TILE = [0, 2] as const;

export const boardFrame = (name: BoardFrame) => asset('spriteFrame', atlasFrame(BOARD, name));

/** A picture of the board; code may show others of its sheet by name. */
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

/** The nodes of a small template that its view looks up by name. */
export const lookUp = (children: readonly NodeDraft[]): ComponentDraft => part(NodeHolder, { nodes: named(children) });
