import { part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { cell } from '../../../kit/panels';
import { icon } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 580;
const at = within(630, HEIGHT);

/**
 * For players of an old version of the game: says that they get stars for the furniture that they built there. Only the
 * button closes the window.
 */
export default dialog(
  'migrate_view',
  {
    title: '小屋搬家啦',
    height: HEIGHT,
    closes: false,
    button: { name: 'ok_btn', label: '收下' },
    // Opens above the loading screen.
    options: { viewLayer: ViewLayer.Top, hideWhenClickMask: false, destroyWhenClose: true },
  },
  [
    text(
      'content',
      '小屋换了新样子，你用过的星星都还给你。',
      { ...type.body, at: at(315, 96), width: 500, wraps: true },
      [part(i18nLabel, { i18nKey: 'UI_room_migrate_content' })],
    ),
    cell('stars', { at: at(315, 278), size: [180, 180] }, [
      icon('star', 104, { at: [0, 18] }, 'res_0'),
      text('count', '125', { ...type.amount, at: [0, -58] }),
    ]),
  ],
);
