import { componentOf, NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { SelectNode } from '#framework/widgets/SelectNode';
import { button, closeButton } from '../../../../../kit/buttons';
import { atBottom, atTop, inSafeArea, prefabsOf, tallList, tallPaper } from '../../../../../kit/cardScreens';
import { tabs } from '../../../../../kit/choices';
import { ribbon } from '../../../../../kit/panels';
import { icon } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';
import { screen } from '../../../../../kit/view';

const FOLDER = 'remote/-card/divination/cardselect/prefab';

/** Tabs for the season's album and the main album. */
const albums = (): NodeDraft => {
  const made = tabs('selectRoot', ['这一季', '成长画册'], { width: 220, at: [-120, -206] });
  const members = made.children.map(
    (tab, i) => new NodeDraft({ ...tab.data, name: i ? 'mainSelectNode' : 'matchSelectNode' }, tab.parts, tab.children),
  );
  return node(
    'selectRoot',
    made.data,
    [part(SelectGroup, { mSelectNodes: members.map((member) => componentOf(member, SelectNode)), mSelectedIndex: 0 })],
    members,
  );
};

export interface SelectLook {
  readonly areas?: readonly NodeDraft[];
  readonly chosen?: boolean;
  readonly empty?: boolean;
}

/** The page on which the player selects a missing card to wish for. */
export const selectParts = ({ areas = [], chosen = false, empty = false }: SelectLook = {}): readonly NodeDraft[] => [
  inSafeArea([
    tallPaper('paper', 244),
    tallList('ScrollView', { width: 660, top: 262, bottom: 164 }, [
      node('match', { anchor: [0.5, 1] }, [], areas),
      node('main', { anchor: [0.5, 1], active: false }),
    ]),
    atTop('head', [
      ribbon('title', '想要哪一张', { at: [0, -80], width: 480 }),
      closeButton({ at: [318, -68] }, 'btn_close'),
      albums(),
    ]),
    node(
      'no_card',
      { at: [0, 60], active: empty },
      [],
      [
        icon('friend', 170, { at: [0, 80] }, 'head/lion'),
        text('no_card_label', '这里的卡片都齐啦', { ...type.heading, at: [0, -40] }),
      ],
    ),
    atBottom('foot', [
      button('confirmBtn', '就要它', {
        size: 'L',
        width: 360,
        color: chosen ? 'green' : 'grey',
        labelName: 'selectLabel',
        at: [0, 92],
      }),
    ]),
  ]),
];

export default screen(
  'card_select_view',
  {
    options: { viewAnimation: ViewAnimation.Default, hideWhenClickMask: false },
    assets: { prefabs: prefabsOf(FOLDER, ['card_area_view']) },
  },
  selectParts(),
);
