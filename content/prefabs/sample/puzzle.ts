// The page for puzzles, with the first puzzle of the first room.
import { roomSpots } from '#content/art/roomSpots';
import { atlasFrame, SPRITE_FRAME_SUFFIX } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, node, part } from '#engine/prefab/builder';
import { puzzleView } from '../gameassets/room/room_puzzle_view';
import { riddlesOf } from '../kit/riddles';
import { actor } from '../kit/stage';
import { statusPill } from '../kit/status';

const ROOM_ID = 1060001;
const folder = `remote/-rooms/-room${ROOM_ID}`;
const { nodes } = riddlesOf(ROOM_ID);
const [trouble, , , focus] = nodes;
const [x = 0, y = 0] = focus?.data.at ?? [];
const answer = (which: string) => atlasFrame(`${folder}/textures/puzzle`, `puzzle_1_${which}`);

const room = node(
  'room',
  { at: [-x, -y], scale: 1.5 },
  [],
  [
    node('walls', {}, [
      part(Sprite, {
        sizeMode: SpriteSize.Raw,
        spriteFrame: asset('spriteFrame', `${folder}/bg/walls${SPRITE_FRAME_SUFFIX}`),
      }),
    ]),
    ...Object.entries(roomSpots[ROOM_ID]).map(([name, { at }]) =>
      actor(name, `${folder}/-spines/${name}/${name}`, { plays: 'UnbuildIdle', at }),
    ),
    actor('trouble', `${folder}/-spines/puzzle1/puzzle1`, { plays: 'Trouble', at: trouble?.data.at ?? [0, 0] }),
    actor('npc', 'gameassets/tasknpcspine-4/NPC1', { plays: 'NormalIdle2', at: [-150, -345] }),
  ],
);
const view = puzzleView(answer('wrong'), answer('right'));

export default node(
  'puzzle',
  { size: [750, 1334] },
  [],
  [room, view, statusPill('stars', { icon: 'res_0', amount: '40', at: [0, 608], width: 170 })],
);
