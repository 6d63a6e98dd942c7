import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { press } from '../../../../kit/buttons';
import { townArt as art, giftIcon, TOWN } from '../../../../kit/candyTown';
import { tapHint } from '../../../../kit/marks';
import { ribbon } from '../../../../kit/panels';
import { picture, sprite } from '../../../../kit/picture';
import { actor } from '../../../../kit/stage';
import { screen } from '../../../../kit/view';

const CELL_SIDE = 132;

/** A happy character beside the castle. */
const guest = (name: string, figure: string, x: number): NodeDraft =>
  actor(name, `remote/tasknpcspine-j/${figure}`, { plays: 'NormalIdle3', at: [x, 112], scale: 1.1 });

/** The end of a match: the player's place, the castle, and the rewards. */
export default screen(
  'candy_final_reward_view',
  { options: { maskOpacity: 190, hideWhenClickMask: false, destroyWhenClose: true }, assets: { atlas: [art.atlas] } },
  [
    picture('rays', 'glow', { at: [0, 190], size: [900, 900] }, { tint: color.gold3, additive: true }),
    node('castle', { at: [0, 110], scale: 1.5 }, [
      part(Skeleton, { data: asset('spine', `${TOWN}/spine/house_7`), defaultAnimation: 'idle' }),
    ]),
    guest('cat', 'NPC5', -276),
    guest('fox', 'NPC2', 276),
    art.picture('place', '1', { at: [196, 420], scale: 2 }),
    ribbon('title', '到达城堡', { at: [0, 80], width: 480 }),
    node(
      'rewards',
      { at: [0, -90] },
      [],
      Array.from({ length: 9 }, (_, i) =>
        node(
          `reward_${i}`,
          {
            at: [((i % 3) - 1) * (CELL_SIDE + 20), -Math.floor(i / 3) * (CELL_SIDE + 16)],
            size: [CELL_SIDE, CELL_SIDE],
            active: false,
          },
          [sprite('want', { size: [CELL_SIDE, CELL_SIDE] })],
          [...giftIcon(`icon_${i}`, 92, [0, 4])],
        ),
      ),
    ),
    tapHint('点一下，全部收下', [0, -560]),
    node('screen', { size: [1600, 2400] }, [press()]),
  ],
);
