import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { prefabsOf } from '../../../kit/cardScreens';
import { commonAtlas } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 624;
const at = within(630, HEIGHT);
const offers = (name: string, made: readonly NodeDraft[]) =>
  node(
    name,
    { at: at(315, 336) },
    [part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: 22 })],
    made,
  );

/** The window that sells card boxes for rewarded videos or diamonds. */
export const chestView = (items: readonly NodeDraft[] = [], texts: readonly NodeDraft[] = []): NodeDraft =>
  dialog(
    'video_chest_view',
    {
      title: '今日卡包',
      height: HEIGHT,
      assets: { prefabs: prefabsOf('remote/-card/videoChest', ['chest_text', 'chest_item']), atlas: [commonAtlas] },
    },
    [
      text('hint', '每天都有新的，开开看', { ...type.body, size: 26, at: at(315, 106) }),
      offers('item', items),
      offers('text', texts),
    ],
  );

export default chestView();
