import { type NodeDraft, node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { eventWindow } from '../../../../../kit/event';
import { actor } from '../../../../../kit/stage';
import { text, type } from '../../../../../kit/text';

const art = artOf('remote/-activity/-christmas/monopoly/textures/trip');

const told = (name: string, words: string, x: number): NodeDraft =>
  node(
    `${name}_told`,
    { at: [x, 0] },
    [],
    [
      text(name, '3', { ...type.number, size: 64, color: color.gold9, at: [0, 26] }),
      text('words', words, { ...type.body, at: [0, -34] }),
    ],
  );

/** A character on the podium. */
const traveller = (name: string, figure: string, at: readonly [number, number]): NodeDraft =>
  actor(name, `remote/tasknpcspine-j/${figure}`, { plays: 'NormalIdle1', at, scale: 0.5 });

export default eventWindow('christmas_activity_open_view', {
  title: '骰子旅行',
  stage: [
    art.picture('podium', 'podium', { at: [0, -64], scale: 0.76 }),
    traveller('first', 'NPC2', [-40, -16]),
    traveller('second', 'NPC5', [-119, -40]),
    art.picture('elk', 'elk', { at: [40, -14], scale: 0.95 }),
    art.picture('present', 'award_107', { at: [119, -46], scale: 0.8 }),
    art.picture('die_1', 'die_gold', { at: [-206, 46], scale: 1.05, angle: -14 }),
    art.picture('die_2', 'die_blue', { at: [190, 52], scale: 1.15, angle: 12 }),
    art.picture('cup', 'cup_1', { at: [112, 76], scale: 0.72 }),
  ],
  words: '订单送来雪花，雪花冻成骰子。\n和三位同伴走地图，先到的礼物最大！',
  soon: '骰子正在冻，\n很快就能出发！',
  go: '去接单',
  result: [told('count', '次旅行', -130), told('gift', '份路上的礼物', 130)],
});
