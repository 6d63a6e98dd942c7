// The little pavilion by the river, which opens for an event. Whoever reads the prints in the water knows a secret early.
import { SPRITE_FRAME } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, node, part } from '#engine/prefab/builder';
import { FitScreen } from '#framework/widgets/FitScreen';
import { RoomDialogParent } from '#rooms/parts/RoomDialogParent';
import { RoomEditor } from '#rooms/parts/RoomEditor';
import { furniture } from '../../../../kit/room';
import { actor } from '../../../../kit/stage';

const folder = 'remote/-activityroom/-room1069001';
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
    furniture(folder, 'boat', ['1090006'], {
      at: [-150, -10],
      steps: [{ middle: [0, 90], width: 240, price: [0, 150], work: 1 }],
    }),
    furniture(folder, 'pavilion', ['1090001', '1090002'], {
      at: [90, -190],
      steps: [
        { middle: [0, 170], width: 380, price: [0, 250], work: 1 },
        { middle: [0, 164], width: 300, price: [0, 250], work: 1 },
      ],
    }),
    furniture(folder, 'prints', ['1090003'], {
      at: [-210, -270],
      steps: [{ middle: [0, 10], width: 240, price: [0, 56], work: 1 }],
    }),
    furniture(folder, 'picnic', ['1090004'], {
      at: [60, -420],
      steps: [{ middle: [0, 20], width: 340, price: [0, 66], work: 1 }],
    }),
    // He has something to say.
    node(
      'talk',
      { at: [-232, -380], size: [150, 200] },
      [part(RoomDialogParent, { objectIds: ['1090005'] })],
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
