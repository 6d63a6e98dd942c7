import { node } from '#engine/prefab/builder';
import { press } from '../../../../kit/buttons';
import { prefabsOf } from '../../../../kit/cardScreens';
import { scroll } from '../../../../kit/lists';
import { icon, picture, sprite } from '../../../../kit/picture';
import { within } from '../../../../kit/place';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

const HEIGHT = 880;
const at = within(630, HEIGHT);
const TAB_SIZE = [252, 68] as const;
const tab = (name: string, words: string, left: number) =>
  node(
    name,
    { at: at(left, 126), size: TAB_SIZE, touch: [TAB_SIZE[0], 88] },
    [sprite('tab-off', { size: TAB_SIZE }), press()],
    [picture('selected', 'tab-on', { size: TAB_SIZE }), text('words', words, { ...type.name, size: 28, at: [0, 2] })],
  );

const words = text('no_exchange_label', '还没有记录', { ...type.body, size: 30, at: at(315, 560), active: false });
/** A message that is visible if the list is empty. */
const nothing = node(words.data.name, words.data, words.parts, [icon('friend', 180, { at: [0, 130] }, 'head/koala')]);

export default dialog(
  'jigsaw_record_view',
  {
    title: '拼图往来',
    height: HEIGHT,
    options: { destroyWhenClose: true },
    assets: { prefabs: prefabsOf('remote/-jigsaw/record/prefab', ['jigsaw_record_row']) },
  },
  [
    tab('give_tab', '送出的', 184),
    tab('receive_tab', '收到的', 446),
    scroll('list', { at: at(315, 500), size: [574, 640], gap: 12, padding: 8 }),
    nothing,
  ],
);
