import { BlockInput } from '#engine/components/BlockInput';
import { RichText } from '#engine/components/RichText';
import { Sprite } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/FrameworkDefine';
import { color } from '#framework/style';
import { hollow } from '../../../../kit/panels';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

const words = [498, 560] as const;

export default dialog(
  'login_notice_view',
  { title: '公告', height: 860, options: { viewLayer: ViewLayer.Top, hideWhenClickMask: false } },
  [
    text('notice_title', '', { ...type.heading, at: [0, 300], width: 520 }),
    hollow('ground', { at: [0, -50], size: [546, 620] }),
    node('content_text', { at: [0, 230], anchor: [0.5, 1], size: words }, [
      part(RichText, { fontSize: 24, maxWidth: words[0], color: color.ink7 }),
    ]),
    node('content_image', { at: [0, -50], size: words, active: false }, [part(Sprite)]),
    node('block_click_node', { size: [2400, 3200], active: false }, [part(BlockInput)]),
  ],
);
