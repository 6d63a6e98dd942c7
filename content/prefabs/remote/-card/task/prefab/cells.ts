// Cells in the order bar for orders that give card boxes.
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { color, fontSize } from '#framework/constants/style';
import { orderWidth } from '#tasks/cells/cellSize';
import { roundButton } from '../../../../kit/buttons';
import { lookUp } from '../../../../kit/cells';
import { chip } from '../../../../kit/marks';
import { orderWith } from '../../../../kit/orders';
import { icon, inline, picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

const SIZE = [orderWidth(2), 96] as const;

/** Size of the area with the coloured band behind the needed items. */
const BAND_SIZE = [SIZE[0], 64] as const;
const top = [
  picture('band', 'round', { size: [BAND_SIZE[0] - 14, BAND_SIZE[1] + 4] }, { tint: 0xe9dcff }),
  icon('cards', 50, { at: [22 - BAND_SIZE[0] / 2, 34], angle: 8 }, 'cards'),
];

/** Covers an order that is locked until the player reaches a level in the pass of the chef event. */
const mask = [
  node(
    'mask',
    { size: SIZE },
    [],
    [
      picture('veil', 'chip', { size: SIZE }),
      icon('lock', 48, { at: [-56, 2] }, 'lock'),
      text('mask_label', '厨神手册', { ...type.name, size: 22, color: color.white, at: [22, 18], width: 110 }),
      inline('needed', 4, { at: [22, -14] }, [
        text('level', '10', { ...type.number, size: 30, on: 'gold' }),
        text('unit', '级打开', { ...type.name, size: fontSize.least, color: color.white }),
      ]),
    ],
  ),
];
const ring = [
  node('progress_spine', {}, [
    part(Skeleton, { data: asset('spine', 'remote/-card/task/spine/progress_spine') }),
    part(Opacity),
  ]),
  node('ctrol_node'),
  picture('spine_node', 'glint', { scale: 1.1, active: false }),
];
const countdown = [chip('time', '03:59:59', { width: 116, height: 32, labelName: 'countdown' })];

export default {
  main_card_task_bottom: orderWith('main_card_task_bottom', [
    roundButton('btn_refresh', 'icon_video', { side: 56, at: [SIZE[0] / 2 - 14, -44], active: false }),
  ]),
  match_card_task_bottom: orderWith('match_card_task_bottom', []),
  main_card_task_top: node('main_card_task_top', { size: BAND_SIZE }, [lookUp(top)], top),
  main_card_task_mask: node('main_card_task_mask', { size: SIZE }, [lookUp(mask)], mask),
  match_card_task_spine: node('match_card_task_spine', { size: SIZE }, [lookUp(ring)], ring),
  match_card_task_countdown: node('match_card_task_countdown', { size: [116, 32] }, [lookUp(countdown)], countdown),
};
