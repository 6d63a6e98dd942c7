import { EDGE } from '#content/art/measures';
import { type RoomId, type RoomSpot, roomSpots } from '#content/art/roomSpots';
import { SPRITE_FRAME_SUFFIX } from '#engine/assets/formats';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { FitScreen } from '#framework/widgets/FitScreen';
import { RoomEditor } from '#rooms/parts/RoomEditor';
import { RoomObjectParent } from '#rooms/parts/RoomObjectParent';
import { RoomObjectThink } from '#rooms/parts/RoomObjectThink';
import { picture } from './picture';
import type { Spot } from './place';
import { riddlesOf } from './riddles';

const size = [750, 1334] as const;

/** A character in the room. It speaks when the player taps it. */
export interface Inhabitant {
  readonly npc: `NPC${number}`;
  readonly at: Spot;
  readonly scale?: number;
  /** Keys of the texts that the character can say. */
  readonly says: readonly string[];
  /** True to show the speech bubble to the left of the character. */
  readonly left?: boolean;
}

/**
 * Returns one id for each purchase in a step, such as "10707011", "10707012" and "1070701". The last id is the id of
 * the step itself.
 */
const idsOf = (id: string, work: number): string[] =>
  Array.from({ length: work }, (_, i) => (i + 1 < work ? `${id}${i + 1}` : id));

/** A piece of furniture, which the player builds in steps. `objects` are the ids of these steps. */
export function furniture(folder: string, name: string, objects: readonly string[], spot: RoomSpot): NodeDraft {
  const { at } = spot;
  const ids = spot.steps.flatMap(({ work }, i) => idsOf(objects[i] ?? '', work));
  const steps = spot.steps.flatMap((step) => Array.from({ length: step.work }, () => step));
  const middles = steps.map(({ middle, width }, i) => node(`middle${i + 1}`, { at: middle, size: [width, width] }));
  const prices = steps.map(({ price }, i) => node(`price${i + 1}`, { at: price }));
  const spinePath = `${folder}/-spines/${name}/${name}`;
  return node(
    name,
    { at },
    [part(Skeleton), part(RoomObjectParent, { objectIds: ids, spinePath, middles, prices })],
    [...middles, ...prices],
  );
}

function inhabitant({ npc, at, scale = 1, says, left }: Inhabitant): NodeDraft {
  const path = npc === 'NPC1' ? `gameassets/tasknpcspine-4/${npc}` : `remote/tasknpcspine-j/${npc}`;
  const bubble = node('think', { at: [left ? -70 : 70, 176] });
  const body = node('figure', { at: [0, -100] }, [
    part(Skeleton, { data: asset('spine', path), defaultAnimation: 'NormalIdle1' }),
  ]);
  return node(
    npc,
    { at: [at[0], at[1] + 100 * scale], size: [150, 200], scale },
    [part(RoomObjectThink, { thinkNode: bubble, direction: left ? 1 : 0, labelKeys: says })],
    [picture('shade', 'shade', { at: [0, -98], size: [170, 44] }), body, bubble],
  );
}

/**
 * A room of the main game: walls, furniture and characters. For each piece of furniture, `objects` has the ids of the
 * steps in which the player builds it.
 */
export function room<Id extends RoomId>(
  id: Id,
  objects: { readonly [name in keyof (typeof roomSpots)[Id]]: readonly string[] },
  people: readonly Inhabitant[],
): NodeDraft {
  const folder = `remote/-rooms/-room${id}`;
  const walls = asset('spriteFrame', `${folder}/bg/walls${SPRITE_FRAME_SUFFIX}`);
  const floor = [part(Sprite, { sizeMode: SpriteSize.Raw, spriteFrame: walls })];
  const spots: { readonly [name: string]: RoomSpot } = roomSpots[id];
  const steps: { readonly [name: string]: readonly string[] } = objects;
  const riddles = riddlesOf(id);
  // y position that stays the same when the room is scaled to the screen.
  const pivot = 265;
  const content = node(
    'content',
    { size, at: [0, -pivot] },
    [],
    [
      node('walls', {}, floor),
      // The picture of the walls again, upside down, to continue the floor at the bottom.
      node('ground', { at: [0, 2 - (EDGE.bottom - EDGE.top)], scale: [1, -1] }, floor),
      ...Object.entries(spots).map(([name, spot]) => furniture(folder, name, steps[name] ?? [], spot)),
      ...people.map(inhabitant),
      ...riddles.nodes,
    ],
  );
  const scene = node('scene', { size, at: [0, pivot] }, [part(FitScreen, { limit: 1.04 })], [content]);
  return node('room', { size }, [part(RoomEditor, riddles.editor)], [scene]);
}
