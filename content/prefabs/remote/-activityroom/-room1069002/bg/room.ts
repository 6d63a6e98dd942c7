// The pavilion under the moon, which takes turns with the one by day.
import { SPRITE_FRAME } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, node, part } from '#engine/prefab/builder';
import { FitScreen } from '#framework/widgets/FitScreen';
import { RoomDialogParent } from '#rooms/parts/RoomDialogParent';
import { RoomEditor } from '#rooms/parts/RoomEditor';
import { furniture } from '../../../../kit/room';
import { actor } from '../../../../kit/stage';

const folder = 'remote/-activityroom/-room1069002';
const size = [750, 1334] as const;
const content = node(
  'content',
  { size },
  [],
  [
    node('walls', {}, [
      part(Sprite, {
        sizeMode: SpriteSize.Raw,
        spriteFrame: asset('spriteFrame', `${folder}/bg/walls${SPRITE_FRAME}`),
      }),
    ]),
    furniture(folder, 'rockets', ['1090106'], {
      at: [-150, -106],
      steps: [{ middle: [0, 20], width: 240, price: [0, 110], work: 1 }],
    }),
    furniture(folder, 'pavilion', ['1090101', '1090102'], {
      at: [104, -190],
      steps: [
        { middle: [0, 180], width: 400, price: [0, 250], work: 1 },
        { middle: [0, 176], width: 340, price: [0, 250], work: 1 },
      ],
    }),
    furniture(folder, 'lilies', ['1090103'], {
      at: [-226, -236],
      steps: [{ middle: [0, 50], width: 260, price: [0, 70], work: 1 }],
    }),
    furniture(folder, 'tea', ['1090104'], {
      at: [60, -430],
      steps: [{ middle: [0, 30], width: 340, price: [0, 66], work: 1 }],
    }),
    // He has something to say.
    node(
      'talk',
      { at: [-232, -390], size: [150, 200] },
      [part(RoomDialogParent, { objectIds: ['1090105'] })],
      [actor('frog', 'remote/tasknpcspine-j/NPC10', { plays: 'NormalIdle1', at: [0, -100] })],
    ),
  ],
);

export default node(
  'room',
  { size },
  [part(RoomEditor)],
  [node('scene', { size }, [part(FitScreen, { limit: 1.04 })], [content])],
);
