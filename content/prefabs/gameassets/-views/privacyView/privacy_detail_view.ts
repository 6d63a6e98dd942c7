import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { RichText } from '#engine/components/RichText';
import { ScrollView } from '#engine/components/ScrollView';
import { StencilMask } from '#engine/components/StencilMask';
import { node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { hollow } from '../../../kit/panels';
import { dialog } from '../../../kit/view';

const view = [506, 900] as const;
const LINE_HEIGHT = 34;
/** Narrower than the view, because punctuation can stand behind the end of a line. */
const textWidth = view[0] - 36;
const words = node('text', { at: [(textWidth - view[0]) / 2, 0], anchor: [0.5, 1], size: [textWidth, 820] }, [
  part(RichText, { fontSize: 22, lineHeight: LINE_HEIGHT, maxWidth: textWidth, color: color.ink7 }),
]);
const content = node(
  'content',
  { at: [0, view[1] / 2], anchor: [0.5, 1], size: view },
  [part(Layout, { type: LayoutType.Vertical, resizeMode: ResizeMode.Container, spacingY: LINE_HEIGHT })],
  [words],
);

export default dialog(
  'privacy_detail_view',
  { title: '用户协议与隐私政策', height: 1080, options: { viewLayer: ViewLayer.Supreme } },
  [
    hollow('ground', { at: [0, -16], size: [546, 936] }),
    node(
      'ScrollView',
      { at: [0, -16], size: view },
      [part(ScrollView, { content })],
      [node('view', { size: view }, [part(StencilMask)], [content])],
    ),
  ],
);
