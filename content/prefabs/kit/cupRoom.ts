import type { RoomSpot } from '#content/art/roomSpots';
import { SPRITE_FRAME_SUFFIX } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { FitScreen } from '#framework/widgets/FitScreen';
import { RoomEditor } from '#rooms/parts/RoomEditor';
import { furniture } from './room';

interface CupFurniture extends RoomSpot {
  /** Ids of the steps in which this piece of furniture is built. */
  readonly objects: readonly string[];
}

/** The room of a cup. `pieces` are listed from back to front. */
export function cupRoom(id: string, pieces: { readonly [name: string]: CupFurniture }): NodeDraft {
  const folder = `remote/-cuproom/-room${id}`;
  const size = [750, 1334] as const;
  const walls = asset('spriteFrame', `${folder}/bg/walls${SPRITE_FRAME_SUFFIX}`);
  const content = node(
    'content',
    { size },
    [],
    [
      node('walls', {}, [part(Sprite, { sizeMode: SpriteSize.Raw, spriteFrame: walls })]),
      ...Object.entries(pieces).map(([name, { objects, ...spot }]) => furniture(folder, name, objects, spot)),
    ],
  );
  return node(
    'room',
    { size },
    [part(RoomEditor)],
    [node('scene', { size }, [part(FitScreen, { limit: 1.04 })], [content])],
  );
}
