import { SPRITE_FRAME } from '#engine/assets/formats';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type Draft, node, part } from '#engine/prefab/builder';
import { FitScreen } from '#framework/widgets/FitScreen';
import { RoomEditor } from '#rooms/parts/RoomEditor';
import { RoomObjectParent } from '#rooms/parts/RoomObjectParent';
import type { Spot } from './place';

const size = [750, 1334] as const;

/** Something that is built step by step; it stands on `at`. */
export interface Furniture {
  readonly at: Spot;
  /** What its steps are called in the table of objects. */
  readonly ids: readonly string[];
  /** From there: its middle, and where its price hangs. */
  readonly middle: Spot;
  readonly price: Spot;
}

function furniture(folder: string, name: string, { at, ids, middle, price }: Furniture): Draft {
  const anchor = node('anchor', { at: middle });
  const tag = node('price', { at: price });
  return node(
    name,
    { at },
    [
      part(Skeleton),
      part(RoomObjectParent, { objectIds: ids, spinePath: `${folder}/-spines/${name}/${name}`, anchor, price: tag }),
    ],
    [anchor, tag],
  );
}

/** A room of the main line: its walls, and its furniture back to front. */
export function room(id: string, objects: { readonly [name: string]: Furniture }): Draft {
  const folder = `remote/-rooms/-room${id}`;
  const walls = asset('spriteFrame', `${folder}/bg/walls${SPRITE_FRAME}`);
  const scene = [
    node('walls', {}, [part(Sprite, { sizeMode: SpriteSize.Raw, spriteFrame: walls })]),
    ...Object.entries(objects).map(([name, each]) => furniture(folder, name, each)),
  ];
  return node(
    'room',
    { size },
    [part(RoomEditor)],
    [node('scene', { size }, [part(FitScreen, { auto: false })], scene)],
  );
}
