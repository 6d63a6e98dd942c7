import type { RoomSpot } from '#content/art/roomSpots';
import { SPRITE_FRAME_SUFFIX } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { FitScreen } from '#framework/widgets/FitScreen';
import { RoomDialogParent } from '#rooms/parts/RoomDialogParent';
import { RoomEditor } from '#rooms/parts/RoomEditor';
import type { Spot } from './place';
import { furniture } from './room';
import { actor } from './stage';

const size = [750, 1334] as const;

interface Frog {
  readonly at: Spot;
  /** Id of the talk with the frog. The player unlocks this talk like a piece of furniture. */
  readonly objectId: string;
}

/**
 * The room of an event. `pieces` lists its furniture with the ids of the building steps. The frog is drawn in front of
 * the furniture.
 */
export function eventRoom(
  id: string,
  pieces: { readonly [name: string]: RoomSpot & { readonly objects: readonly string[] } },
  { at, objectId }: Frog,
): NodeDraft {
  const folder = `remote/-activityroom/-room${id}`;
  const walls = asset('spriteFrame', `${folder}/bg/walls${SPRITE_FRAME_SUFFIX}`);
  const talk = node(
    'talk',
    { at, size: [150, 200] },
    [part(RoomDialogParent, { objectIds: [objectId] })],
    [actor('frog', 'remote/tasknpcspine-j/NPC10', { plays: 'NormalIdle1', at: [0, -100] })],
  );
  const content = node(
    'content',
    { size },
    [],
    [
      node('walls', {}, [part(Sprite, { sizeMode: SpriteSize.Raw, spriteFrame: walls })]),
      ...Object.entries(pieces).map(([name, { objects, ...spot }]) => furniture(folder, name, objects, spot)),
      talk,
    ],
  );
  const scene = node('scene', { size }, [part(FitScreen, { limit: 1.04 })], [content]);
  return node('room', { size }, [part(RoomEditor)], [scene]);
}
