import { PIECE_SCALE } from '#content/art/measures';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, node, part } from '#engine/prefab/builder';
import { artOf } from '../../../kit/art';
import { button } from '../../../kit/buttons';
import { panel, ribbon } from '../../../kit/panels';
import { grid } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';

const art = artOf('remote/-jigsaw/mainview/textures/jigsaw_blocks');
const NUMBERS = [1, 2, 3, 4, 5, 6, 7, 8, 9] as const;

/** A character who celebrates the complete picture. */
const friend = (name: string, npc: string, x: number) =>
  node(name, { at: [x, -372], scale: 0.95 }, [
    part(Skeleton, { data: asset('spine', `remote/tasknpcspine-j/${npc}`), defaultAnimation: 'NormalIdle1' }),
  ]);

/** The complete jigsaw picture, and the button that leads to its reward. */
export default screen('jigsaw_complete_view', { options: { hideWhenClickMask: false, destroyWhenClose: true } }, [
  node('jh_light', { at: [0, 60], size: [1500, 1500] }, [
    part(Sprite, { spriteFrame: asset('spriteFrame', 'gameassets/common-5/rays/spriteFrame') }),
  ]),
  panel('frame', { at: [0, 60], size: [664, 664] }),
  ...grid(3, 3, [200, 200], 0).map(([x, y], i) =>
    art.picture(`part_${i}`, `piece_${NUMBERS[i] ?? 1}`, { at: [x, y + 60], scale: 1 / PIECE_SCALE }),
  ),
  ribbon('title', '拼好啦！', { at: [0, 420] }),
  text('words', '一整幅画，都是你拼出来的！', { ...type.dim, size: 30, at: [0, -316] }),
  friend('friend_left', 'NPC8', -292),
  friend('friend_right', 'NPC4', 292),
  button('reward_btn', '收下礼物', { size: 'L', width: 360, at: [0, -430] }),
]);
