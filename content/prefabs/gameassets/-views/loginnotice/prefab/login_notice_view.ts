import { BlockInput } from '#engine/components/BlockInput';
import { RichText } from '#engine/components/RichText';
import { Sprite } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { scroll } from '../../../../kit/lists';
import { hollow } from '../../../../kit/panels';
import { within } from '../../../../kit/place';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

/** Height for long announcements. Code reduces the height for short ones. */
const HEIGHT = 860;
const at = within(630, HEIGHT);
const middle = at(315, 480);
const words = [498, 580] as const;

export default dialog(
  'login_notice_view',
  { title: '公告', height: HEIGHT, options: { viewLayer: ViewLayer.Top, hideWhenClickMask: false } },
  [
    text('notice_title', '', { ...type.heading, at: at(315, 120), width: 520 }),
    hollow('ground', { at: middle, size: [546, 628] }),
    scroll('list', { size: words, at: middle }, [
      node('content_text', { size: words }, [part(RichText, { maxWidth: words[0], color: color.ink7 })]),
    ]),
    node('content_image', { at: middle, size: words, active: false }, [part(Sprite)]),
    node('block_click_node', { size: [2400, 3200], active: false }, [part(BlockInput)]),
  ],
);
