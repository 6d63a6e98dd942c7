import type { NodeDraft } from '#engine/prefab/builder';
import { node } from '#engine/prefab/builder';
import { cardArt } from '../../../../../kit/cardScreens';
import { rows, scroll } from '../../../../../kit/lists';
import { within } from '../../../../../kit/place';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const HEIGHT = 1040;
const at = within(702, HEIGHT);
const LIST_LOOK = { size: [630, 880], at: at(351, 536), gap: 14 } as const;

/** The last 30 wishes, the newest first. */
export const recordView = (shown?: readonly NodeDraft[]): NodeDraft =>
  dialog('merge_record_view', { title: '许过的愿', height: HEIGHT, width: 702 }, [
    shown?.length
      ? scroll('scroll_view', LIST_LOOK, shown)
      : rows('scroll_view', 'remote/-card/divination/mergerecord/prefab/record_item', LIST_LOOK),
    node(
      'no_record_node',
      { active: shown?.length === 0 },
      [],
      [
        cardArt.picture('friend', 'swappers', { at: [0, 84], scale: 1.1 }),
        text('no_record_label', '还没许过愿呢', { ...type.heading, at: [0, -50] }),
        text('no_record_hint', '三张多出来的卡片，换一个愿望', { ...type.body, at: [0, -98] }),
      ],
    ),
  ]);

export default recordView();
