// The four stars of the fan meeting, of whom one shows at a time.
import { Skeleton } from '#engine/components/Skeleton';
import { asset, type Draft, node, type Place, part } from '#engine/prefab/builder';
import { artOf } from './art';

export const starArt = artOf('remote/-activity/-fanswar/common/textures/stage');

/** "<name>_1" to "<name>_4"; they stand on their place. */
export const stars = (name: string, place: Place, shown = 1): Draft =>
  node(
    name,
    place,
    [],
    [1, 2, 3, 4].map((look) =>
      node(`${name}_${look}`, { active: look === shown }, [
        part(Skeleton, {
          data: asset('spine', `remote/-activity/-fanswar/common/spine/anchor_0${look}`),
          defaultAnimation: 'idle',
          loop: true,
        }),
      ]),
    ),
  );
