import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { JumpAnimation } from '#framework/widgets/JumpAnimation';
import { artOf } from './art';

export const starArt = artOf('remote/-activity/-fanswar/common/textures/stage');

/** The four singers of the fan event, of whom one is visible. Their nodes are called "<name>_1" to "<name>_4". */
export const stars = (name: string, place: NodeProps, shown = 1): NodeDraft =>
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

const FAN_PICTURES = ['fan_1', 'fan_2', 'fan_3', 'fan_4', 'fan_5'] as const;
const JUMP_INTERVALS = [0.7, 1.3, 0.4, 1, 0.55, 1.2, 0.8, 0.45, 1.1, 0.6] as const;

/**
 * Fans with light sticks who jump at different intervals. With `hasRivals`, those on the right have the sticks of the
 * other team.
 */
export const crowd = (places: readonly number[], place: NodeProps, { hasRivals = true } = {}): NodeDraft =>
  node(
    'crowd',
    place,
    [],
    places.map((x, i) =>
      node(
        `fan_${i + 1}`,
        { at: [x, i % 2 ? 12 : -12] },
        [part(JumpAnimation, { interval: JUMP_INTERVALS[i % JUMP_INTERVALS.length] })],
        [
          starArt.picture('stick', hasRivals && x > 0 ? 'rivals_fan' : 'fan', {
            at: [x < 0 ? 18 : -18, 26],
            scale: 0.7,
          }),
          starArt.picture('head', FAN_PICTURES[i % FAN_PICTURES.length] ?? 'fan_1', { at: [0, -18], scale: 0.9 }),
        ],
      ),
    ),
  );
